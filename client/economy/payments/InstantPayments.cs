using Quillmoor.Session.SigningIn;

namespace Quillmoor.Economy.Payments;

/// <summary>
/// Payments of an instant game. Only its page can speak with the network, so each question and each answer is a message.
/// </summary>
public sealed class InstantPayments : IWebPayments
{
    const string Callback = "_callback";

    readonly Dictionary<string, TaskCompletionSource<JsonNode?>> _asked = [];
    IReadOnlyList<JsonObject> _marketListItems = [];

    /// <summary>Asks for the prices at once; until they are there, the catalogue's stand for them.</summary>
    public InstantPayments()
    {
        BrowserBridge.instance.On("FBInstant:Purchase", OnReceiveBrowserEvent_Purchase);
        _Tell("getCatalogAsync");
    }

    public (string Currency, decimal PerDollar)? Money
    {
        get
        {
            if (Login.instance.fbInstantLoginHandler.GetUserInfo()?["currency"] is not JsonObject money) return null;
            if (money.Text("user_currency", "") is not { Length: > 0 } name) return null;
            return (name, (decimal)money.Double("usd_exchange_inverse", 1));
        }
    }

    public Task<bool> Authorize()
    {
        var answer = new TaskCompletionSource<bool>();
        Login.instance.fbInstantLoginHandler.Authorize(isKnown => answer.TrySetResult(isKnown));
        return answer.Task;
    }

    public Task<bool> Confirm()
    {
        var answer = new TaskCompletionSource<bool>();
        BrowserBridge.instance.BrowserConfirmCallback("Facebook Instant Purchase", "", "Cancel", "Continue",
            button => answer.TrySetResult(button == 1));
        return answer.Task;
    }

    public async Task<JsonObject?> Pay(string productId, string requestId)
    {
        var order = new JsonObject { ["productID"] = productId, ["developerPayload"] = User.instance.userId };
        return await _Ask("purchaseAsync", order) as JsonObject;
    }

    public async Task<IReadOnlyList<JsonObject>> FindPending() =>
        await Authorize() ? [.. (await _Ask("getPurchasesAsync") as JsonArray ?? []).OfType<JsonObject>()] : [];

    public StoreProduct? Find(string productId)
    {
        if (_marketListItems.FirstOrDefault(item => item.Text("productID", "") == productId) is not { } product) return null;
        return new(productId, (decimal)product.Double("priceAmount", 0), product.Text("price", ""), "");
    }

    public void Consume(string token) => _Tell("consumePurchaseAsync", token);

    /// <summary>The page has answered: "response" holds what was asked for, if it was a "success".</summary>
    public void OnReceiveBrowserEvent_Purchase(JsonObject data)
    {
        var method = data.Text("method", "");
        if (method == "payments.getCatalogAsync" + Callback)
        {
            if (data["response"] is JsonArray items) _marketListItems = [.. items.OfType<JsonObject>()];
            return;
        }
        if (!method.EndsWith(Callback, StringComparison.Ordinal)) return;
        if (!_asked.Remove(method[..^Callback.Length], out var answer)) return;
        var isDone = data["success"] is JsonValue success && success.TryGetValue(out bool isTrue) && isTrue;
        answer.TrySetResult(isDone ? data["response"]?.DeepClone() : null);
    }

    static void _Tell(string method, JsonNode? payload = null) => FBInstant.TriggerFBInstantSDK("Purchase", $"payments.{method}", payload);

    /// <summary>A newer question of the same kind takes the place of one that nobody has answered.</summary>
    Task<JsonNode?> _Ask(string method, JsonNode? payload = null)
    {
        if (_asked.Remove($"payments.{method}", out var former)) former.TrySetResult(null);
        var answer = _asked[$"payments.{method}"] = new();
        _Tell(method, payload);
        return answer.Task;
    }
}
