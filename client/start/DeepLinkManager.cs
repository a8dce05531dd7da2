using Quillmoor.Economy;
using Quillmoor.Economy.Promotions;
using Quillmoor.Lobby.PrivateTables;
using Quillmoor.Social.Buddies;
using Quillmoor.Table.Model;

namespace Quillmoor;

/// <summary>
/// A link has opened the game, or reached it while it runs: what it names opens once the player is signed in and has been shown
/// around. A link comes from anybody: it opens windows and asks questions, but joins and spends nothing by itself.
/// </summary>
public sealed class DeepLinkManager
{
    const double Pause = 1, PauseForRoom = 0.6, SecondsBetweenLooks = 0.2;
    const string LaunchEvent = "DynamicLinkLaunch";

    readonly Dictionary<string, Action<string>> _actions = new()
    {
        ["ClanHallOfFame"] = text => _ShowHallOfFame(text, "clan"),
        ["TournamentHallOfFame"] = text => _ShowHallOfFame(text, "world"),
        ["PromoCode"] = code => PromoCodeWidgetCtrl.TriggerCollectPromoCode(code, null, showConfirmWindow: true),
        ["BuddyInvite"] = _AddBuddy,
        ["Profile"] = id => UserStore.instance.GetOrFetchUser(id, user =>
        {
            if (user is not null) UIController.ShowProfile(user, "wall");
        }),
        ["Club"] = id => ClanStore.instance.GetOrFetchclan(id, clan =>
        {
            if (clan is not null) UIController.ShowClanWindowSingle(id, $"clan_{id}");
        }, forceRefresh: false),
        ["PrivateTableInvite"] = code => MainSteps.Run(_ => _AskForPrivateTable(code)),
        ["AppPromo"] = source => Analytics.TrackViralityEvent("appPromoSrc", source, _Source),
        ["Replay"] = id => UIController.ShowPokerRoomReplay(id, -1, ""),
    };

    static string _absoultePath = "";

    DeepLinkManager() { }

    public static DeepLinkManager? instance { get; private set; }

    /// <summary>Where the parameters come from: the service that has delivered the link, or "firebase".</summary>
    static string _Source => source is "" ? "firebase" : source;

    public static string source { get; set; } = "";

    /// <summary>Begins to look for links; again after each reload.</summary>
    public static void Init()
    {
        instance = new DeepLinkManager();
        Tour.Changed.Listen(instance.TriggerCheckUrlParams);
        BrowserBridge.instance.OnLaunchParams.Listen(instance.TriggerCheckUrlParams);
        instance._TakeLink();
        instance.TriggerCheckUrlParams(); // also those that came before a reload
    }

    /// <summary>Takes the link that the system has handed to the game.</summary>
    public void ProcessDeepLink()
    {
        if (_TakeLink()) TriggerCheckUrlParams();
    }

    /// <summary>Acts on all parameters that wait, if the player is ready for them.</summary>
    public void TriggerCheckUrlParams()
    {
        if (instance != this || Tour.IsOn || string.IsNullOrEmpty(User.instance.userId)) return;
        if (UIController.GetScene(SceneKind.Lobby) is null && OpenTable.instance is null && !UIController.IsChangingScene) return;
        _Check("buddyCode", code =>
        {
            if (code == $"{User.instance.info.mobCode}") return;
            _Consume("buddyCode");
            _AddBuddy(code);
        });
        _Check("privateTableInvite", code =>
        {
            _Consume("privateTableInvite", "privateTableInviteCode");
            MainSteps.Run(_ => _AskForPrivateTable(code));
        });
        _Check("promoCode", code =>
        {
            _Consume("promoCode");
            PromoCodeWidgetCtrl.TriggerCollectPromoCode(code, null, showConfirmWindow: true);
        });
        _Check("appPromoSrc", campaign =>
        {
            Analytics.TrackViralityEvent("appPromoSrc", campaign, _Source);
            _Consume("appPromoSrc", "AppPromo");
        });
        _Check("action", _Act);
        if (__Config.platform == "web") _Check("visit_room", room => MainSteps.Run(_ => _AskForRoom(room)), PauseForRoom);
    }

    bool _TakeLink()
    {
        var link = PlatformServices.LaunchLink;
        PlatformServices.LaunchLink = null;
        if (string.IsNullOrEmpty(link))
        {
            // a page keeps its address: that counts once
            link = PlatformServices.Page?.Address;
            if (string.IsNullOrEmpty(link) || link == _absoultePath) return false;
            _absoultePath = link;
        }
        Util.SetUrlParams(LinkAddress.Read(link));
        return true;
    }

    static void _Check(string key, Action<string> act, double pause = Pause) => MainSteps.Run(async life =>
    {
        await GameClock.Main.Real.Wait(pause, life);
        // what opens while the screen changes would close at once
        while (UIController.IsChangingScene || UIController.GetScene(SceneKind.Placeholder) is not null)
            await GameClock.Main.Real.Wait(SecondsBetweenLooks, life);
        if (Util.GetUrlParam(key, null) is { Length: > 0 } value) act(value);
    });

    static void _Consume(string key, string? reported = null)
    {
        Util.UnSetUrlParam(key);
        Analytics.TrackViralityEvent(LaunchEvent, reported ?? key, _Source);
    }

    void _Act(string action)
    {
        var what = Util.GetUrlParam("param1", null);
        Util.UnSetUrlParam("action");
        Util.UnSetUrlParam("param1"); // the next link may have none
        if (action == "Tournament") UIController.ShowTournamentWindow();
        else if (action == "Leaderboard") UIController.ShowLeaderboardWindowNew("global", "wc", "today");
        else if (!string.IsNullOrEmpty(what)) _actions.GetValueOrDefault(action)?.Invoke(what);
        Analytics.TrackViralityEvent(LaunchEvent, action, _Source);
    }

    static void _ShowHallOfFame(string number, string tab)
    {
        if (int.TryParse(number, out var tournament)) UIController.ShowHallOfFame(tournament, tab);
    }

    /// <summary>The friend who has sent the link: a newcomer gets his reward first, all others are asked.</summary>
    static void _AddBuddy(string code)
    {
        if (code == $"{User.instance.info.mobCode}" || !long.TryParse(code, out _)) return;
        if (Offers.IsReferralOpen) Offers.TriggerRefererReward(code, () => BuddyList.RecruitMobCode(code));
        else MainSteps.Run(async _ =>
        {
            var question = Term("confirm/opened_game_via_buddy_link", ("code", Util.FormatMobCode(long.Parse(code))));
            if (await _Ask(Term("confirm/buddy_link"), question)) BuddyList.RecruitMobCode(code);
        });
    }

    static async Task _AskForPrivateTable(string code)
    {
        var title = $"{Term("confirm/private_table_invite")}{RichText.Escape(Util.ShortString(code, InviteCode.Length))}";
        if (await _Ask(title, Term("confirm/opened_game_via_private_link")))
            UIController.ShowPrivateLobbyWindow(code);
    }

    static async Task _AskForRoom(string room)
    {
        if (await _Ask($"{Term("confirm/visit_room")}{RichText.Escape(room)}", Term("confirm/want_to_proceed_confirm")))
            UIController.ShowPokerRoom(new PokerRoomOptions { tableId = -1, buyInAmount = 0, roomId = room }, forceQuitRoom: false);
    }

    static Task<bool> _Ask(string title, string question) =>
        UIController.Confirm(title, question, Term("confirm/yes_continue_text"));
}
