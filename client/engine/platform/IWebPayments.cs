namespace Quillmoor.Engine.Platform;

/// <summary>Payments by the page or the network that the game stands in.</summary>
public interface IWebPayments
{
    /// <summary>The player's own money and what a dollar costs in it; null when nobody knows.</summary>
    (string Currency, decimal PerDollar)? Money { get; }

    /// <summary>Ends with true when the player is who he says.</summary>
    Task<bool> Authorize();

    /// <summary>Asks outside the game whether to go on, where a page has to open for it.</summary>
    Task<bool> Confirm();

    /// <summary>Asks the player for his money. Ends with the purchase, or null when there was none.</summary>
    /// <param name="productId">What he buys.</param>
    /// <param name="requestId">The server's name for it.</param>
    Task<JsonObject?> Pay(string productId, string requestId);

    /// <summary>What was paid and never used.</summary>
    Task<IReadOnlyList<JsonObject>> FindPending();

    /// <summary>What it sells, once it has told; null before that or for what it doesn't sell.</summary>
    StoreProduct? Find(string productId);

    /// <summary>The purchase has been credited, and may be made again.</summary>
    void Consume(string token);
}
