using System.Diagnostics.CodeAnalysis;
using Avalonia.Controls;
using Avalonia.Markup.Xaml;

namespace Quillmoor.Engine;

/// <summary>The game's own .axaml files, which are compiled into it.</summary>
static class LookFile
{
    /// <param name="path">From the folder of the client: table/PokerSeatItem.axaml.</param>
    [UnconditionalSuppressMessage("Trimming", "IL2026", Justification = "All of the game's own code is kept.")]
    public static ResourceDictionary Read(string path) =>
        (ResourceDictionary)AvaloniaXamlLoader.Load(new Uri($"avares://Quillmoor/{path}"));
}
