/*
 * Takes a purchase through a store that answers later, by calls to its listener. The buyer's
 * callback waits in _running under the product's store name until OnPurchased, OnPurchaseFailed or
 * OnPurchaseDeferred takes it out. A delivered receipt goes to the disk and then through _Verify,
 * which _SendReceipts also uses for what is left there. Init has to connect the store before
 * PurchaseItem can buy anything.
 */
using System.Globalization;
using Quillmoor.Economy.Market;

namespace Quillmoor.Economy.Payments;

/// <summary>
/// Buys in a store that hands out receipts. Each one is written down before anything else happens, and is sent to the
/// server until it has accepted it.
/// </summary>
public sealed class PurchaseHandlerMobileStore(IStoreService store) : IPurchaseHandler, IStoreListener
{
    const string IdField = "TransactionID", AlreadyRunning = "ExistingPurchasePending";
    const double SecondsBetweenReceipts = 2;

    /// <summary>Who waits for what was bought, by its name in the store.</summary>
    readonly Dictionary<string, (Items.ItemConf Item, Action<bool> Callback)> _running = [];

    /// <summary>Receipts on their way to the server.</summary>
    readonly List<JsonObject> _sent = [];

    /// <summary>They are checked one at a time, so that each shows what it has brought and nothing else.</summary>
    readonly SemaphoreSlim _turn = new(1);

    /// <summary>
    /// The user id is read when the handler is built, so the player must be known by then.
    /// </summary>
    readonly UndeliveredReceipts _receipts = new(User.instance.userId, IdField);

    /// <summary>One of the stores wants the game's own name before that of each product.</summary>
    readonly string _productIdPrefix = __Config.platform == "ios" ? $"{__Config.packageName}." : "";

    Action<string?>? _statusCallback;
    string _lastPurchaseError = "";
    bool _isConnected;

    /// <summary>
    /// The two steps run apart from each other: receipts left on the disk go to the server even
    /// when the store can't be reached. A store may call OnPurchased from within Connect, so that
    /// method must not count on _isConnected.
    /// </summary>
    public void Init()
    {
        MainSteps.Run(async life =>
        {
            string[] products = [.. Items.instance.inAppItemsIndex.Keys.Select(name => _productIdPrefix + name)];
            _isConnected = await store.Connect(products, this).WaitAsync(life);
        });
        MainSteps.Run(_SendReceipts);
    }

    public void PurchaseItem(Items.ItemConf itemConf, Action<bool> callback)
    {
        _lastPurchaseError = "";
        var productId = _IdOf(itemConf);
        if (!_isConnected)
        {
            _Refuse("purchase_module_not_initialized", callback);
            return;
        }
        Analytics.TrackPurchaseSteps("isInitialized");
        if (store.Find(productId) is null)
        {
            _Refuse("purchase_item_not_found", callback);
            return;
        }
        // Entered before Buy, because a store may answer from within that call. A second purchase
        // of the same product is refused, while the first keeps its place and its callback.
        if (!_running.TryAdd(productId, (itemConf, callback)))
        {
            _Refuse(AlreadyRunning, callback);
            return;
        }
        Analytics.TrackPurchaseSteps("availableToPurchase");
        _SetStatus("market/purchase_starting");
        store.Buy(productId);
    }

    public void SetUpdateStatusCallback(Action<string?>? callback) => _statusCallback = callback;

    public string GetLocalizedPrice(Items.ItemConf itemConf) =>
        _Find(itemConf) is { } product ? PriceText.Shorten(product.PriceText) : _Dollars(itemConf, 1);

    public string GetLocalizedPrice(Items.ItemConf itemConf, long multiplier) => _Find(itemConf) is { } product
        ? (product.Price * multiplier).ToString(CultureInfo.InvariantCulture)
        : _Dollars(itemConf, multiplier);

    public string GetLastPurchaseError() => _lastPurchaseError;

    /// <summary>
    /// True only once the receipt is on the disk. After false the store has to offer it again, and
    /// a buyer who waits stays in _running until then.
    /// </summary>
    public bool OnPurchased(string productId, JsonObject receipt)
    {
        if (!Items.instance.IsInitialized()) return false;
        // An empty prefix passes this test and the cut takes nothing off; a name without the
        // prefix is looked up as it stands.
        var isPrefixed = productId.StartsWith(_productIdPrefix, StringComparison.Ordinal);
        var item = PurchaseHandler.getPurchaseItemFromProductId(isPrefixed ? productId[_productIdPrefix.Length..] : productId);
        receipt["itemId"] = item?.itemId; // the server judges a product that the catalogue has no more
        if (!_receipts.TryAdd(receipt)) return false;
        if (item is not null) _TrackDelivery(item, productId);
        // without one who waits it was begun before the last start, or is confirmed days later
        var callback = _running.Remove(productId, out var purchase) ? purchase.Callback : null;
        MainSteps.Run(async life =>
        {
            var isAccepted = await PurchaseHandler.MayVerify(receipt)
                && await _Verify(receipt, item, isAwaited: callback is not null, life);
            callback?.Invoke(isAccepted);
        });
        return true;
    }

    public void OnPurchaseFailed(string productId, string reason)
    {
        if (!_running.Remove(productId, out var purchase)) return;
        Analytics.TrackInAppPurchaseError(purchase.Item, reason);
        _Refuse(reason, purchase.Callback);
    }

