/*
 * Shows a club's profile and the actions open to the viewer: joining, leaving, editing and
 * sharing. One method works out whether he is a member or an admin and passes that to the methods
 * that fill the parts; it runs again when the club, the user or the tournament changes, while the
 * clock and the reward badge have updates of their own. Joining is static, so that list rows use
 * the same path: a question, the request, then a welcome or a mark that he has asked. Name, tag
 * line and button text are also made here for other views.
 */
using Avalonia.Controls;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Social;

namespace Quillmoor.Clans;

public sealed record ClanProfilePanelOptions : WidgetItemOptions
{
    public ClanBase? clan { get; init; }
}

/// <summary>What a club is, and what the viewer can do with it.</summary>
public sealed class ClanProfilePanelCtrl : WidgetItemCtrl<ClanProfilePanelOptions>
{
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _clanName = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _tag = null!;
    [Part] readonly TextBlock _clanLevel = null!;
    [Part] readonly TextBlock _clanXP = null!;
    [Part] readonly ProgressBar _levelProgress = null!;
    [Part] readonly TextBlock _clubCode = null!;
    [Part] readonly TextBlock _clanTypeText = null!;
    [Part] readonly Control _requirements = null!;
    [Part] readonly TextBlock _league = null!;
    [Part] readonly Amount _requiredChips = null!;
    [Part] readonly TextBlock _extraClanInfo = null!;
    [Part] readonly Button _tournamentPanel = null!;
    [Part] readonly TextBlock _tournamentInfo = null!;
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _leaveButton = null!;
    [Part] readonly Button _editButton = null!;
    [Part] readonly TextBlock _timerGMT = null!;
    [Part] readonly Control _memberButtons = null!;
    [Part] readonly Button _shareButton = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly Button _clubsButton = null!;
    [Part] readonly Button _rewardsButton = null!;

    /// <summary>
    /// Needs a club in the options. Without one _SetOptions stops before it shows or follows
    /// anything.
    /// </summary>
    ClanBase _Clan => Options!.clan!;

    /// <summary>Asks to join a club; an open one is joined at once.</summary>
    /// <param name="clan">The club.</param>
    /// <param name="fromClanProfile">True where its page is open already.</param>
    public static void SendClanJoinRequest(ClanBase clan, bool fromClanProfile) => MainSteps.Run(async _ =>
    {
        var question = Term("confirm/send_join_request_confirm", ("0", RichText.Escape(clan.info.name)));
        // The confirming button bears the same words as the one that led here, so an open club
        // says "join" and another one "ask".
        if (await UIController.Confirm(question, "", JoinTextOf(clan))) _SendRequest(clan, fromClanProfile);
    });

    /// <summary>What the button says that leads into a club.</summary>
    /// <param name="clan">The club.</param>
    /// <param name="asking">How it says so where he has to ask.</param>
    public static string JoinTextOf(ClanBase clan, string asking = "clubs/ask_to_join")
    {
        // A request already sent comes before the recruit mode: even if the club has been opened
        // since, the button says "sent".
        if (clan.isAsked) return Term("common/sent");
        return Term(clan.info.recruitMode == ClanBase.Info.Open ? "clubs/join" : asking);
    }

    /// <summary>A club's name as the player may read it.</summary>
    public static string NameOf(ClanBase.Info info) =>
        Util.FilterLanguage(info.isDisbanded ? $"{info.name} {Term("clubs/disbanded_upper")}" : info.name);

    /// <summary>A club's tag line as the player may read it.</summary>
    public static string TagLineOf(ClanBase.Info info)
    {
        // The encoded line is decoded before it is translated by its code, and the filter comes
        // last so that it sees the words the player will read. No tag line gives "".
        var line = Util.DecodeEncodedNonAsciiCharacters(info.tagLine) ?? "";
        return Util.FilterLanguage(ReadyLines.Translate(line, info.tagLineCode));
    }

    /// <summary>The last one who leaves ends the club. Who has left it goes on looking at it.</summary>
    public void OnClickLeaveButton() => Run(async () =>
    {
        // With two or more members he just leaves; as the last one he is asked about disbanding
        // instead. The server call is the same for both, so the difference lies in the words
        // alone.
        var (question, message, yes) = _Clan.members.list.Count > 1
            ? ("confirm/leave_club_confirm", "confirm/leave_club_means", "confirm/do_leave")
            : ("confirm/disband_club_confirm", "confirm/disband_club_confirm_means", "confirm/do_disband");
        var name = ("0", RichText.Escape(_Clan.info.name));
        if (!await this.Confirm(Term(question, name), Term(message), Term(yes), isLoss: true)) return;
        // Told before the request goes out, so that it already holds when the membership ends. It
        // also stands if the request then fails.
        Up<ClanViewContainerCtrl>()?.Stay();
        // The result isn't used here: the buttons change when the club or the user reports the new
        // state.
        await this.Ask("clanaction/leave_clan");
    });

