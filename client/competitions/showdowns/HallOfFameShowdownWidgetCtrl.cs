namespace Quillmoor.Competitions.Showdowns;

public sealed record HallOfFameShowdownWidgetOptions : WidgetItemOptions;

/// <summary>The showdowns that have ended, the latest first.</summary>
public sealed class HallOfFameShowdownWidgetCtrl : WidgetItemCtrl<HallOfFameShowdownWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _message = null!;

    protected override void _SetOptions(HallOfFameShowdownWidgetOptions options) => ShowdownManager.instance.GetHallOfFame(_ =>
    {
        if (IsDestroyed) return;
        HallOfFameShowdownWidgetItemOption[] ended =
        [
            .. ShowdownManager.instance.GetShowdownList().Where(showdown => showdown.ShowdownInfo.status == "e")
                .OrderByDescending(showdown => showdown.ShowdownInfo.timeEnd).Select(showdown => new HallOfFameShowdownWidgetItemOption(showdown)),
        ];
        _list.RenderItems(new DataListOptions { items = ended, componentTemplate = R.data.showdown.HallOfFameShowdownWidgetItem });
        _message.IsVisible = ended.Length == 0;
    });
}
