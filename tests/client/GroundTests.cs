using System.Text.RegularExpressions;

namespace Quillmoor.Tests;

public sealed partial class GroundTests
{
    static readonly string[] _ground = ["engine", "foundation", "net", "session", "shell", "ui", "telemetry"];

    /// <summary>All other folders but those that everybody may use, or that know everybody.</summary>
    static HashSet<string> _Features =>
        [.. Directory.GetDirectories(Sources.Client).Select(folder => Path.GetFileName(folder)).Except([.. _ground, "art", "qa", "start"]).Select(folder => folder.Replace("_", ""))];

    [Fact]
    public void The_ground_names_no_feature()
    {
        var features = _Features;
        var faults = from folder in _ground
                     from file in Directory.EnumerateFiles(Path.Combine(Sources.Client, folder), "*.*", SearchOption.AllDirectories)
                     where Path.GetExtension(file) is ".cs" or ".axaml"
                     from line in File.ReadLines(file)
                     where !line.TrimStart().StartsWith("//")
                     from Match named in _Namespace().Matches(line)
                     where features.Contains(named.Groups[1].Value.ToLowerInvariant())
                     select $"{Path.GetRelativePath(Sources.Client, file)} names {named.Value}";

        Assert.Empty(faults.Distinct());
    }

    [GeneratedRegex(@"\bQuillmoor\.(\w+)")]
    private static partial Regex _Namespace();
}