    /// <summary>Sends others a link to the club.</summary>
    public void OnClickButtonShare()
    {
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/Club/{_Clan.clanId}";
        ShareMessage.Read(LocalizationHandler.GetLanguage("DYNAMIC_LINK_CLUB_WINDOW"), link).Send("flier/link_copied");
        Analytics.TrackViralityEvent("ClubProfile", "ShareButtonPress", "request");
    }

    protected override void OnCreated()
    {
        // The page is open already, so after joining he gets a plain message and no offer to visit
        // the club.
        _joinButton.Click += (_, _) => SendClanJoinRequest(_Clan, fromClanProfile: true);
        _leaveButton.Click += (_, _) => OnClickLeaveButton();
        _editButton.Click += (_, _) => UIController.ShowProfileEditWindow("clan");
        _rewardsButton.Click += (_, _) => UIController.ShowClanStakes();
        _tournamentPanel.Click += (_, _) => UIController.ShowTournamentWindow("clan");
        _shareButton.Click += (_, _) => OnClickButtonShare();
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("CLAN_INFO");
        _clubsButton.Click += (_, _) => UIController.ShowClanListWindow("respect");
    }

    /// <summary>
    /// Shows everything once before following, since a signal may not come for a long time.
    /// </summary>
    protected override void _SetOptions(ClanProfilePanelOptions options)
    {
        if (options.clan is null) return;
        _Show();
        _ShowTime();
        Follow(_Clan.Changed, _Show);
        // Redraws the clock alone every second, which spares the rest of the panel.
        Follow(Main.instance?.Second, _ShowTime);
        Follow(User.instance.InfoChanged, _Show);
        Follow(User.instance.StatsChanged, _Show);
        // Waiting rewards concern just the badge, so this signal doesn't redraw the whole panel.
        Follow(User.instance.AtomicChanged, _ShowRewards);
        Follow(TournamentManager.instance.OnTournamentStatusUpdate, _Show);
    }

    /// <summary>
    /// Uses no control of the panel, because a list row may have started it and the reply may come
    /// after that view is gone.
    /// </summary>
    static void _SendRequest(ClanBase clan, bool isPageOpen) => IO.Api("claninvite/request_join", new() { ["clid"] = clan.clanId }, reply =>
    {
        // Nothing is marked as asked, so the button can be pressed again.
        if (reply.isCancelled) return;
        if (!reply.IsDone)
        {
            IOErrors.ShowError(reply);
            ClanStore.instance.GetOrFetchclan(clan.clanId, _ => { }, forceRefresh: true); // it has changed meanwhile, or is gone
            return;
        }
        // Goes by what the server did and not by the recruit mode known here, which may have
        // changed since the button was pressed.
        if (reply.json.Text("join_type") == "open")
        {
            _Welcome(clan, isPageOpen);
            return;
        }
        // Has to be set before the signal below: those who follow the club read it at once to
        // relabel and disable their join buttons.
        clan.isAsked = true;
        clan.Changed.Tell();
        UIController.Alert(Term("confirm/request_sent"), Term("confirm/wait_admin_to_approve"));
    }, User.Signed);

    /// <summary>
    /// Tells the player he is in. From a list the message doubles as an offer to visit the club.
    /// </summary>
    static void _Welcome(ClanBase clan, bool isPageOpen)
    {
        var message = Term("clubs/joined_message", ("club", RichText.Escape(clan.info.name)));
        if (isPageOpen)
        {
            UIController.Alert(Term("clubs/joined_title"), message);
            return;
        }
        MainSteps.Run(async _ =>
        {
            // The refusing button says "OK", so whoever doesn't want to visit can close it like a
            // plain message.
            var isVisit = await UIController.Confirm(
                Term("clubs/joined_title"), message, Term("profile_panel/visit_club_text"), no: Term("common/ok_text"));
            if (isVisit) UIController.ShowClanWindowSingle(clan.clanId);
        });
    }

    /// <summary>
    /// The order matters: _ShowTournament decides whether the tournament panel is visible, and
    /// _ShowButtons reads that for its layout.
    /// </summary>
    void _Show()
    {
        var viewer = User.instance.userId;
        var (isMember, isAdmin) = (_Clan.members.isMember(viewer), _Clan.members.isAdmin(viewer));
        _ShowName(isAdmin);
        _ShowLevel(isMember);
        _ShowTournament(_Clan.info.latestTournamentStats);
        _ShowEntry(_Clan.info, isMember);
        _ShowButtons(isMember, isAdmin);
    }

    /// <summary>Members from all over the world agree on a time by it.</summary>
    void _ShowTime() => _timerGMT.Text = Term("clubs/club_time", ("0", Util.TimeGMT()));

