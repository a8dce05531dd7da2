/*
 * Handles the buttons of a profile and decides which of them the viewer sees. _ShowButtons sets
 * them all from _User and hides the panel for visiting; _AskWhereabouts shows that panel again
 * once the server names a room at a known table. Requests can outlast the player on show, so those
 * that touch his buttons remember whom they asked about and compare before they change anything.
 * Blocking goes through _Block, whose answer redraws the button and tells the viewer.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Material.Icons;
using Quillmoor.Social.Buddies;
using Quillmoor.Table;
using Quillmoor.Table.Model;

namespace Quillmoor.Profile;

// What the viewer can do: change his own profile; visit, like, invite, block or report another player.
partial class ProfilePanelCtrl
{
    [Part] readonly Control _actions = null!;
    [Part] readonly Button _editProfileBtn = null!;
    [Part] readonly Button _addFriendButton = null!;
    [Part] readonly LikeButtonCtrl _likeButton = null!;
    [Part] readonly Button _reportUserButton = null!;
    [Part] readonly PathIcon _reportUserIcon = null!;
    [Part] readonly Control _onlineStats = null!;
    [Part] readonly Control _visitPlayerTablePanel = null!;
    [Part] readonly TextBlock _visitPlayerTablePanelText = null!;
    [Part] readonly Button _visitPlayerTableButton = null!;
    [Part] readonly Control _privateTableInvitePanel = null!;
    [Part] readonly TextBlock _privateTableInvitePanelText = null!;
    [Part] readonly Button _privateTableInviteButton = null!;
    [Part] readonly Button _shareButton = null!;

    /// <summary>
    /// Both come from the last reply in _AskWhereabouts and are read when the visit button is
    /// pressed. The panel with that button appears only after they are set.
    /// </summary>
    string _activeRoomID = "";
    int _activeRoomTableID;

    public void OnClickVisitToRoomButton()
    {
        // Somebody already at that table is only told so, and the profile stays open.
        if (OpenTable.instance?.RoomId == _activeRoomID)
        {
            UIController.Flier(Term("flier/currently_on_same_table"));
            return;
        }
        UIController.ShowPokerRoom(new PokerRoomOptions { roomId = _activeRoomID, tableId = _activeRoomTableID }, forceQuitRoom: false);
        Close();
    }

    public void OnClickInviteToPrivateRoomButton() => Run(() => BuddyList.CallToTableAsync(this, _User));

    /// <summary>Tells people outside the game of the viewer's own profile, whoever is shown.</summary>
    public void OnClickButtonShareProfile()
    {
        var text = LocalizationHandler.GetLanguage("DYNAMIC_LINK_PLAYER_PROFILE");
        var link = $"{__Config.apiPath}{__Config.deepLinkPath}/Profile/{User.instance.userId}";
        Util.OpenShareSheet(Term("common/view_my_profile"), $"{text}\n{link}");
        Analytics.TrackViralityEvent("PlayerProfile", "ShareButtonPress");
    }

    /// <summary>
    /// Where mail can be sent, the button offers blocking and reporting; elsewhere it only blocks
    /// or unblocks, after a plain question.
    /// </summary>
    public void OnClickReportUserButton() => Run(async () =>
    {
        var isBlocked = User.instance.blocked.IsUserBlocked(_User.userId);
        var block = Term(isBlocked ? "common/unblock_user" : "common/block_user");
        if (!Util.CanEmailDev) // a report is a mail
        {
            var (question, message) = isBlocked
                ? ("confirm/unblock_user", "confirm/remove_from_blocked_list")
                : ("confirm/block_user", "confirm/block_writing_profile_wall");
            var name = ("0", RichText.Escape(_User.info.name));
            if (await this.Confirm(Term(question), Term(message, name), block, isLoss: !isBlocked)) _Block(!isBlocked);
            return;
        }
        // The positions count: 0 cancels, 1 blocks or unblocks, 2 reports. Blocking is marked as
        // the loss by its index 1, and -1 marks none when unblocking.
        string[] answers = [Term("common/cancel"), block, Term("common/report_text")];
        var answer = await this.Choose(Term("confirm/report_user"), Term("confirm/report_user_confirm"), answers, loss: isBlocked ? -1 : 1);
        if (answer == 2) Util.EmailDev($"ReportUser-{_User.userId}");
        if (answer == 1) _Block(!isBlocked);
    });

    protected override void OnCreated()
    {
        _editProfileBtn.Click += (_, _) => UIController.ShowProfileEditWindow("profile");
        _addFriendButton.Click += (_, _) => Run(_AskToBeBuddy);
        _clanButton.Click += (_, _) =>
        {
            if (_User.info.clanId is { } clan) UIController.ShowClanWindowSingle(clan);
        };
        _reportUserButton.Click += (_, _) => OnClickReportUserButton();
        _visitPlayerTableButton.Click += (_, _) => OnClickVisitToRoomButton();
        _privateTableInviteButton.Click += (_, _) => OnClickInviteToPrivateRoomButton();
        _shareButton.Click += (_, _) => OnClickButtonShareProfile();
    }

    /// <summary>The private table at which the viewer is and to which he may invite others.</summary>
    static Items.ItemConf? _TableToInviteTo
    {
        get
        {
            // There is nothing to invite to without a table, at a replay, at a public table or
            // before the room is there. At a private table the host may invite, and others only if
            // the settings let everyone.
            if (PokerRoomCtrl.instance is not { IsReplay: false, IsPrivate: true, room: { } room } table) return null;
            return room.info.hostUserId == User.instance.userId || room.settings.isAllCanInvite ? table.tableConf : null;
        }
    }

    async Task _AskToBeBuddy()
    {
        // The panel may show another player by the time the answer comes, and his button must not
        // change because of this one.
        var asked = _User;
        _addFriendButton.IsEnabled = false;
        var isAsked = await BuddyList.AskAsync(asked).WaitAsync(Life);
        // After a failure the button can be pressed again; after success it disappears.
        if (_User == asked) (_addFriendButton.IsEnabled, _addFriendButton.IsVisible) = (true, !isAsked);
    }

    void _ShowButtons()
    {
        var isOther = !_IsOwn && !_User.info.deleted;
        _editProfileBtn.IsVisible = _IsOwn;
        _addFriendButton.IsEnabled = true;
        _ShowWhetherBuddy();
        _reportUserButton.IsVisible = isOther;
        _onlineStats.IsVisible = _IsOwn;
        // Hidden until _AskWhereabouts knows better, so that the room of a player shown before
        // can't be visited from here.
        _visitPlayerTablePanel.IsVisible = false;
        _shareButton.IsVisible = Util.CanShareLink();
        var table = isOther ? _TableToInviteTo : null;
        _privateTableInvitePanel.IsVisible = table is not null;
        if (table is not null)
        {
            var invitation = Term("privatetable/invite_player",
                ("name", Util.ShortString(_User.info.name, LongestName)), ("table", LocalizationHandler.GetLocaleDynaConf(table, "n")));
            // The finished sentence is escaped as a whole, which covers the player's name in it.
            RichText.Show(_privateTableInvitePanelText, RichText.Escape(invitation));
        }
        _likeButton.Init(_User);
        _ShowBlocked();
    }

    /// <summary>He may accept while his profile is open. Small buttons alone stand in the middle.</summary>
    void _ShowWhetherBuddy()
    {
        _addFriendButton.IsVisible = !_IsOwn && !_User.info.deleted && !User.instance.mobs.IsMobMember(_User.userId);
        // The row stretches when it holds the edit button or the button for asking a buddy;
        // otherwise it is centred.
        _actions.HorizontalAlignment = _IsOwn || _addFriendButton.IsVisible ? HorizontalAlignment.Stretch : HorizontalAlignment.Center;
    }

    void _ShowBlocked()
    {
        var isBlocked = User.instance.blocked.IsUserBlocked(_User.userId);
        _reportUserButton.Classes.Set("danger", isBlocked);
        _reportUserButton.Classes.Set("quiet", !isBlocked);
        // With mail the button keeps its usual icon, since it also reports. Without it the icon
        // and the tip have to say that it blocks or unblocks.
        if (Util.CanEmailDev) return;
        _reportUserIcon.Data = Icon.Draw(MaterialIconKind.AccountCancel);
        ToolTip.SetTip(_reportUserButton, Term(isBlocked ? "common/unblock_user" : "common/block_user"));
    }

    void _Block(bool isBlocked)
    {
        var list = User.instance.blocked;
        if (isBlocked) list.BlockUser(_User.userId, Tell);
        else list.UnblockUser(_User.userId, Tell);

        void Tell(bool isDone, string? error)
        {
            // The answer can come after the panel has been closed, and then there is nothing left
            // to redraw.
            if (IsDestroyed) return;
            _ShowBlocked();
            UIController.Flier(Term(!isDone ? "flier/user_not_blocked" : isBlocked ? "flier/user_blocked" : "flier/user_unblocked"));
        }
    }

    /// <summary>Is he online, and where does he play?</summary>
    async Task _AskWhereabouts()
    {
        var asked = _User;
        // No reply, or a reply about a player no longer shown, leaves everything as it was.
        if (await this.Ask("user/get_live_info", new() { ["user_id"] = asked.userId }) is not { } reply || _User != asked) return;
        _activeRoomID = reply.Text("active_rmid", "");
        _activeRoomTableID = reply.Int("active_tbid", 0);
        _onlineStats.IsVisible = asked.info.onlineState > 0;
        // A room whose table isn't in the catalogue can't be named, so the panel stays hidden as
        // it does for no room.
        if (_activeRoomID == "" || Items.instance.GetItem(_activeRoomTableID) is not { } table) return;
        _visitPlayerTablePanel.IsVisible = true;
        var whereabouts = Term("profile_panel/current_playerin",
            ("0", Util.ShortString(asked.info.name, LongestName)), ("1", LocalizationHandler.GetLocaleDynaConf(table, "n")));
        RichText.Show(_visitPlayerTablePanelText, RichText.Escape(whereabouts));
    }
}
