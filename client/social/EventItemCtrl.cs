using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Social;

/// <summary>Something that happened: a line, a picture, and a button that leads there.</summary>
public sealed class EventItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    [Part] readonly TextBlock _info = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly Image _icon = null!;
    [Part] readonly Control _iconPlace = null!;
    [Part] readonly ProfileButtonCtrl? _profileButton = null;
    [Part] readonly Button? _buttonPlay = null;

    FeedEntry? _entry;
    string? _buttonId;

    public void ShowTime() => _time.Text = Util.TimeAgo(_entry!.Time);

    /// <summary>Leads to where the event has happened, or to who did it.</summary>
    public void OnClickActionButton()
    {
        switch (_buttonId)
        {
            case "visit" or "rminv":
                var room = JsonFields.ToText(_entry?.Facts?["rmid"]);
                CloseMetroWindow();
                UIController.ShowPokerRoom(new PokerRoomOptions { tableId = -1, roomId = room, src = "event" }, forceQuitRoom: false);
                break;
            case "replay_or_visit":
                CloseMetroWindow();
                UIController.ShowPokerRoomReplay(JsonFields.ToText(_entry?.Facts?["rpid"]), -1, "");
                break;
            case "ach" when _entry?.Author == User.instance.userId: UIController.NotBuilt("ShowAchievementWindow"); break;
            case "mobgft" or "rfrr" or "mra": UIController.ShowBuddiesWindow(_buttonId == "mra" ? "buddies" : "gifts"); break;
            case not null when UserStore.instance.GetUser(_entry?.Author) is { } person: UIController.ShowProfile(person, "events"); break;
        }
    }

    protected override void OnCreated()
    {
        if (_buttonPlay is not null) _buttonPlay.Click += (_, _) => OnClickActionButton();
    }

    protected override void _SetOptions(FeedEntry entry)
    {
        _entry = entry;
        var line = new FeedEvent(entry, (GetOptions()?.extraParams as FeedListWidgetOptions)?.feedType ?? "").Line;
        _buttonId = line?.Action;
        RichText.Show(_info, line?.Text ?? "");
        ShowTime();
        _icon.Source = R.data.spriteCollection_Icons.GetSprite(line?.Icon);
        _iconPlace.IsVisible = _icon.Source is not null;
        if (_buttonPlay is not null) _buttonPlay.IsVisible = _buttonId is not null;
        if (_profileButton is null) return;
        var person = UserStore.instance.GetUser(entry.Author);
        _profileButton.IsVisible = person is not null;
        _profileButton.SetUser(person);
    }
}
