using System.Text;
using System.Text.RegularExpressions;

namespace Quillmoor.Pictures;

/// <summary>
/// Packages of content, such as dealers. One that came with the game has the key "asb:" and its name; all others are fetched
/// from the content server, which enciphers them, and are kept on this computer.
/// </summary>
public static partial class AssetBundles
{
    public const string Local = "asb:";

    /// <summary>The format of an enciphered package.</summary>
    public const string encriptionFormatIDV2 = "KX0.2";

    const string Ending = ".asb";

    static readonly string _folder = Path.Combine(AppContext.BaseDirectory, "assets", "packed_bundles");

    /// <summary>The reply holds the package, or none after a failure; the next request tries again then. An empty key is ignored.</summary>
    public static void GetAssetBundle(string? key, Action<IOResponse> callback)
    {
        if (string.IsNullOrEmpty(key)) return;
        if (!key.StartsWith(Local, StringComparison.Ordinal)) Assets.PreloadAsset(key, _ => Assets.GetAssetBundle(key, callback));
        else if (IsLocalAssetBundleAvailable(_NameOf(key))) Assets.GetAssetBundle(_AddressOf(key), callback);
        else callback(new IOResponse());
    }

    public static bool IsLocalAssetBundleAvailable(string bundleName) => _Name().IsMatch(bundleName) && File.Exists(_PathOf(bundleName));

    /// <summary>Where a package lies that is on this computer for good; null for all others.</summary>
    internal static string? FindFile(string key) => key.StartsWith("file:", StringComparison.Ordinal) ? new Uri(key).LocalPath
        : key.StartsWith(Local, StringComparison.Ordinal) && IsLocalAssetBundleAvailable(_NameOf(key)) ? _PathOf(_NameOf(key)) : null;

    /// <summary>Forgets a package that nobody needs now.</summary>
    public static void RemoveFromCache(string key) =>
        Assets.RemoveFromCache(key.StartsWith(Local, StringComparison.Ordinal) ? _AddressOf(key) : key);

    /// <summary>Runs off the UI thread.</summary>
    /// <param name="content">What arrived.</param>
    /// <param name="address">From where.</param>
    /// <exception cref="InvalidDataException">It is damaged, or nobody who knows this game's key has made it.</exception>
    internal static AssetBundle Read(byte[] content, string address)
    {
        var key = address.StartsWith("file:", StringComparison.Ordinal) ? "" : DeploymentSettings.Get("bundleKey");
        if (key == "") return new AssetBundle(content);
        if (GetEncryptedFormat(content) != encriptionFormatIDV2) throw new InvalidDataException("The package isn't enciphered.");
        return new AssetBundle(Util.Rijndael_Decrypt(content, key, encriptionFormatIDV2));
    }

    public static string GetEncryptedFormat(byte[] content) =>
        Encoding.UTF8.GetString(content.AsSpan(0, Math.Min(content.Length, encriptionFormatIDV2.Length)));

    static string _NameOf(string key) => key[Local.Length..];

    static string _AddressOf(string key) => new Uri(_PathOf(_NameOf(key))).AbsoluteUri;

    static string _PathOf(string name) => Path.Combine(_folder, name + Ending);

    [GeneratedRegex(@"^\w[\w-]*(/\w[\w-]*)*\z")]
    private static partial Regex _Name();
}
