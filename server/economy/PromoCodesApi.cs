/*
 * Loads the codes once at construction and redeems them through offers/trigger_promo_code. The
 * table promo_codes remembers who has used which code, and its rows go when a player is erased.
 */
using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Codes that bring a player something once. They lie in a file of their own: the catalogue goes to every game.</summary>
sealed class PromoCodesApi
{
    readonly GameServer _server;
    readonly Dictionary<string, Code> _codes;

    public PromoCodesApi(GameServer server, string contentFolder)
    {
        _server = server;
        var file = Path.Combine(contentFolder, "promo-codes.json");
        var codes = Json.Object(File.ReadAllText(file)) ?? throw new InvalidDataException($"{file} is no valid JSON object.");
        // Case doesn't matter, so two codes in the file that differ just in case make construction
        // throw.
        _codes = codes.ToDictionary(entry => entry.Key, entry => _Read(entry.Value!), StringComparer.OrdinalIgnoreCase);
        server.Api.Add("offers/trigger_promo_code", _Redeem);
        server.On<PlayerErased>(erased => server.Database.Execute("DELETE FROM promo_codes WHERE player = ?1", erased.User));
    }

    Reply _Redeem(Call call)
    {
        var name = call.Text("pcd").Trim();
        if (!_codes.TryGetValue(name, out var code)) return Reply.Error("nf");
        // The end itself is already too late.
        if (_server.Now >= code.End) return Reply.Error("expired").With("errte", code.End);
        // Check and mark in one statement: no row is added if the player has used the code. Upper
        // case makes "gift" and "Gift" the same entry.
        var added = _server.Database.Execute(
            "INSERT INTO promo_codes (code, player) VALUES (?1, ?2) ON CONFLICT DO NOTHING", name.ToUpperInvariant(), call.User);
        if (added == 0) return Reply.Error("claimed");
        _server.Players.Give(call.User, code.Gain);
        return Reply.Ok().With("_prmcd", new JsonObject { ["dbup"] = Amounts.ToJson(code.Gain) });
    }

    static Code _Read(JsonNode code) => new(
        code["gain"]!.AsObject().ToDictionary(entry => entry.Key, entry => (long)entry.Value!),
        code["until"] is { } day ? _TimeOf(day.ToString()) : long.MaxValue);

    /// <summary>
    /// A day without an offset begins at midnight UTC, so "1970-01-02" gives 86400 and that day is
    /// no longer included.
    /// </summary>
    static long _TimeOf(string day) =>
        DateTimeOffset.Parse(day, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal).ToUnixTimeSeconds();

    sealed record Code(Dictionary<string, long> Gain, long End);
}
