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
        if (_Clipboard is not { } clipboard) return;
        GameClock.Main.Run(async () =>
        {
            await clipboard.SetTextAsync(text);
            await clipboard.FlushAsync(); // Windows would otherwise ask the game for it, which may have ended
        });
    }

    public async Task<string> Read() => _Clipboard is { } clipboard ? await clipboard.TryGetTextAsync() ?? "" : "";
}
