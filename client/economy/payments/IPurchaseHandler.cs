namespace Quillmoor.Economy.Payments;

/// <summary>A way to buy packs for real money.</summary>
public interface IPurchaseHandler
{
    /// <summary>Connects to the store and brings receipts to the server that it hasn't accepted yet.</summary>
    void Init();

    /// <param name="itemConf">The pack.</param>
    /// <param name="callback">Called once; true when the server has accepted the purchase.</param>
    void PurchaseItem(Items.ItemConf itemConf, Action<bool> callback);

    /// <summary>Who shows how far a purchase is; none for nobody.</summary>
    void SetUpdateStatusCallback(Action<string?>? callback);

    /// <summary>The price as the player reads it.</summary>
    string GetLocalizedPrice(Items.ItemConf itemConf);

    /// <summary>The price of several such packs.</summary>
    string GetLocalizedPrice(Items.ItemConf itemConf, long multiplier);

    /// <summary>A code for the last failure, or an empty text.</summary>
    string GetLastPurchaseError();
}
