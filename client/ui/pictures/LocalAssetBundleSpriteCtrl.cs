/*
 * Shows a picture from the game's media folder by turning its short path into a full address for
 * ImageItemCtrl, which loads and releases it.
 */
namespace Quillmoor.Ui.Pictures;

public record LocalAssetBundleSpriteOptions : WidgetItemOptions
{
    public string? fileName { get; init; }
}

/// <summary>One of the game's own pictures by its path among them, such as "character_atlas/dealer".</summary>
public sealed class LocalAssetBundleSpriteCtrl : ImageItemCtrl
{
    const string FileType = ".png";

    public string? spritePath
    {
        get;
        set
        {
            field = value;
            SetUrl(string.IsNullOrEmpty(value) ? null : $"{__Config.mediaPath}/{value}{FileType}");
        }
    }

    public void LoadSprite(string? path) => spritePath = path;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // These options are no ImageItemOptions, so the base call applies only the sizes. A null
        // fileName hides the picture.
        if (options is LocalAssetBundleSpriteOptions own) LoadSprite(own.fileName);
    }
}
