using Avalonia.Controls;
using Quillmoor.Table;
using Quillmoor.TableExtras;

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
    [Part] readonly Panel? _extra = null;

    FeedEntry? _entry;
    string? _buttonId;

    public void ShowTime() => _time.Text = Util.TimeAgo(_entry!.Time);

    /// <summary>Leads to where the event has happened, or to who did it.</summary>
    public void OnClickActionButton()
    {
        var facts = _entry?.Facts;
        switch (_buttonId)
        {
            case "rminv": _Visit(facts); break;
            case "replay_or_visit":
                Run(async () =>
                {
                    var answer = await UIController.Choose(Term("common/confirm"), "", [Term("common/cancel"), Term("confirm/replay_game"), Term("confirm/visit_table")]);
                    if (answer == 1) _Replay(facts);
                    if (answer == 2) _Visit(facts);
                });
                break;
            case "ach" when _entry?.Author == User.instance.userId: UIController.ShowAchievementWindowNew(); break;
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
        var happened = new FeedEvent(entry, (GetOptions()?.extraParams as FeedListWidgetOptions)?.feedType ?? "");
        var line = happened.Line;
        _buttonId = line?.Action;
        RichText.Show(_info, line?.Text ?? "");
        ShowTime();
        _ShowHands(happened.HasHands ? entry.Facts : null);
        _icon.Source = R.data.spriteCollection_Icons.GetSprite(line?.Icon);
        _iconPlace.IsVisible = _icon.Source is not null;
        if (_buttonPlay is not null) _buttonPlay.IsVisible = _buttonId is not null;
        if (_profileButton is null) return;
        var person = UserStore.instance.GetUser(entry.Author);
        _profileButton.IsVisible = person is not null;
        _profileButton.SetUser(person);
    }

    /// <summary>Below the line of a hand lie its cards.</summary>
    void _ShowHands(JsonObject? hands)
    {
        if (_extra is null) return;
        Util.DestroyChildren(_extra);
        if (hands is not null) Util.CreateInstance(R.data.feed.ReplayItemHandList, _extra).SetOptions(new ReplayItemHandListOptions { handInfoList = hands });
    }

    void _Visit(JsonObject? facts)
    {
        CloseMetroWindow();
        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = -1, roomId = JsonFields.ToText(facts?["rmid"]), src = "event" }, forceQuitRoom: false);
    }

    void _Replay(JsonObject? facts)
    {
        CloseMetroWindow();
        UIController.ShowPokerRoomReplay(JsonFields.ToText(facts?["rpid"]), -1, "");
    }
}
