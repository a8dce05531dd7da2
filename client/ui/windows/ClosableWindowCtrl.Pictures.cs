namespace Quillmoor.Ui.Windows;

// Pictures with texts in them, which are loaded before the window appears.
partial class ClosableWindowCtrl
{
    ImageItemCtrl[] LocalePictures =>
        field ??= [.. DownAll<ImageItemCtrl>().Where(image => LocaleImageAsset.GetItem(image) is not null)];

    public virtual bool IsPreloadAllAssets() => LocalePictures.Length > 0;

    public IReadOnlyList<string> GetLocaleAssetUrls() => [.. LocalePictures.Select(_UrlOf).Where(url => url != "")];

    /// <summary>Names other pictures, in the order in which they stand in the template.</summary>
    public void SetLocaleAssetNames(IReadOnlyList<string> names)
    {
        foreach (var (image, name) in LocalePictures.Zip(names)) LocaleImageAsset.SetItem(image, name);
    }

    internal void LoadLocalePictures()
    {
        foreach (var image in LocalePictures)
        {
            if (_UrlOf(image) is { Length: > 0 } url) image.SetUrl(url, assignEmptyWhileLoading: true);
        }
    }

    static string _UrlOf(ImageItemCtrl image) => Items.instance.GetImageAssetUrl(LocaleImageAsset.GetItem(image)!);
}
