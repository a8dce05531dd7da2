namespace Quillmoor.Tools.Models.Head;

/// <summary>A point above the head: degrees to his left from the front, degrees upwards, millimetres above the skin.</summary>
readonly record struct Spot(float Left, float Up, float Lift);
