using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Ui.Pictures;

public record ImageItemOptions : WidgetItemOptions
{
    public string? url { get; init; }
}

/// <summary>
/// A picture by its address. It counts how many widgets show an address, so that pictures nobody shows any more leave the memory.
/// </summary>
public class ImageItemCtrl : MetroWidgetItemCtrl<ImageItemOptions>
{
    const double SecondsBeforeUnload = 2;

    /// <summary>How many widgets show an address.</summary>
    static readonly Dictionary<string, int> _usageCount = [];

    [Part] protected readonly Image RawImage = null!;

    string? _url, _loadedTexturePath;
    Action<string>? _onLoadCallback;

    public ImageItemCtrl() => Theme = ThemeFinder.Of<ImageItemCtrl>();

    /// <summary>The side that stays when the widget takes the shape of its picture.</summary>
    public enum FixedDimension { Width, Height }

    /// <summary>Shows the picture as a disc.</summary>
    public bool UseRoundedTexture
    {
        get;
        set
        {
            field = value;
            PseudoClasses.Set(":rounded", value);
        }
    }

    /// <summary>Keeps the picture on the disk.</summary>
    public bool EnablePersistentCache { get; set; }

    /// <summary>False leaves the picture in memory when the widget goes.</summary>
    public bool CanUnloadAssetBundleOnDestroy { get; set; } = true;

    public bool autoResizeHeightToTextureAspect { get; set; }

    public FixedDimension fixedDimension { get; set; }

    public string? GetUrl() => _url;

    /// <summary>Called after every attempt to load, whether there is a picture or not.</summary>
    public void SetOnLoadCallBack(Action<string>? callback) => _onLoadCallback = callback;

    /// <summary>Shows the picture of an address; none hides it.</summary>
    /// <param name="url">The address.</param>
    /// <param name="assignEmptyWhileLoading">Hides the former picture until the new one is there.</param>
    public void SetUrl(string? url, bool assignEmptyWhileLoading = true)
    {
        if (url == _url) return;
        Create();
        _url = url;
        if (assignEmptyWhileLoading) RawImage.Source = null;
        RawImage.IsVisible = !string.IsNullOrEmpty(url);
        if (string.IsNullOrEmpty(url)) return;
        if (EnablePersistentCache)
            Textures.Preload(url, () => _Load(url));
        else
            _Load(url);
    }

    /// <summary>Frees every picture that no widget shows, when memory is short.</summary>
    public static void UnloadUnUsedAssets()
    {
        foreach (var (path, count) in _usageCount)
        {
            if (count == 0) Textures.Unload(path);
        }
    }

    public static int GetUsageCount(string path) => _usageCount.GetValueOrDefault(path);

    public static void IncrUsageCount(string path, int delta, bool canUnload)
    {
        var count = _usageCount[path] = GetUsageCount(path) + delta;
        if (count < 0) Util.LogError("-VE USAGE COUNT - POSSIBLE BUG");
        if (!canUnload || count > 0) return;
        Util.LazyExec("UnloadUnUsedAssets-" + path, SecondsBeforeUnload, () =>
        {
            if (GetUsageCount(path) <= 0) Textures.Unload(path);
        });
    }

    protected override void _SetOptions(ImageItemOptions options)
    {
        if (options.url is not null) SetUrl(options.url);
    }

    protected virtual void _UpdateRawImageTexture(string url, IImage texture)
    {
        RawImage.Source = texture;
        RawImage.IsVisible = true;
        if (autoResizeHeightToTextureAspect) _TakeShapeOf(texture.Size);
        _loadedTexturePath = url;
    }

    protected override void OnDestroyed()
    {
        if (Parts is null) return; // never on the screen
        RawImage.Source = null;
        _Release();
    }

    void _Load(string url)
    {
        if (IsDestroyed) return;
        _Release();
        Textures.Load(url, texture =>
        {
            var isShown = !IsDestroyed && _url == url && texture is not null;
            if (isShown)
            {
                _Release();
                _UpdateRawImageTexture(url, texture!);
            }
            IncrUsageCount(url, isShown ? 1 : 0, canUnload: true);
            _onLoadCallback?.Invoke(url);
        });
    }

    void _Release()
    {
        if (_loadedTexturePath is not { } path) return;
        _loadedTexturePath = null;
        IncrUsageCount(path, -1, CanUnloadAssetBundleOnDestroy);
    }

    void _TakeShapeOf(Size texture)
    {
        if (fixedDimension == FixedDimension.Width)
            Height = (double.IsNaN(Width) ? Bounds.Width : Width) * texture.Height / texture.Width;
        else
            Width = (double.IsNaN(Height) ? Bounds.Height : Height) * texture.Width / texture.Height;
    }
}
