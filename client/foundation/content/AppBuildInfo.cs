namespace Quillmoor.Foundation.Content;

/// <summary>The content files that are packed into the game. This build packs none: the updater fetches them all.</summary>
public static class AppBuildInfo
{
    /// <summary>Packed master data files, each with a "name" and a "url".</summary>
    public static IReadOnlyList<IReadOnlyDictionary<string, string>> MASTER_FILES = [];

    /// <summary>Paths of the packed media files.</summary>
    public static IReadOnlyList<string> PACKED_MEDIA = [];
}
