namespace Quillmoor.Telemetry;

/// <summary>Records what happens in the game, so that it can be made better.</summary>
public sealed partial class Analytics;