    public void OnPurchaseDeferred(string productId)
    {
        // The entry goes now, so a receipt that comes later finds nobody waiting and is checked
        // without a callback.
        if (!_running.Remove(productId, out var purchase)) return;
        UIController.Flier(Term("market/purchase_later"));
        purchase.Callback(false);
    }

    /// <summary>
    /// Tries the receipts that are left one after the other. A refused one ends it, and is the last to be tried at the next start.
    /// </summary>
    async Task _SendReceipts(CancellationToken life)
    {
        // Those in _sent are passed over, for OnPurchased may have one under way. An accepted one
        // leaves the disk, which brings the loop to its end.
        while (_receipts.FindNext(_sent) is { } receipt)
        {
            Analytics.TrackPurchaseSteps("retryUndelivered");
            // OnPurchased wrote this id before it stored the receipt. It is null when the
            // catalogue lacked the product, and the receipt is sent all the same.
            var item = receipt.Long("itemId") is { } id ? Items.instance.GetItem((int)id) : null;
            // A refused receipt is on the disk and no longer in _sent, so going on would find it
            // again and again.
            if (!await _Verify(receipt, item, isAwaited: false, life)) return;
            await GameClock.Main.Real.Wait(SecondsBetweenReceipts, life);
        }
    }

    async Task<bool> _Verify(JsonObject receipt, Items.ItemConf? item, bool isAwaited, CancellationToken life)
    {
        // Noted before the wait for the turn, or _SendReceipts could pick up the same receipt
        // while it queues.
        _sent.Add(receipt);
        await _turn.WaitAsync(life);
        Analytics.TrackPurchaseSteps("verifyPurchaseReceipt");
        _SetStatus("market/purchase_checking");
        // Read only when the turn has come. With 100 chips and two receipts that bring 50 and 30,
        // the second starts from 150 and shows 30; read before the first was credited, it would
        // show 80.
        var (before, answer) = (PurchaseHandler.Balances, new TaskCompletionSource<IOResponse>());
        var path = __Config.platform == "ios" ? "purchase/buy_ios" : "purchase/buy";
        var parameters = new Dictionary<string, string?> { ["receipt"] = receipt.ToJsonString(), ["isRetryUndelivered"] = "False" };
        IO.Api(path, parameters, answer.SetResult, new IORequestOptions
        {
            signMode = IORequestOptions.SignMode.Signed, waitTillSuccess = true,
        });
        // When life is cancelled here the receipt is still on the disk, as only _Finish removes
        // it.
        var reply = await answer.Task.WaitAsync(life);
        _sent.Remove(receipt);
        _turn.Release();
        if (reply.IsDone) _Finish(receipt, item, reply.json, before);
        else _KeepRefused(receipt, item, isAwaited);
        return reply.IsDone;
    }

    void _Finish(JsonObject receipt, Items.ItemConf? item, JsonObject? reply, long[] before)
    {
        _SetStatus("market/purchase_done");
        _receipts.Remove(receipt);
        PurchaseHandler.instance?.OnPurchaseSuccess(item, reply, before);
    }

    void _KeepRefused(JsonObject receipt, Items.ItemConf? item, bool isAwaited)
    {
        _lastPurchaseError = "receipt_verification_failed";
        _receipts.PutBack(receipt);
        // A retry is refused without a word; only a buyer who waits is told.
        if (isAwaited && __Config.devEmail == "") UIController.Flier(Term("market/purchase_later"));
        else if (isAwaited) UIController.Alert(Term("common/sorry"), Term("market/purchase_not_checked", ("email", __Config.devEmail)));
        Analytics.TrackInAppPurchaseError(item, _lastPurchaseError, "in_app_purchase_verification_fail");
    }

    void _Refuse(string error, Action<bool> callback)
    {
        // Set before the callback runs, so that it can ask GetLastPurchaseError for the reason.
        _lastPurchaseError = error;
        UIController.Flier(Term(error switch
        {
            "UserCancelled" => "market/purchase_cancelled",
            AlreadyRunning => "market/purchase_later",
            _ => "market/purchase_failed",
        }));
        callback(false);
    }

    void _SetStatus(string term) => _statusCallback?.Invoke(Term(term));

    string _IdOf(Items.ItemConf item) => _productIdPrefix + item.As(TokenPack.Read).StoreId;

    StoreProduct? _Find(Items.ItemConf item) => _isConnected ? store.Find(_IdOf(item)) : null;

    /// <summary>
    /// Counts a delivery once it is on the disk, before the server has judged it; retries don't
    /// come here.
    /// </summary>
    void _TrackDelivery(Items.ItemConf item, string productId) => Analytics.TrackCustom("in_app_purchase_pack_GA",
        new()
        {
            ["channel"] = __Config.platform, ["item_id"] = productId,
            ["currency"] = "USD", ["currency_code"] = store.Find(productId)?.Currency,
        },
        new() { ["value"] = (double)Math.Round(item.As(TokenPack.Read).Dollars, 2), ["quantity"] = 1 },
        includePlatform: true, includeInstallSource: true, includeMonetisation: true, includeUserdata: true);

    static string _Dollars(Items.ItemConf item, long multiplier) =>
        $"${item.As(TokenPack.Read).Dollars * multiplier:N2}";
}
