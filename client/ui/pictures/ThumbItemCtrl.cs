namespace Quillmoor.Ui.Pictures;

public record ThumbItemOptions : WidgetItemOptions
{
    public string? userId { get; init; }
}

/// <summary>The face of a player as the row of a list.</summary>
public sealed class ThumbItemCtrl : DataListItemCtrl<ThumbItemOptions>
{
    [Part] readonly ImageItemCtrl _thumb = null!;

    protected override void _SetOptions(ThumbItemOptions item)
    {
        if (UserStore.instance.GetUser(item.userId) is { } user) _thumb.SetUrl(user.info.thumbUrl, assignEmptyWhileLoading: false);
    }
}
