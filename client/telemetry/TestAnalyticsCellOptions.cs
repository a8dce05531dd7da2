namespace Quillmoor.Telemetry;

/// <summary>A tracked event as the testing window shows it.</summary>
public sealed record TestAnalyticsCellOptions(string eventname, string eventinfo) : BaseComponentOptions;
