namespace Quillmoor.Qa;

/// <summary>
/// Makes a control a page of the gallery; it needs nothing else but a constructor without parameters.
/// Areas keep the pages of their own views in their own folder.
/// </summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class GalleryPageAttribute(string group, string title) : Attribute
{
    /// <summary>What the pages are listed under, such as "Table".</summary>
    public string Group { get; } = group;

    public string Title { get; } = title;

    /// <summary>The place within the group; pages without one follow by their titles.</summary>
    public int Order { get; set; } = 100;
}
