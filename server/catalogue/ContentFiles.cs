using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Server;

/// <summary>
/// The files that the game downloads and keeps. Each bears a part of its content's hash in its name, so that a
/// changed one reaches every player.
/// </summary>
public sealed class ContentFiles
{
    const string CatalogueName = "items.";

    // the ends of the names by which each kind of build asks for its start file
    static readonly string[] _builds = ["", "_", "_a", "_i", "_o", "_wg", "_wn"];

    // the folders whose pictures are seen at once; the game fetches the others when it shows them
    static readonly string[] _early = ["avatars/", "leagues/", "players/", "tables/"];

    readonly Dictionary<string, string> _media = [], _names = [];
    readonly string _bundleKey;

    internal ContentFiles(string folder, string bundleKey = "")
    {
        _bundleKey = bundleKey;
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            var path = Path.GetRelativePath(folder, file).Replace('\\', '/');

            // to have them all in memory takes three times as long
            using var content = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.Read, bufferSize: 0);
            var name = Path.ChangeExtension(path, _Shorten(SHA256.HashData(content)) + Path.GetExtension(path));
            _names.Add(path, name);
            _media.Add(name, file);
        }
    }

    /// <summary>Builds below this one can't play.</summary>
    public int LeastVersion { get; set; }

    /// <summary>Builds below this one are offered an update.</summary>
    public int CurrentVersion { get; set; }

    /// <summary>The name under which the game gets a picture, or null if there is none.</summary>
    internal string? Find(string path) => _names.GetValueOrDefault(path);

    /// <summary>The catalogue as players get it now.</summary>
    internal Func<string> Catalogue { get; set; } = () => "";

    internal async Task HandleAsync(HttpContext context)
    {
        var path = (string?)context.Request.RouteValues["path"] ?? "";
        if (_media.TryGetValue(path, out var file) && Path.GetExtension(file) == ".asb" && _bundleKey != "")
        {
            context.Response.ContentType = "application/octet-stream";
            await context.Response.Body.WriteAsync(_Encipher(await File.ReadAllBytesAsync(file)));
        }
        else if (file is not null)
        {
            context.Response.ContentType = Path.GetExtension(file) switch
            {
                ".png" => "image/png",
                ".jpg" => "image/jpeg",
                _ => "application/octet-stream",
            };
            await context.Response.SendFileAsync(file);
        }
        else if (_Document(path.EndsWith(".gz", StringComparison.Ordinal) ? path[..^".gz".Length] : path) is { } document)
        {
            context.Response.ContentType = "application/json";
            await context.Response.WriteAsync(document);
        }
        else
        {
            context.Response.StatusCode = StatusCodes.Status404NotFound;
        }
    }

    /// <summary>The format of a package's cipher, a fresh start value, and the package.</summary>
    byte[] _Encipher(byte[] package)
    {
        using var cipher = Aes.Create();
        cipher.Key = Encoding.UTF8.GetBytes(_bundleKey);
        return [.. "KX0.2"u8, .. cipher.IV, .. cipher.EncryptCbc(package, cipher.IV, PaddingMode.Zeros)];
    }

    string? _Document(string path) => path switch
    {
        "bootloader.json" => Json.Map(_builds, build => "bootstrap_file" + build, _ => "bootstrap.json").ToJsonString(),
        "bootstrap.json" => new JsonObject
        {
            ["min_version_code"] = LeastVersion,
            ["current_version_code"] = CurrentVersion,
            ["current_version"] = CurrentVersion == 0 ? "" : CurrentVersion.ToString(),
            ["master_files"] = new JsonArray(new JsonObject { ["name"] = "items_json", ["url"] = _NameCatalogue() }),
            ["packed_media"] = new JsonArray([.. _media.Keys.Where(name => _early.Any(name.StartsWith)).Order(StringComparer.Ordinal)]),
        }.ToJsonString(),
        _ => path.StartsWith(CatalogueName, StringComparison.Ordinal) ? Catalogue() : null, // also when it has changed since it was named
    };

    /// <summary>A new name for each change: the game keeps what it has fetched.</summary>
    string _NameCatalogue() => $"{CatalogueName}{_Shorten(SHA256.HashData(Encoding.UTF8.GetBytes(Catalogue())))}.json";

    static string _Shorten(byte[] hash) => Convert.ToHexStringLower(hash)[..10];
}
