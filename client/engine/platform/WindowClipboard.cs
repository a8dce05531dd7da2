using Avalonia;
using Avalonia.Controls.ApplicationLifetimes;
using Avalonia.Input.Platform;

namespace Quillmoor.Engine.Platform;

/// <summary>The system's clipboard, which belongs to the game's window.</summary>
sealed class WindowClipboard : ITextClipboard
{
    static IClipboard? _Clipboard =>
        (Application.Current?.ApplicationLifetime as IClassicDesktopStyleApplicationLifetime)?.MainWindow?.Clipboard;

    public void Copy(string text)
    {
        if (_Clipboard is { } clipboard) GameClock.Main.Run(() => clipboard.SetTextAsync(text));
    }

    public async Task<string> Read() => _Clipboard is { } clipboard ? await clipboard.TryGetTextAsync() ?? "" : "";
}
