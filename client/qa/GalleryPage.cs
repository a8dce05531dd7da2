/*
 * Finds the gallery's pages by reflection: each class in this assembly with a GalleryPageAttribute
 * becomes an entry that can create its view.
 */
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>A page of the gallery. It is made when it is opened.</summary>
public sealed record GalleryPage(string Group, string Title, int Order, Type View)
{
    /// <summary>
    /// Groups named here come first, and others get position 3 and follow by name. This field must
    /// stay above All, whose initialiser reads it through _Find.
    /// </summary>
    static readonly string[] _firstGroups = ["Theme", "Windows", "Art"];

    /// <summary>All pages in the order of the list.</summary>
    public static IReadOnlyList<GalleryPage> All { get; } = _Find();

    /// <summary>
    /// Each call makes a new view, which must be a Control with a public constructor without
    /// parameters.
    /// </summary>
    [UnconditionalSuppressMessage("Trimming", "IL2072", Justification = "All of the game's own code is kept.")]
    public Control Create() => (Control)Activator.CreateInstance(View)!;

    [UnconditionalSuppressMessage("Trimming", "IL2026", Justification = "All of the game's own code is kept.")]
    static GalleryPage[] _Find() =>
    [
        .. from view in typeof(GalleryPage).Assembly.GetTypes()
           let page = view.GetCustomAttribute<GalleryPageAttribute>()
           where page is not null
           let first = Array.IndexOf(_firstGroups, page.Group)
           orderby first < 0 ? _firstGroups.Length : first, page.Group, page.Order, page.Title
           select new GalleryPage(page.Group, page.Title, page.Order, view),
    ];
}
