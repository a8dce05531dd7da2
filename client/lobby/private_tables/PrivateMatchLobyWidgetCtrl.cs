/*
 * Runs the first page of the private-table window, where the player picks a kind of table to open
 * or enters the code of an open one. Picking a game mode fills the list of tables, and the picked
 * one goes to the window's ShowTableWidget. A code reaches SetInviteCode from the boxes or from
 * _SetOptions, and _FetchTable asks the server for its room before it calls the same
 * ShowTableWidget. Replies and delays end later, so the code and the page's visibility are
 * compared again before anything is done with them.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;

namespace Quillmoor.Lobby.PrivateTables;

public sealed record PrivateMatchLobyWidgetOptions : WidgetItemOptions
{
    public string inviteCode { get; init; } = "";

    /// <summary>False when the player comes back from the other page: then nothing is chosen anew.</summary>
    public bool onInit { get; init; }
}

/// <summary>The choice of a table to open, and the code of one that is open.</summary>
public sealed class PrivateMatchLobyWidgetCtrl : WidgetItemCtrl<PrivateMatchLobyWidgetOptions>
{
    const int Seats = 5;
    const double SecondsToSeeCode = 1;

    [Part] readonly TableArt _tableImage = null!;
    [Part] readonly ComboBox _gameModeSelection = null!;
    [Part] readonly ComboBox _gameTableSelection = null!;
    [Part] readonly TextBlock _createTableInfo = null!;
    [Part] readonly Button _createPrivateTableButton = null!;
    [Part] readonly Panel _inputCodeLayout = null!;
    [Part] readonly TextBlock _joinTableInfo = null!;
    [Part] readonly Button _fetchPrivateTableButton = null!;

    PrivateMatchInputCodeCtrl _privateMatchInputCode = null!;
    /// <summary>
    /// In the order of the entries in _gameTableSelection, since _PickedTable looks up the selected
    /// index here.
    /// </summary>
    List<Items.ItemConf> _renderedTableConfs = [];
    string _inviteCode = "";
    bool _isFetching;

    static User.Info _Own => User.instance.info;

    /// <summary>Shows another code.</summary>
    public void SetInviteCode(string code)
    {
        _inviteCode = code;
        // _isFetching counts too, so a code completed while a request runs does not enable the
        // button; _FetchTable calls this again when the reply is in.
        _fetchPrivateTableButton.IsEnabled = code.Length == InviteCode.Length && !_isFetching;
        var hint = InviteCode.Hint(code, _Own.latestPrivateTableInviteCodeCreated, _Own.latestPrivateTableInviteCodeJoined);
        RichText.Show(_joinTableInfo, hint);
    }

    /// <summary>Whoever has a code can type it at once.</summary>
    public void BeginToType()
    {
        if (IsVisible) _privateMatchInputCode.Select();
    }

    /// <summary>Finds the table of the code and goes on to it.</summary>
    public void OnClickFeatchPrivateTableButton()
    {
        if (_inviteCode == "") UIController.Flier(Term("flier/enter_private_table_code"));
        else if (!_isFetching) Run(_FetchTable);
    }

    public void OnClickCreatePrivateTableButton()
    {
        if (_gameModeSelection.SelectedIndex == -1) UIController.Flier(Term("flier/select_game_mode"));
        else if (_PickedTable is not { } table) UIController.Flier(Term("flier/select_table_to_continue"));
        else Up<PrivateMatchWindowCtrl>()?.ShowTableWidget(new PrivateMatchTableWidgetOptions { tableID = table.itemId });
    }

    protected override void OnCreated()
    {
        _privateMatchInputCode = Util.CreateInstance(R.data.privateMatch.PrivateMatchInputCodeCtrl, _inputCodeLayout);
        _privateMatchInputCode.OnCodeChange += SetInviteCode;
        _privateMatchInputCode.OnSubmit += OnClickFeatchPrivateTableButton;
        _gameModeSelection.ItemsSource = new[] { Term("lobby/texas_holdem"), Term("common/sitngo_text") };
        _gameModeSelection.SelectionChanged += (_, _) => _OnPokerGameModeSelected();
        _gameTableSelection.SelectionChanged += (_, _) => _OnPokerTableSelected();
        _createPrivateTableButton.Click += (_, _) => OnClickCreatePrivateTableButton();
        _fetchPrivateTableButton.Click += (_, _) => OnClickFeatchPrivateTableButton();
        _OnPokerTableSelected();
    }

    protected override void _SetOptions(PrivateMatchLobyWidgetOptions options)
    {
        if (options.onInit) _gameModeSelection.SelectedIndex = -1;
        var (created, joined) = (_Own.latestPrivateTableInviteCodeCreated, _Own.latestPrivateTableInviteCodeJoined);
        // The invitation comes first, then the player's own table, then the one he joined last.
        var code = new[] { options.inviteCode, created, joined }.FirstOrDefault(known => known.Length > 0) ?? "";
        _ShowCode(code);
        Run(async () =>
        {
            await NextFrame();
            BeginToType();
        });
        // && binds before ||: the code is looked up unasked only on a first showing, and only if
        // there is an invitation or a table of the player's own. With just a joined code, say
        // "Q7M4KX", the boxes are filled and wait for the player.
        if (!options.onInit || code == "" || options.inviteCode == "" && created == "") return;
        RichText.Show(_joinTableInfo, Term("privatetable/check_invite_code"));
        Run(async () =>
        {
            await Wait(SecondsToSeeCode);
            // In that second the player may have turned the page, typed another code or pressed
            // the button himself.
            if (IsVisible && code == _inviteCode && !_isFetching) await _FetchTable();
        });
    }

    void _ShowCode(string code)
    {
        _privateMatchInputCode.SetCode(code);
        // SetCode stores the code before it changes the text, so a code in the form that
        // InviteCode.Read gives raises no OnCodeChange; the button and the hint need this call.
        SetInviteCode(code);
    }

    Items.ItemConf? _PickedTable => _renderedTableConfs.ElementAtOrDefault(_gameTableSelection.SelectedIndex);

    void _OnPokerGameModeSelected()
    {
        // Index 0 gives "5_PLAYER_PVT", index 1 gives "5_PLAYER_SITNGO_PVT".
        var group = $"{Seats}_PLAYER{(_gameModeSelection.SelectedIndex == 1 ? "_SITNGO" : "")}_PVT";
        // An unknown group gives an empty list. Tables without pokerTableInfo are dropped here,
        // which is what lets the sorting and _Describe use it with "!".
        _renderedTableConfs = _gameModeSelection.SelectedIndex == -1 ? [] : [.. (Items.instance.GetGroup(group)?.items ?? [])
            .Where(table => table.info.levelRequired <= User.instance.stats.level && table.pokerTableInfo is not null)
            .OrderBy(table => table.pokerTableInfo!.smallBlind)];
        _gameTableSelection.ItemsSource = _renderedTableConfs.Select(_Describe).ToArray();
        _gameTableSelection.IsEnabled = _renderedTableConfs.Count > 0;
        _gameTableSelection.SelectedIndex = -1;
        // Setting an index that is already -1 raises no event, so the info text is refreshed
        // directly.
        _OnPokerTableSelected();
    }

    /// <summary>Its name and its stakes, which for a sit-n-go is what it takes to play.</summary>
    static string _Describe(Items.ItemConf table)
    {
        var info = table.pokerTableInfo!;
        var stakes = info.GetGameMode() == PokerLobbyGameTypes.SitNGO ? Util.FormatTableChips(info.maxBuyIn)
            : $"{Util.FormatTableChips(info.smallBlind)} / {Util.FormatTableChips(info.bigBlind)}";
        return $"{LocalizationHandler.GetLocaleDynaConf(table, "n")}, {stakes}";
    }

    void _OnPokerTableSelected()
    {
        if (_PickedTable is { pokerTableInfo: { } info } table)
        {
            var most = Util.FormatTableChips(info.maxBuyIn);
            var buyIn = info.minBuyIn == info.maxBuyIn ? most : $"{Util.FormatTableChips(info.minBuyIn)} – {most}";
            _createTableInfo.Text = $"{PokerRoomCtrl.DescribeBlinds(Blinds.Of(info, null))}\n{Term("privatetable/buy_in")} {buyIn}";
            (_tableImage.Felt, _tableImage.Stakes) = PrivateMatchTableWidgetCtrl.LookOf(table);
            return;
        }
        // Three cases without a table: no mode chosen, tables to choose from, and a mode whose
        // list came out empty, for instance because the player's level is too low.
        _createTableInfo.Text = _gameModeSelection.SelectedIndex == -1 ? LocalizationHandler.GetLanguage("PVT_TABLE_SUBTITLE_CREATE")
            : _renderedTableConfs.Count > 0 ? Term("privatetable/select_table_to_cntnue")
            : Term("alert/pvtcr_PVTTCML", ("0", Items.instance.GetGameConfig("PVTTCML", 0)));
    }

    async Task _FetchTable()
    {
        var code = _inviteCode;
        _isFetching = true;
        _fetchPrivateTableButton.IsEnabled = false;
        RichText.Show(_joinTableInfo, Term("privatetable/getting_table_info"));
        var reply = await this.Call("private_room/get_invite_info", new() { ["invcd"] = code });
        _isFetching = false;
        // With _isFetching now false this can enable the button again, and it puts the hint for
        // the present code in place of the waiting text.
        SetInviteCode(_inviteCode);
        if (!IsVisible || code != _inviteCode) return; // he has gone on to a new table, or types another code
        // A finished reply without a known room and a failed one both end here; they differ in the
        // text, and a cancelled one shows none.
        if (PokerRoomManager.instance.GetRoomInstance(reply.json.Text("rmid")) is not { } room || !reply.IsDone)
        {
            if (reply.isCancelled) return;
            var reason = reply.IsDone ? Term("alert/pinvrmnf") : IOErrors.ShowError(reply);
            RichText.Show(_joinTableInfo, $"<color=red>{reason}</color>"); // it stays there until the code is another one
            return;
        }
        Up<PrivateMatchWindowCtrl>()?.ShowTableWidget(new PrivateMatchTableWidgetOptions
        {
            roomId = room.roomId, inviteCode = code, tableID = room.info.tableId,
        });
    }
}
