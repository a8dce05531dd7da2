namespace Quillmoor.Engine.Platform;

/// <summary>Something that the platform's store sells.</summary>
/// <param name="Id">Its name in the store.</param>
/// <param name="Price">What it costs.</param>
/// <param name="PriceText">The same as the store writes it, with its currency.</param>
/// <param name="Currency">The code of that currency, such as "EUR"; empty where the store doesn't tell.</param>
public sealed record StoreProduct(string Id, decimal Price, string PriceText, string Currency);

/// <summary>The platform's store: it takes the player's money and hands out receipts.</summary>
public interface IStoreService
{
    /// <summary>
    /// Ends with true when the products can be bought. From then on the listener gets all purchases that the store still holds.
    /// </summary>
    Task<bool> Connect(IReadOnlyCollection<string> productIds, IStoreListener listener);

    /// <summary>Null when it isn't sold here.</summary>
    StoreProduct? Find(string productId);

    /// <summary>Asks the player for his money. The listener hears how it ended.</summary>
    void Buy(string productId);
}

/// <summary>Hears of purchases, whoever has begun them and whenever that was.</summary>
public interface IStoreListener
{
    /// <param name="productId">What was bought.</param>
    /// <param name="receipt">Proves it to the game's server; "TransactionID" names the purchase.</param>
    /// <returns>True ends the purchase for the store. Otherwise it delivers it again at the next start.</returns>
    bool OnPurchased(string productId, JsonObject receipt);

    /// <summary>Nothing was paid.</summary>
    void OnPurchaseFailed(string productId, string reason);

    /// <summary>The store will know later, perhaps in days, whether the purchase is good: somebody else has to agree, or to pay.</summary>
    void OnPurchaseDeferred(string productId);
}
