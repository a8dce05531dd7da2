using System.Runtime.CompilerServices;
using Avalonia.Controls;

namespace Quillmoor.Ui.Windows;

/// <summary>The clips "Show" and "Hide" for windows whose templates have none, from AnimationControllers.axaml.</summary>
public sealed class AnimationController([CallerMemberName] string key = "")
{
    static readonly Lazy<ResourceDictionary> _file = new(() => LookFile.Read("ui/windows/AnimationControllers.axaml"));

    public Clip? GetClip(string name) => _file.Value.TryGetValue($"{key}.{name}", out var clip) ? (Clip?)clip : null;
}
