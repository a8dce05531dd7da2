using System.Globalization;
using Quillmoor.Economy.Market;

namespace Quillmoor.Economy.Payments;

/// <summary>
/// Buys by the page or the network that the game stands in: the server names the purchase, they take the money, and the
/// server checks what they say.
/// </summary>
/// <param name="payments">Who takes the money.</param>
/// <param name="idField">The field of a purchase that names it.</param>
/// <param name="productField">The one that names what was bought.</param>
/// <param name="tokenField">The one that frees it for the next time.</param>
public abstract class PurchaseHandlerWeb(IWebPayments payments, string idField, string productField, string tokenField) : IPurchaseHandler
{
    const double SecondsBetweenReceipts = 2;

    readonly UndeliveredReceipts _receipts = new(User.instance.userId, idField);

    /// <summary>What the server has judged in this run: nothing is sent to it twice.</summary>
    readonly List<JsonObject> _judged = [];

    Action<string?>? _statusCallback;
    string _lastPurchaseError = "";

    /// <summary>Brings what is left of earlier runs to the server, and then what was paid without the game knowing.</summary>
    public void Init() => MainSteps.Run(async life =>
    {
        await _SendReceipts(life);
        foreach (var purchase in await payments.FindPending().WaitAsync(life)) _receipts.TryAdd(purchase);
        await _SendReceipts(life);
    });

    public void PurchaseItem(Items.ItemConf itemConf, Action<bool> callback) =>
        MainSteps.Run(async life => callback(await _Buy(itemConf, life)));

    public void SetUpdateStatusCallback(Action<string?>? callback) => _statusCallback = callback;

    public string GetLocalizedPrice(Items.ItemConf itemConf) =>
        payments.Find(itemConf.As(TokenPack.Read).StoreId)?.PriceText ?? GetLocalizedPrice(itemConf, 1);

    public string GetLocalizedPrice(Items.ItemConf itemConf, long multiplier)
    {
        var pack = itemConf.As(TokenPack.Read);
        if (payments.Find(pack.StoreId) is { } product) return (product.Price * multiplier).ToString("F2", CultureInfo.InvariantCulture);
        var dollars = pack.Dollars * multiplier;
        return payments.Money is var (currency, perDollar) ? $"{currency} {dollars * perDollar:N0}" : $"${dollars:N2}";
    }

    public string GetLastPurchaseError() => _lastPurchaseError;

    async Task<bool> _Buy(Items.ItemConf item, CancellationToken life)
    {
        _lastPurchaseError = "";
        _SetStatus("market/purchase_starting");
        if (!await payments.Authorize().WaitAsync(life)) return _Refuse(item, null);
        Analytics.TrackPurchaseSteps("authorizeSuccess");
        var reply = await IO.Call("fbcredits/get_purchase_request_id", new() { ["item_id"] = $"{item.itemId}" });
        if (reply.json.Text("request_id") is not { Length: > 0 } request)
            return _Refuse(item, "get_purchase_request_id_failed");
        if (!await payments.Confirm().WaitAsync(life)) return _Refuse(item, "fb_purchase_popup_button_cancel");
        Analytics.TrackPurchaseSteps("PayWithProductId");
        var purchase = await payments.Pay(item.As(TokenPack.Read).StoreId, request).WaitAsync(life);
        if (purchase is not { Count: > 0 }) return _Refuse(item, "fb_purchase_cancelled");
        Analytics.TrackPurchaseSteps("PayWithProductIdDone");
        _receipts.TryAdd(purchase);
        if (!await PurchaseHandler.MayVerify(purchase).WaitAsync(life)) return false;
        return await _Verify(purchase, item, isRetry: false);
    }

    async Task _SendReceipts(CancellationToken life)
    {
        while (_receipts.FindNext(_judged) is { } purchase)
        {
            Analytics.TrackPurchaseSteps("retryUndelivered");
            var item = PurchaseHandler.getPurchaseItemFromProductId(purchase.Text(productField, ""));
            if (!await _Verify(purchase, item, isRetry: true)) return;
            await GameClock.Main.Real.Wait(SecondsBetweenReceipts, life);
        }
    }

    async Task<bool> _Verify(JsonObject purchase, Items.ItemConf? item, bool isRetry)
    {
        _judged.Add(purchase);
        Analytics.TrackPurchaseSteps("verifyPurchaseReceipt");
        _SetStatus("market/purchase_checking");
        var before = PurchaseHandler.Balances;
        var reply = await IO.Call("fbcredits/purchase_verify", new()
        {
            ["order_data"] = purchase.ToJsonString(), ["isRetryUndelivered"] = isRetry ? "True" : "False",
        });
        if (!reply.IsDone)
        {
            _lastPurchaseError = "fb_response_verification_failed";
            _receipts.PutBack(purchase);
            if (!isRetry) UIController.Flier(Term("market/purchase_later"));
            Analytics.TrackInAppPurchaseError(item, _lastPurchaseError, "in_app_purchase_verification_fail");
            return false;
        }
        Analytics.TrackPurchaseSteps("fbVerifyPurchase");
        _SetStatus("market/purchase_done");
        _receipts.Remove(purchase);
        if (purchase.Text(tokenField, "") is { Length: > 0 } token) payments.Consume(token);
        PurchaseHandler.instance?.OnPurchaseSuccess(item, reply.json, before);
        return true;
    }

    bool _Refuse(Items.ItemConf item, string? error)
    {
        var isCancelled = error is "fb_purchase_popup_button_cancel" or "fb_purchase_cancelled";
        UIController.Flier(Term(isCancelled ? "market/purchase_cancelled" : "market/purchase_failed"));
        if (error is not null) Analytics.TrackInAppPurchaseError(item, error);
        return false;
    }

    void _SetStatus(string term) => _statusCallback?.Invoke(Term(term));
}

/// <summary>Buys in the canvas of the social network.</summary>
public sealed class PurchaseHandlerFacebook(IWebPayments payments)
    : PurchaseHandlerWeb(payments, "payment_id", "product_id", "purchase_token");

/// <summary>Buys in the network's instant games.</summary>
public sealed class PurchaseHandlerFacebookInstant(IWebPayments payments)
    : PurchaseHandlerWeb(payments, "paymentID", "productID", "purchaseToken");
