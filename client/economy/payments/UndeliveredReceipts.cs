namespace Quillmoor.Economy.Payments;

/// <summary>
/// Receipts of one player that the server has not accepted yet. They lie on the disk, each under the name of its
/// purchase, and are tried from the last to the first.
/// </summary>
/// <param name="userId">Whose they are.</param>
/// <param name="idField">The field of a receipt that names the purchase.</param>
public sealed class UndeliveredReceipts(string userId, string idField)
{
    readonly string _key = "_purchase_receipts_" + userId;

    /// <summary>The one to try next, or null.</summary>
    /// <param name="sent">Those that are being tried.</param>
    public JsonObject? FindNext(IEnumerable<JsonObject> sent)
    {
        string?[] ids = [.. sent.Select(_IdOf)];
        return _Load().LastOrDefault(entry => !ids.Contains(entry.Key)).Value?.DeepClone() as JsonObject;
    }

    /// <summary>Keeps a receipt; one of the same purchase is replaced in its place.</summary>
    /// <returns>True when it is on the disk: from now on the store may forget it.</returns>
    public bool TryAdd(JsonObject receipt)
    {
        if (_IdOf(receipt) is not { } id) return false;
        var receipts = _Load();
        receipts[id] = receipt.DeepClone();
        return LocalStore.instance.TryKeep(_key, receipts);
    }

    public void Remove(JsonObject receipt)
    {
        var receipts = _Load();
        if (_IdOf(receipt) is { } id && receipts.Remove(id)) LocalStore.instance.TryKeep(_key, receipts);
    }

    /// <summary>One that was refused waits behind all others, so that it doesn't hold them back.</summary>
    public void PutBack(JsonObject receipt)
    {
        var receipts = _Load();
        if (_IdOf(receipt) is not { } id || !receipts.Remove(id, out var kept)) return;
        receipts.Insert(0, id, kept);
        LocalStore.instance.TryKeep(_key, receipts);
    }

    string? _IdOf(JsonObject receipt) => receipt.Text(idField) is { Length: > 0 } id ? id : null;

    JsonObject _Load() => LocalStore.instance.GetValue(_key, acceptsRest: true) ?? [];
}
