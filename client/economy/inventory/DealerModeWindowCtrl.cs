/*
 * Lets the player try dealers, outfits and tables on a live preview. _SetOptions starts from what
 * he has selected; after that a press on a tile arrives in _View and a change of the user in
 * _OnUserChanged, and both go through _Render, which rebuilds the lists, the purchase panel, the
 * names and the room from _outfit, _design and _asked. A new look loads in its own time: _ShowRoom
 * sets it, _NoticeLoading shows the loader if it is slow, and the OnDressed handler from OnCreated
 * hides it again.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Dealer;
using Quillmoor.Table;
using Quillmoor.Table.Talk;

namespace Quillmoor.Economy.Inventory;

public sealed record DealerModeWindowOptions : ClosableWindowOptions;

/// <summary>
/// The dealer and the table close up. The player tries who deals at his table, in what outfit and on which cloth, and keeps or
/// buys what he likes. The hand goes on meanwhile.
/// </summary>
public sealed class DealerModeWindowCtrl : ClosableWindowCtrl<DealerModeWindowOptions>
{
    /// <summary>How near the camera comes at most.</summary>
    const double Nearest = 1.95;
    /// <summary>
    /// A look that is ready sooner doesn't bring up the loader, which would only flicker.
    /// </summary>
    const double SecondsToNoticeLoading = 0.3;

    static readonly string[] _greetings = ["hi", "hey", "hi_there"];

    static double _lastGreeting;

    /// <summary>How reports call the three lists.</summary>
    static readonly string[] _reported = ["window/change_dealer", "window/change_costume", "window/change_table"];

    [Part] readonly Panel _camera = null!;
    [Part] readonly Panel _side = null!;
    [Part(In = "Room")] readonly Panel _dealerPlace = null!;
    [Part] readonly Button _backButton = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly TextBlock _dealerName = null!;
    [Part] readonly TextBlock _dealerCostumeName = null!;
    [Part] readonly Control _previewMark = null!;
    [Part] readonly Control _assetBundleLoader = null!;
    [Part] readonly NumberTweenCtrl _normalChips = null!;
    [Part] readonly NumberTweenCtrl _vIPChips = null!;
    [Part] readonly TextBlock _privateMessageText = null!;
    [Part] readonly DataListCtrl _dealerList = null!;
    [Part] readonly DataListCtrl _costumeList = null!;
    [Part] readonly DataListCtrl _tableList = null!;
    [Part] readonly PurchaseInventoryItemCtrl _choice = null!;

    DealerCtrl _dealer = null!;
    /// <summary>
    /// _outfit and _design are what is tried on now, _asked whichever was pressed last; the
    /// purchase panel, the preview mark and the names go by _asked. Trying changes these fields and
    /// not the player's selection, so closing the window drops the trial.
    /// </summary>
    int _outfit, _design, _asked;

    public static DealerModeWindowCtrl? instance => Shown<DealerModeWindowCtrl>();

    internal override bool TakesMiddle => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        _dealer = Util.CreateInstance(R.data.dealer.Dealer, _dealerPlace);
        _dealer.BeHimself();
        _dealer.OnDressed += () =>
        {
            _assetBundleLoader.IsVisible = false;
            // The look on show still differs from the one that was set, so loading it has failed.
            // A window that is closing keeps quiet about it.
            var isMissing = _dealer.Shown != _dealer.Look;
            if (isMissing && !IsWindowCloseCalled()) UIController.Flier(Term("alert/unknown_error_alert")); // a press tries it again
        };
        _backButton.Click += (_, _) => Close();
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("INVENTORY_INFO_1");
        // what is drawn for the camera is sharp when it is near
        void Sharpen() => _camera.SetValue(DesignSurface.ScaleProperty, DesignSurface.GetScale(this) * Nearest);
        PropertyChanged += (_, change) =>
        {
            if (change.Property == DesignSurface.ScaleProperty) Sharpen();
        };
        // The handler above hears only later changes, so the first scale is set here; a surface
        // scale of 2 gives the camera 2 * 1.95 = 3.9.
        Sharpen();
        AboveMoves.Keep(this, _side);
        _Report("show");
    }

    protected override void _SetOptions(DealerModeWindowOptions options)
    {
        var table = PokerRoomCtrl.instance;
        table?.WhenDestroyed(Close);
        _privateMessageText.IsVisible = table?.IsPrivate == true;
        (_outfit, _design) = (InventoryController.instance.GetSelected("dc"), InventoryController.instance.GetSelected("pt"));
        _asked = _outfit;
        _normalChips.SetValue(User.instance.stats.cash, force: true);
        _vIPChips.SetValue(User.instance.stats.specialCash, force: true);
        Follow(User.instance.Changed, _OnUserChanged);
        _Render();
    }

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        // Closing can be asked for while the animation still runs; then the chat panels stay as
        // they are and nobody greets.
        if (IsWindowCloseCalled()) return;
        ChatOptionsPanelCtrl.instance?.OClickCloseButton();
        ChatSuggestionPanelCtrl.instance?.Close();
        _Greet();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _Report("hide");
    }

    static void _Report(string action) => Array.ForEach(_reported, list => Analytics.TrackUIEvent(list, action));

    void _OnUserChanged()
    {
        _normalChips.AnimateValue(User.instance.stats.cash);
        _vIPChips.AnimateValue(User.instance.stats.specialCash);
        _Render();
    }

    void _View(int item)
    {
        if (Items.instance.GetItem(item) is not { } thing) return;
        // Marked before _Render, so the badges drawn there no longer count it.
        if (thing.Settings.Long("new", 0) == 1) InventoryController.instance.ViewInventory($"{item}");
        var isTable = Items.KindOf(thing) == "pt";
        if (isTable) _design = item;
        else _outfit = item;
        _asked = item;
        Run(() => PlayClip(isTable ? "Table" : "Dealer"));
        _Render();
        // _ShowRoom skips a look that is already set, so pressing an outfit again after a failed
        // load changes nothing there; the new attempt has to start here.
        if (_dealer.TryAgain()) Run(_NoticeLoading);
    }

    void _Render()
    {
        var inventory = InventoryController.instance;
        var (dealer, ownDealer) = (inventory.GetSelecteDealerVarient(_outfit), inventory.GetSelecteDealerVarient(-1));
        // A dealer's tile stands for his usual outfit, but its marks are for the whole dealer. If
        // he has outfits 5 and 6 open and 6 is at the table, the tile carries 5, for which
        // IsSelected is false; so selected is set anew by comparing dealers, and the badge counts
        // all his new outfits.
        var dealers = inventory.GetDealers().Select(each => _Tile(inventory.GetUsualOutfit(each), each.itemId == dealer) with
        {
            selected = each.itemId == ownDealer, notificationCount = inventory.GetNewInventoryCount(each),
        });
        var outfits = _Obtainable("dc", _outfit).Where(item => inventory.GetSelecteDealerVarient(item) == dealer);
        var tables = _Obtainable("pt", _design);
        _ShowList(_dealerList, R.data.inventory.DealerVariantInventoryItem, dealers);
        _ShowList(_costumeList, R.data.inventory.DealerCostumeInventoryItem, outfits.Select(item => _Tile(item, item == _outfit)));
        _ShowList(_tableList, R.data.inventory.PokerTableInventoryItem, tables.Select(item => _Tile(item, item == _design)));

        _choice.SetOptions(new InventoryItemBaseOptions { inventoryItemId = _asked, userId = User.instance.userId });
        _previewMark.IsVisible = !inventory.IsSelected(_asked);
        _ShowNames(Items.instance.GetItem(_asked), Items.instance.GetItem(dealer));
        _ShowRoom();
    }

    /// <summary>What has been chosen stays in the list, also when nobody can get it any more.</summary>
    static IEnumerable<int> _Obtainable(string kind, int seen)
    {
        var obtainable = InventoryController.instance.GetObtainable(kind);
        // Filtering the whole catalogue, instead of adding the seen one at the end, keeps its
        // order and can't list the seen one twice.
        return InventoryController.instance.GetAll(kind)
            .Select(item => item.itemId)
            .Where(item => item == seen || obtainable.Contains(item));
    }

    static void _ShowList(DataListCtrl list, IViewTemplate<RoomInventoryItemCtrl> tile, IEnumerable<RoomInventoryItemOptions> things) =>
        list.RenderItems(new DataListOptions { componentTemplate = tile, itemsList = [.. things] });

    RoomInventoryItemOptions _Tile(int item, bool isSeen) => new()
    {
        inventoryItemId = item, userId = User.instance.userId, view = _View,
        isSelected = isSeen, selected = InventoryController.instance.IsSelected(item),
        notificationCount = InventoryController.instance.IsNew(item) ? 1 : 0,
    };

    void _ShowNames(Items.ItemConf? asked, Items.ItemConf? dealer)
    {
        if (asked is null) return;
        var isTable = Items.KindOf(asked) == "pt";
        // A table puts its name in the dealer's line and hides the second one; an outfit without a
        // known dealer shows its own name in both.
        _dealerName.Text = LocalizationHandler.GetLocaleDynaConf(isTable ? asked : dealer ?? asked, "n");
        _dealerCostumeName.Text = isTable ? "" : LocalizationHandler.GetLocaleDynaConf(asked, "n");
        _dealerCostumeName.IsVisible = !isTable;
    }

    void _ShowRoom()
    {
        if (TableLook.ClothOf(Items.instance.GetItem(_design), PokerRoomCtrl.instance) is { } cloth) FeltArt.SetFelt(this, cloth);
        // _Render also runs when the user changes, for instance in his chips; without this
        // comparison each run would set the look again and start another wait.
        if (TableLook.DealerIn(Items.instance.GetItem(_outfit)) is not { } look || look == _dealer.Look) return;
        _dealer.Look = look;
        Run(_NoticeLoading);
    }

    async Task _NoticeLoading()
    {
        await Wait(SecondsToNoticeLoading);
        // Read only after the wait, so a look that has arrived meanwhile leaves the loader hidden.
        _assetBundleLoader.IsVisible = _dealer.IsLoading;
    }

    /// <summary>Who comes back at once isn't greeted again.</summary>
    void _Greet()
    {
        if (User.Now - _lastGreeting < 2) return;
        _lastGreeting = User.Now;
        var line = _greetings[Random.Shared.Next(_greetings.Length)];
        _dealer.Talk(line, line);
        _dealer.Smile();
    }
}
