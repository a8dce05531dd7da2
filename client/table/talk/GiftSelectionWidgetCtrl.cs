/*
 * Lets a player choose a gift and who gets it, and sends one paid order to the server. Setting the
 * options fills the people from the seats and, the first time, builds the tabs; choosing a tab
 * loads its gifts and picks the first. A press on a row goes up to the widget, which changes _ware
 * or _picked, refreshes the rows and works out the price again. _Send turns those two fields into
 * a request and answers a refusal, in one case with an offer to buy chips.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Economy.Inventory;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Talk;

/// <param name="onSent">Called once a gift is paid for.</param>
public sealed record GiftSelectionWidgetOptions(Action onSent) : BaseComponentOptions
{
    /// <summary>The only one who can get it; empty to choose among all at the table.</summary>
    public string individualGiftUser { get; init; } = "";
}

/// <summary>Gifts by kind, the people at the table, and one order for all who are picked. Its price stands on the button.</summary>
public sealed class GiftSelectionWidgetCtrl : BaseComponent<GiftSelectionWidgetOptions>
{
    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly DataListCtrl _giftsList = null!;
    [Part] readonly DataListCtrl _playersList = null!;
    [Part] readonly Button _sendButton = null!;
    [Part] readonly Amount _price = null!;
    [Part] readonly NumberTweenCtrl _purse = null!;

    /// <summary>
    /// Receivers are records and compare by UserId, so a pick holds when PopulatePlayersList builds
    /// new objects for the same people.
    /// </summary>
    readonly HashSet<GiftReceiver> _picked = [];
    string[] _lists = [];
    /// <summary>
    /// The chosen gift, or null while there is none to choose; the price is then 0 and the button
    /// off.
    /// </summary>
    TableWare? _ware;
    bool _isSending;

    /// <summary>Shows who is at the table now. Who has left isn't picked any more.</summary>
    public void PopulatePlayersList()
    {
        // The events followed since OnCreated may call this before there are options, and then
        // nothing changes.
        if (Options is not { } options || PokerRoomCtrl.instance?.room is not { } room) return;
        var isForOne = options.individualGiftUser.Length > 0;
        var people = room.data.seats.list.Values
            .Where(seat => !string.IsNullOrEmpty(seat.userId))
            .Select(seat => new GiftReceiver(seat.userId!));
        GiftReceiver[] all = isForOne ? [new(options.individualGiftUser)] : [.. people, GiftReceiver.Dealer];
        // Picks are put right before the rows are rendered and the price is counted, as both read
        // them. With A, B and the dealer picked, B's leaving cuts the price from three receivers
        // to two.
        _picked.IntersectWith(all);
        // With one possible receiver the list is hidden, so he is picked here; without that _Send
        // would stop at an empty set.
        if (isForOne) _picked.Add(all[0]);
        _playersList.IsVisible = !isForOne;
        _playersList.RenderItems(new DataListOptions
        {
            itemsList = [GiftReceiver.Everyone, .. all], componentTemplate = R.data.gifting.GiftPlayersListItem,
        });
        _UpdatePriceText();
    }

    internal bool IsPicked(TableWare ware) => _ware?.Item == ware.Item;

    internal bool IsPicked(GiftReceiver receiver)
    {
        if (receiver != GiftReceiver.Everyone) return _picked.Contains(receiver);
        // Everyone is worked out from the others and not stored. The count is checked first
        // because All is true for an empty list.
        return _picked.Count > 0 && _Receivers().All(_picked.Contains);
    }

    internal void GiftItemSelected(TableWare ware)
    {
        _ware = ware;
        // The gift that was picked before must lose its mark, so more than the pressed row is
        // refreshed.
        foreach (var row in _giftsList.GetInstances()) row.Refresh();
        _UpdatePriceText();
    }

    internal void Toggle(GiftReceiver receiver)
    {
        if (receiver == GiftReceiver.Everyone)
        {
            // Pressing Everyone with two of four receivers picked makes it four; a second press
            // makes it none.
            if (IsPicked(receiver)) _picked.Clear();
            else _picked.UnionWith(_Receivers());
        }
        else if (!_picked.Remove(receiver))
        {
            _picked.Add(receiver);
        }
        // One pick can change the mark of the Everyone row too.
        foreach (var row in _playersList.GetInstances()) row.Refresh();
        _UpdatePriceText();
    }

    protected override void OnCreated()
    {
        _tabs.SelectionChanged += (_, _) => _RenderGifts();
        _sendButton.Click += (_, _) => _Send(mayRefill: true);
        Follow(User.instance.StatsChanged, () => _purse.AnimateValue(User.instance.stats.cash));
        Follow(PokerRoomCtrl.OnUserJoin, _OnUserChanged);
        Follow(PokerRoomCtrl.OnUserLeave, _OnUserChanged);
    }

    protected override void _SetOptions(GiftSelectionWidgetOptions options)
    {
        _purse.SetValue(User.instance.stats.cash);
        // New options start with nobody picked. PopulatePlayersList must come after this, since it
        // picks the single receiver.
        _picked.Clear();
        PopulatePlayersList();
        // The tabs are built once; later options keep the open tab and the chosen gift.
        if (_lists.Length > 0) return;
        var lists = (Items.instance.GetGameConfig("GCL", "") ?? "").Split(',');
        // Names without a group in the catalogue are dropped, which is why the titles below can
        // count on _Find. The field must be filled before the tabs, since a change of selection
        // makes _RenderGifts index into it.
        _lists = [.. lists.Where(list => _Find(list) is not null)];
        if (_lists.Length == 0) Util.LogWarning("Gift tabNames is null or empty - aborting gift popup tabs");
        _tabs.ItemsSource = _lists.Select(list => LocalizationHandler.GetLocaleDynaConf(_Find(list)!, "n"));
        _tabs.SelectedIndex = 0;
    }

    static Items.ItemConf? _Find(string list) => Items.instance.GetGroupItem("TABLE_PURCHASE_LIST", list);

    /// <summary>
    /// Who came or went doesn't matter here: the list is read from the seats again.
    /// </summary>
    void _OnUserChanged(string userId) => PopulatePlayersList();

    /// <summary>
    /// Reads the people from the list as it was last rendered, not from the seats.
    /// </summary>
    IEnumerable<GiftReceiver> _Receivers() =>
        (_playersList.GetOptions()?.itemsList ?? []).OfType<GiftReceiver>().Where(receiver => receiver != GiftReceiver.Everyone);

    void _RenderGifts()
    {
        if (_tabs.SelectedIndex < 0 || _tabs.SelectedIndex >= _lists.Length) return;
        var gifts = TableWare.ListOf(_lists[_tabs.SelectedIndex]);
        // Set before the rows are rendered, as they ask IsPicked for their mark. An empty set
        // gives null.
        _ware = gifts.FirstOrDefault();
        _giftsList.RenderItems(new DataListOptions { itemsList = gifts, componentTemplate = R.data.gifting.GiftPurchaseListItem });
        _UpdatePriceText();
    }

    long _TotalPrice(int receivers) => _ware?.PriceOf(PokerRoomCtrl.instance?.tableConf?.Settings.Text("gpm"), receivers) ?? 0;

    void _UpdatePriceText()
    {
        // With nobody picked the price for one is shown, though the button is off; with three
        // picked it is the price for three.
        _price.Text = $"{_TotalPrice(Math.Max(1, _picked.Count)):N0}";
        _sendButton.IsEnabled = !_isSending && _ware is not null && _picked.Count > 0;
    }

    /// <param name="mayRefill">Whether the player may buy chips if he has too few; after that he is told.</param>
    void _Send(bool mayRefill)
    {
        if (_isSending || _ware is not { } ware || _picked.Count == 0) return;
        // Set before the request starts, so a second press while it runs ends at the check above
        // and doesn't order twice.
        _isSending = true;
        _UpdatePriceText();
        // The dealer is no user and goes as a flag of his own. A, B and the dealer give touids
        // "A,B", gd "1" and the price for three.
        string[] users = [.. _picked.Where(receiver => receiver != GiftReceiver.Dealer).Select(receiver => receiver.UserId)];
        // Taken before the wait, because picks can still change while the answer is on its way.
        var (toDealer, toAll, price) = (_picked.Contains(GiftReceiver.Dealer), IsPicked(GiftReceiver.Everyone), _TotalPrice(_picked.Count));
        Run(async () =>
        {
            IOResponse reply;
            try
            {
                reply = await this.Call("tablepurchases/buy_gift", new()
                {
                    ["iid"] = $"{ware.Item.itemId}", ["touids"] = string.Join(',', users), ["gd"] = toDealer ? "1" : "0",
                    ["totalPrice"] = $"{price}",
                });
            }
            finally
            {
                // Runs on failure as well, or the button would stay off. It also comes before the
                // refill below, whose second _Send would otherwise stop at _isSending.
                _isSending = false;
                _UpdatePriceText();
            }
            if (reply.IsDone)
            {
                _Track(ware, users, toDealer, toAll, price);
                Options?.onSent();
            }
            else if (mayRefill && reply.Error == "dbue")
                PokerRejoinWindowCtrl.ShowBuyChipOption(price, isBought =>
                {
                    // The answer about the chips may come after the widget is gone.
                    if (IsDestroyed) return;
                    // The second try reads the gift and the picks anew. With mayRefill false, the
                    // same error goes to TablePurchaseErrors and no second offer is made.
                    if (isBought) _Send(mayRefill: false);
                    else UIController.Flier(Term("flier/not_enough_cash_to_purchase"));
                });
            else if (!reply.isCancelled)
                TablePurchaseErrors.Tell(reply);
        });
    }

    /// <summary>
    /// The send_count includes the dealer: two players and the dealer make 3, though users holds
    /// two.
    /// </summary>
    void _Track(TableWare ware, string[] users, bool toDealer, bool toAll, long price) => Analytics.TrackCustom("gift_send",
        new() { ["gift_name"] = ware.Item.name },
        new()
        {
            ["gift_id"] = ware.Item.itemId,
            ["send_to_all"] = toAll ? 1 : 0, ["send_count"] = users.Length + (toDealer ? 1 : 0),
            ["single_gift_price"] = _TotalPrice(1), ["total_gift_price"] = price,
            ["is_self_selected"] = users.Contains(User.instance.userId) ? 1 : 0, ["is_dealer_selected"] = toDealer ? 1 : 0,
            ["dealer_id"] = InventoryController.instance.GetSelecteDealerVarient(-1),
        }, includeABTests: true, includeUserdata: true, tableItemConf: PokerRoomCtrl.instance?.tableConf);
}

/// <summary>Who can get a gift.</summary>
public sealed record GiftReceiver(string UserId)
{
    /// <summary>
    /// Stands for a row only: Toggle puts the receivers behind it into the set, so it isn't counted
    /// in the price.
    /// </summary>
    public static GiftReceiver Everyone { get; } = new("*");

    /// <summary>
    /// Can be picked like a player and counts in the price, but _Send takes it out of the ids.
    /// </summary>
    public static GiftReceiver Dealer { get; } = new("");
}

/// <summary>A gift and its price at this table.</summary>
public sealed class GiftPurchaseListItemCtrl : DataListItemCtrl<TableWare>
{
    const double ItemSize = 44;

    [Part] readonly ToggleButton _button = null!;
    [Part] readonly TablePurchaseItemCtrl _picture = null!;
    [Part] readonly TextBlock _price = null!;

    protected override void OnCreated() => _button.Click += (_, _) => Up<GiftSelectionWidgetCtrl>()?.GiftItemSelected(Item!);

    protected override void _SetOptions(TableWare ware)
    {
        // A picture with a single frame has nothing to play.
        _picture.UpdateTransform(ware, ItemSize, isPlaying: ware.Frames > 1, isSmall: true);
        var price = ware.PriceOf(PokerRoomCtrl.instance?.tableConf?.Settings.Text("gpm"), 1);
        _price.Text = price > 0 ? Util.FormatTableChips(price) : "";
        // The mark comes from the widget's chosen gift, not from the toggle's own state, which a
        // press flips.
        _button.IsChecked = Up<GiftSelectionWidgetCtrl>()?.IsPicked(ware) == true;
        ToolTip.SetTip(_button, ware.Name);
    }
}

/// <summary>One of those who can get it.</summary>
public sealed class GiftPlayersListItemCtrl : DataListItemCtrl<GiftReceiver>
{
    [Part] readonly ToggleButton _selectedToggle = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly Control _everyone = null!;
    [Part] readonly Control _dealer = null!;

    protected override void OnCreated() => _selectedToggle.Click += (_, _) => Up<GiftSelectionWidgetCtrl>()?.Toggle(Item!);

    /// <summary>The one who deals at the player's table.</summary>
    static string _DealerName
    {
        get
        {
            var dealerId = InventoryController.instance.GetSelecteDealerVarient(-1);
            // Where the chosen dealer isn't among the items, the general word stands alone.
            if (Items.instance.GetItem(dealerId) is not { } dealer) return Term("room/dealer");
            return $"{LocalizationHandler.GetLocaleDynaConf(dealer, "n")} ({Term("room/dealer")})";
        }
    }

    protected override void _SetOptions(GiftReceiver receiver)
    {
        // Just one of the three pictures is shown, and the avatar is asked for a player only where
        // the receiver is one.
        var (isAll, isDealer) = (receiver == GiftReceiver.Everyone, receiver == GiftReceiver.Dealer);
        (_everyone.IsVisible, _dealer.IsVisible, _thumb.IsVisible) = (isAll, isDealer, !isAll && !isDealer);
        if (_thumb.IsVisible) _thumb.ShowPlayer(receiver.UserId);
        ToolTip.SetTip(_selectedToggle, isAll ? Term("common/everyone") : isDealer ? _DealerName : Util.GetPlayerName(receiver.UserId));
        // For Everyone the widget works this out from the other receivers.
        _selectedToggle.IsChecked = Up<GiftSelectionWidgetCtrl>()?.IsPicked(receiver) == true;
    }
}