    void _ShowName(bool isAdmin)
    {
        var info = _Clan.info;
        _clanThumb.SetUrl(info.Picture);
        RichText.Show(_clanName, RichText.Escape(NameOf(info)));
        _flag.Source = TextPictures.FindFlag(info.CountryFlag);
        _flag.IsVisible = _flag.Source is not null;
        var line = TagLineOf(info);
        // An admin sees the row even when it is empty, with an invitation to write a tag line.
        // Others see it just when there is one.
        _tag.IsVisible = line != "" || isAdmin;
        RichText.Show(_tag, line != "" ? RichText.Escape(line) : Term("clubs/edit_club_tag_line"));
        _clubCode.Text = $"{Term("clubs/club_code_upper")} {Util.FormatClanCode(info.clanCode)}";
    }

    void _ShowLevel(bool isMember)
    {
        var (stats, status) = (_Clan.stats, _Clan.GetCurrentXPStatus());
        _clanLevel.Text = Term("clubs/clan_level_label", ("0", $"{stats.level:N0}"));
        // Both numbers count within the present level, not from the club's beginning.
        _clanXP.Text = $"{status["xpPassedInCurrentLevel"]:N0} / {status["xpNeededInCurrentLevel"]:N0}";
        // The bar counts to 100, so a progress of 0.25 becomes 25.
        _levelProgress.Value = _Clan.GetLevelProgress() * 100;
        _clanXP.IsVisible = _levelProgress.IsVisible = isMember;
        // A best rank of 0 means that the club has none yet.
        _extraClanInfo.IsVisible = stats.tournamentBestRank > 0;
        _extraClanInfo.Text = Term("profile_panel/best_world_rank_no", ("0", $"{stats.tournamentBestRank:N0}"));
    }

    /// <summary>Where the club stands while a tournament runs.</summary>
    void _ShowTournament(ClanBase.TournamentStatsBase now)
    {
        // With no current tournament the comparison is false, so the panel is hidden then as well.
        _tournamentPanel.IsVisible =
            TournamentManager.instance.currentTournament?.status == TournamentBase.Running && !_Clan.info.isDisbanded;
        // A club without a rank gives an empty first fact, which is left out below so that the
        // line doesn't begin with a dot.
        string[] facts =
        [
            now.rank > 0 ? Term("clubs/rank_now", ("0", $"{now.rank:N0}")) : "",
            Util.Count(now.points, "common/one_point", "common/several_points"),
            Util.Count(now.winCount_Classic + now.winCount_SitNGo + now.winCount_Showdown, "common/one_win", "common/several_wins"),
        ];
        _tournamentInfo.Text = string.Join(" · ", facts.Where(fact => fact != ""));
    }

    /// <summary>
    /// Membership here means membership of this very club. An outsider can join unless the club is
    /// closed or disbanded. A member of a disbanded club keeps the group of member buttons, but
    /// can't leave, edit or share.
    /// </summary>
    void _ShowButtons(bool isMember, bool isAdmin)
    {
        var isOpen = !_Clan.info.isDisbanded;
        _joinButton.IsVisible = isOpen && !isMember && _Clan.info.recruitMode != ClanBase.Info.Closed;
        _joinButton.Content = JoinTextOf(_Clan, "clubs/ask_for_membership");
        _joinButton.IsEnabled = !_Clan.isAsked;
        _leaveButton.IsVisible = isOpen && isMember;
        _editButton.IsVisible = isOpen && isAdmin;
        _memberButtons.IsVisible = isMember;
        // Depends on the tournament panel as just set, so this can't run before _ShowTournament.
        Classes.Set("tight", !isMember || _tournamentPanel.IsVisible);
        _shareButton.IsVisible = isOpen && isMember && Util.CanShareLink();
        _ShowRewards();
    }

    void _ShowRewards() => Badge.SetCount(_rewardsButton, User.instance.atomic.clanRewardCount);

    /// <summary>
    /// Requirements matter to someone who could still come in, so members don't see them, and a
    /// closed club shows none.
    /// </summary>
    void _ShowEntry(ClanBase.Info info, bool isMember)
    {
        _clanTypeText.Text = Util.GetClanRecruitModeText(info.recruitMode);
        // 0 stands for no requirement in both. A club that asks for 5,000 chips and no league
        // shows the block with the chips alone.
        var asksForSomething = info.requiredLeague > 0 || info.requiredChips > 0;
        _requirements.IsVisible = !isMember && info.recruitMode != ClanBase.Info.Closed && asksForSomething;
        // Without a required league null is passed, and the line is hidden if the name that comes
        // back is empty.
        _league.Text = TournamentTexts.LeagueName(info.requiredLeague > 0 ? info.requiredLeagueConf : null);
        _league.IsVisible = _league.Text != "";
        _requiredChips.Text = Util.FormatNumber(info.requiredChips);
        _requiredChips.IsVisible = info.requiredChips > 0;
    }
}
