/*
 * Shows one event of a feed as a row. _SetOptions runs for each entry that the row is given and
 * reads a FeedEvent for the line, its icon, its action and its badge. The parts that may be null
 * differ by layout, so each is checked before use. Rows are used again, so whatever one entry
 * shows must be hidden or cleared for the next.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Rewards.Badges;

namespace Quillmoor.Social;

/// <summary>Something that happened: a line, a picture, and a button that leads there.</summary>
public sealed partial class EventItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    [Part] readonly TextBlock _info = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly Image _icon = null!;
    [Part] readonly Control _iconPlace = null!;
    [Part] readonly ProfileButtonCtrl? _profileButton = null;
    [Part] readonly MedalArt? _medal = null;
    [Part] readonly Button? _buttonPlay = null;
    [Part] readonly Panel? _extra = null;

    /// <summary>
    /// Each read builds a new FeedEvent from the current Item, so a caller that needs several
    /// values should keep it in a local. Without list options the feed type is "".
    /// </summary>
    FeedEvent _Event => new(Item!, (GetOptions()?.extraParams as FeedListWidgetOptions)?.feedType ?? "");

    public void ShowTime() => _time.Text = Util.TimeAgo(Item!.Time);

    protected override void OnCreated()
    {
        _buttonPlay?.Click += (_, _) => OnClickActionButton();
    }

    protected override void _SetOptions(FeedEntry entry)
    {
        var happened = _Event;
        var line = happened.Line;
        RichText.Show(_info, line?.Text ?? "");
        ShowTime();
        _ShowExtra(happened);
        _icon.Source = R.data.spriteCollection_Icons.GetSprite(line?.Icon);
        // This must come before _ShowBadge, which hides the place of the icon again when a medal
        // takes over.
        _iconPlace.IsVisible = _icon.Source is not null;
        if (_buttonPlay is not null)
        {
            _buttonPlay.IsVisible = line?.Action is not null;
            // These two actions are the ones that OnClickActionButton sends straight to _Replay;
            // "replay_or_visit" asks first and so reads "go".
            _buttonPlay.Content = Term(line?.Action is "replay" or "sitngorw" ? "common/watch_now" : "common/go");
        }
        if (_profileButton is null) return;
        // A badge wins over a person. Otherwise the one whom the line is about is shown, or else
        // the author; if the store knows no such user, the button is hidden.
        var person = _ShowBadge(line?.Badge) ? null : UserStore.instance.GetUser(line?.About ?? entry.Author);
        _profileButton.IsVisible = person is not null;
        _profileButton.SetUser(person);
    }

    bool _ShowBadge(Items.ItemConf? badge)
    {
        if (_medal is null) return false;
        // Set before the early return, so that a medal from the former entry vanishes when this
        // one has no badge.
        _medal.IsVisible = badge is not null;
        if (badge is null) return false;
        (_medal.Symbol, _medal.Step) = BadgeFamily.MedalOf(badge);
        _iconPlace.IsVisible = false;
        return true;
    }

    /// <summary>Below the line of a hand lie its cards, below that of a new badge the old one and the new one.</summary>
    void _ShowExtra(FeedEvent happened)
    {
        if (_extra is null) return;
        // Clears what the former entry left, or the extras would pile up in a row that is used
        // again.
        Util.DestroyChildren(_extra);
        if (happened.HasHands && Item!.Facts is { } hands)
        {
            Util.CreateInstance(R.data.feed.ReplayItemHandList, _extra)
                .SetOptions(new Table.Replays.ReplayItemHandListOptions { handInfoList = hands });
        }
        // Matches only when there is a pair at all, which FeedEvent gives for "clavh" alone;
        // either hash in it may still be null.
        if (happened.Avatars is var (old, current))
        {
            Util.CreateInstance(R.data.feed.EventItemExtra_AvatarUpdate, _extra)
                .SetOptions(new EventItemExtra_AvatarUpdateOptions { oldAvatarUrl = old, currentAvatarUrl = current });
        }
    }
}
