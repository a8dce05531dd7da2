/*
 * Two progress views that show the share by colour alone, one on a surface and one on a text.
 * Without a scale of at least two colours At gives no brush, and the template's colour stays.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui;

/// <summary>A surface whose colour tells the share.</summary>
public sealed class ProgressColorImageCtrl : ProgressCtrl
{
    [Part] readonly Border _fillerImage = null!;

    protected override void _Draw(double share)
    {
        if (colors?.At(share) is { } brush) _fillerImage.Background = brush;
    }
}

/// <summary>A text whose colour tells the share.</summary>
public sealed class ProgressColorTextCtrl : ProgressCtrl
{
    [Part] readonly TextBlock _fillerText = null!;

    /// <summary>
    /// Kept in the part itself, so the template must have been applied before use.
    /// </summary>
    public string? Text
    {
        get => _fillerText.Text;
        set => _fillerText.Text = value;
    }

    protected override void _Draw(double share)
    {
        if (colors?.At(share) is { } brush) _fillerText.Foreground = brush;
    }
}
