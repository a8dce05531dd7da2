/*
 * Shows a card about one player at the table, with tabs for talking to him or sending him
 * something. _SetOptions fills it from the user store and starts a wait, which a press on the card
 * starts again. The club may come later, through a callback that fills in that part. The card
 * closes when the wait runs out unused, when its player leaves, when a press falls beside it, when
 * a side window opens or once something is sent.
 */
using Avalonia.Controls;
using Quillmoor.Economy.Inventory;
using Quillmoor.Profile;

namespace Quillmoor.Table.Talk;

public sealed record ProfileSliderPanelOptions : ClosableWindowOptions
{
    public string userId { get; init; } = "";
}

/// <summary>Who sits there, and a word, an emoji or a gift for him. It goes by itself when nobody uses it.</summary>
public sealed class ProfileSliderPanelCtrl : ClosableWindowCtrl<ProfileSliderPanelOptions>
{
    /// <summary>
    /// Also how often a card in use is looked at again.
    /// </summary>
    const double SecondsUnused = 6;
    const int LongestName = 20, LongestClub = 12;

    [Part] readonly Control _frame = null!;
    [Part] readonly Button _profileButton = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Control _clan = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _clanName = null!;
    [Part] readonly ShowcaseCtrl _showcase = null!;
    [Part] readonly Control _relation = null!;
    [Part] readonly TextBlock _relationHeading = null!;
    [Part] readonly TextBlock _relationMessage = null!;
    [Part] readonly LikeButtonCtrl _likeButton = null!;
    [Part] readonly TalkTabsCtrl _talk = null!;

    /// <summary>
    /// The number of the latest wait. An older one finds another number when it wakes and ends
    /// without closing the card.
    /// </summary>
    int _use;

    public static ProfileSliderPanelCtrl? instance => Shown<ProfileSliderPanelCtrl>();

    public string GetUserId() => Options?.userId ?? "";

    protected override void OnCreated()
    {
        base.OnCreated();
        // The id is read at the press, so the button follows new options. For an NPC or an unknown
        // player it does nothing.
        _profileButton.Click += (_, _) =>
        {
            if (UserStore.instance.GetUser(GetUserId()) is { } player && !player.IsNPC()) UIController.ShowProfile(player, "wall");
        };
        // Buttons mark a press as handled; without handledEventsToo, pressing them wouldn't give
        // the card more time.
        AddHandler(PointerPressedEvent, (_, _) => _WaitForUse(), handledEventsToo: true);
        this.WhenPressedBeside(Close);
        Follow(PokerRoomCtrl.OnUserLeave, _OnUserLeave);
        MetroOverlayManager.instance.OnWindowEvent += _OnSidePanel;
        // The manager's event would otherwise keep the destroyed card and go on calling it.
        WhenDestroyed(() => MetroOverlayManager.instance.OnWindowEvent -= _OnSidePanel);
    }

    protected override void _SetOptions(ProfileSliderPanelOptions options)
    {
        if (UserStore.instance.GetUser(options.userId) is not { } player) return;
        _thumb.ShowPlayer(player);
        (_thumb.Level, _thumb.Progress) = player.IsNPC() ? (null, 0) : ($"{player.stats.level}", player.GetLevelProgress());
        // The name is cut before the flag is added, so a long one can't push the flag out.
        RichText.Show(_name, RichText.Escape($"{Util.ShortString(player.info.name, LongestName)} {player.info.countryFlagEmoji}"));
        _ShowClub(player);
        _likeButton.Init(player);
        _showcase.SetOptions(new ShowcaseOptions(player));
        _ShowRelation(player);
        _talk.Tab = TalkTab.Chat; // or the first one, where he has turned it off
        _talk.SetOptions(new TalkTabsOptions(() =>
        {
            Close();
            ChatOptionsPanelCtrl.ShowToWatcher();
        }) { userId = options.userId });
        // in a replay he may be anywhere now
        _talk.IsVisible = PokerRoomCtrl.instance is { IsReplay: false } table && table.IsPlayerOnTable(options.userId);
        _WaitForUse();
    }

    void _ShowClub(UserBase player)
    {
        var club = player.info.clan?.info;
        _clan.IsVisible = club?.name is { Length: > 0 };
        // The callback may come late, so it checks that the card still exists and still shows this
        // player. It also needs a name: with none, _ShowClub would find nothing to show and ask
        // again.
        if (!_clan.IsVisible && player.info.clanId is { } id) ClanStore.instance.GetOrFetchclan(id, clan =>
        {
            if (!IsDestroyed && GetUserId() == player.userId && clan?.info.name is { Length: > 0 }) _ShowClub(player);
        }, forceRefresh: false);
        if (club is null) return;
        _clanThumb.SetUrl(club.Picture);
        // The filter sees the whole name before it is cut, and escaping comes last so that the cut
        // can't split an escaped sign.
        RichText.Show(_clanName, RichText.Escape(Util.ShortString(Util.FilterLanguage(club.name), LongestClub)));
    }

    /// <summary>In a tournament, players who know each other win no points from one another.</summary>
    void _ShowRelation(UserBase player)
    {
        var isPlayedForPoints = PokerRoomCtrl.instance?.IsPlayedForPoints == true;
        // Outside play for points no relation is looked up, so kind is null and the note stays
        // hidden.
        var relation = isPlayedForPoints ? User.instance.playerRelation.GetRelation(player.userId) : "";
        var kind = relation switch { "scln" => "cln", "sip" => "ip", _ => null };
        _relation.IsVisible = kind is not null;
        if (kind is null) return;
        // A relation of "sip" gives "ip" and so tournament/block_points_ip_heading with its _msg;
        // a new kind needs both terms.
        _relationHeading.Text = Term($"tournament/block_points_{kind}_heading");
        _relationMessage.Text = Term($"tournament/block_points_{kind}_msg");
    }

    /// <summary>
    /// Each press gives it some more seconds; who writes, rests on it or goes through it by keyboard has all the time he wants.
    /// </summary>
    void _WaitForUse()
    {
        var use = ++_use;
        Run(async () =>
        {
            // Opened at 0 and pressed at 4 seconds, the first wait wakes at 6, is out of date and
            // ends; the second closes the card at 10. If the player is writing then, it looks
            // again at 16.
            do await Wait(SecondsUnused);
            while (use == _use && (_talk.IsWriting || _frame.IsPointerOver || IsKeyboardUsed));
            // The loop also ends when a newer wait has begun, and then that one decides.
            if (use == _use) Close();
        });
    }

    void _OnUserLeave(string userId)
    {
        if (userId == GetUserId()) Close();
    }

    /// <summary>The card would lie over it.</summary>
    void _OnSidePanel(string action, ClosableWindowCtrl window)
    {
        if (action == "ShowWindow") Close();
    }
}
