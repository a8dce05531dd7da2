namespace Quillmoor.Foundation;

/// <summary>Three whole numbers.</summary>
public readonly record struct Vector3Int(int x, int y, int z);
