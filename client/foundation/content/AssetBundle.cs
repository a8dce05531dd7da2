using System.IO.Compression;
using System.Security.Cryptography;

namespace Quillmoor.Foundation.Content;

/// <summary>A package of content in memory: an archive with a manifest that vouches for each file. `tools/packages` makes it.</summary>
public sealed class AssetBundle
{
    public const string ManifestName = "manifest.json";

    readonly byte[] _archive;
    readonly Dictionary<string, string> _hashes;

    /// <param name="archive">Zeros may follow it: ciphers fill their last block with them.</param>
    /// <exception cref="InvalidDataException">It is damaged or no package at all.</exception>
    public AssetBundle(byte[] archive)
    {
        _archive = archive;
        var files = JsonNode.Parse(_Read(ManifestName))?["files"] as JsonObject
            ?? throw new InvalidDataException("The package lists no files.");
        _hashes = files.ToDictionary(file => file.Key, file => JsonFields.ToText(file.Value) ?? "");
    }

    /// <summary>The paths of its files.</summary>
    public IReadOnlyCollection<string> Files => _hashes.Keys;

    /// <summary>Unpacks a file. Any thread may ask.</summary>
    /// <exception cref="InvalidDataException">There is none with this path, or it isn't what the manifest says.</exception>
    public byte[] Open(string path)
    {
        if (!_hashes.TryGetValue(path, out var hash)) throw new InvalidDataException($"The package has no {path}.");
        var content = _Read(path);
        return HashOf(content) == hash ? content : throw new InvalidDataException($"{path} isn't what the package's manifest says.");
    }

    internal static string HashOf(byte[] content) => Convert.ToHexStringLower(SHA256.HashData(content));

    byte[] _Read(string path)
    {
        using var archive = new ZipArchive(new MemoryStream(_archive, writable: false));
        using var file = (archive.GetEntry(path) ?? throw new InvalidDataException($"The package has no {path}.")).Open();
        using var content = new MemoryStream();
        file.CopyTo(content);
        return content.ToArray();
    }
}
