using Quillmoor.Economy.Market;

namespace Quillmoor.Economy.Payments;

/// <summary>
/// A store to try the game with: it asks like a real one, takes no money, and does what its setting says.
/// What it has not handed over is still there after a restart, as with a real one.
/// </summary>
public sealed class TrialStore(TrialStore.Mood mood) : IStoreService
{
    const string LaterKey = "later", PaidKey = "paid", TimeKey = "at", SaleKey = "sale";
    const long SecondsInDay = 86_400, SecondsBetweenLooks = 60;

    IStoreListener _listener = null!;

    /// <summary>What one player has paid is his, whoever signs in next.</summary>
    static string _StoredKey => "trial_store_" + User.instance.userId;

    public enum Mood
    {
        /// <summary>Asks, and delivers a receipt.</summary>
        Sells,

        /// <summary>Asks, and refuses.</summary>
        Refuses,

        /// <summary>Takes the money and falls silent; the receipt comes at the next start.</summary>
        Breaks,

        /// <summary>Answers a day later.</summary>
        Waits,
    }

    /// <summary>The store that the setting "store" asks for, or null.</summary>
    public static TrialStore? FromSettings() =>
        Enum.TryParse(DeploymentSettings.Get("store"), ignoreCase: true, out Mood mood) && Enum.IsDefined(mood) ? new(mood) : null;

    public Task<bool> Connect(IReadOnlyCollection<string> productIds, IStoreListener listener)
    {
        _listener = listener;
        _HandOver();
        return Task.FromResult(true);
    }

    public StoreProduct? Find(string productId)
    {
        if (Items.instance.GetInAppPurchaseItem(productId)?.As(TokenPack.Read) is not { Dollars: > 0 } pack) return null;
        return new(productId, pack.Dollars, $"${pack.Dollars:N2}", "USD");
    }

    public void Buy(string productId)
    {
        if (_Load().Any(held => held.Value is JsonObject purchase && purchase.Text(PaidKey, "") == productId))
        {
            _listener.OnPurchaseFailed(productId, "ExistingPurchasePending"); // nobody pays twice while he waits
            return;
        }
        var question = Term("market/trial_question", ("price", Find(productId)!.PriceText));
        MainSteps.Run(async _ =>
        {
            if (await UIController.Confirm(Term("market/trial_store"), question, Term("market/buy"))) _Sell(productId);
            else _listener.OnPurchaseFailed(productId, "UserCancelled");
        });
    }

    void _Sell(string productId)
    {
        if (mood == Mood.Refuses)
        {
            _listener.OnPurchaseFailed(productId, "PaymentDeclined");
            return;
        }
        var held = _Load();
        var now = (long)User.Now;
        held[Guid.NewGuid().ToString("N")] = new JsonObject
        {
            [PaidKey] = productId, [LaterKey] = mood == Mood.Waits ? now + SecondsInDay : 0,
            [TimeKey] = now, [SaleKey] = Offers.GetActiveSale() is { } sale ? $"item:{sale.itemId}" : "",
        };
        LocalStore.instance.TryKeep(_StoredKey, held);
        if (mood != Mood.Breaks) _HandOver();
        if (mood != Mood.Sells) _listener.OnPurchaseDeferred(productId);
    }

    /// <summary>Delivers what is paid and due, until the game has taken it, and looks again for what comes later.</summary>
    void _HandOver()
    {
        var held = _Load();
        foreach (var (id, purchase) in held.ToArray())
        {
            if (purchase is not JsonObject { } entry || entry.Long(LaterKey) > (long)User.Now) continue;
            var productId = entry.Text(PaidKey, "");
            if (_listener.OnPurchased(productId, _Write(id, entry))) held.Remove(id);
        }
        LocalStore.instance.TryKeep(_StoredKey, held);
        if (held.Any(purchase => purchase.Value.Long(LaterKey) > (long)User.Now))
            Util.LazyExec(_StoredKey, SecondsBetweenLooks, _HandOver);
    }

    /// <summary>A receipt that tells what held when it was paid. The local server knows its hand.</summary>
    static JsonObject _Write(string id, JsonObject purchase)
    {
        var (productId, time, sale) = (purchase.Text(PaidKey, ""), purchase.Long(TimeKey, 0), purchase.Text(SaleKey, ""));
        return new()
        {
            ["Store"] = "trial", ["TransactionID"] = id, ["ProductId"] = productId, ["PurchaseDate"] = time, ["Sale"] = sale,
            ["Signature"] = SecureHash.sha256(DeploymentSettings.Get("signingKey"), $"trial:{id}:{productId}:{time}:{sale}"),
        };
    }

    static JsonObject _Load() => LocalStore.instance.GetValue(_StoredKey, acceptsRest: true) ?? [];
}
