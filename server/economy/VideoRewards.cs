using System.Text;

namespace Quillmoor.Server;

/// <summary>
/// Chips for videos: each one of a round brings more than the one before it, and some time after the first the round begins
/// anew. Who has bought himself free of videos gets the same without a wait.
/// </summary>
sealed class VideoRewards(GameServer server)
{
    const string RoundKey = "_vdorw";
    const double LongestVideo = 900, MostClockError = 5;

    CatalogueItem Offer => server.Catalogue.Get("OFFERS", "VIDEO_REWARD");

    /// <summary>Begins a new round for who has seen a video while the clock was ahead.</summary>
    public static void EndLongWait(GameServer server, string user)
    {
        if ((long?)server.Players.Get(user, Part.Info, RoundKey)?["t"] > (server.Now + MostClockError) * 1000)
            server.Players.Set(user, Part.Info, RoundKey, new JsonObject { ["ts"] = 0L, ["c"] = 0L, ["t"] = 0L });
    }

    public Reply Claim(Call call)
    {
        var players = server.Players;
        if (_ReadProof(call) is not { } proof) return Reply.Error("inv").With("errin", "dbue");
        var id = Offer.IdText;
        var (start, seen) = _Round(call.User);
        var isFree = players.Number(call.User, Part.Info, "tsna") > server.Now;
        var isEarly = !isFree && server.Now < players.Number(call.User, Part.Offers, id) + Offer.Number("C", "rgi");
        if (isEarly || seen >= server.Catalogue.Number("VRMC")) return Reply.Error("inv").With("errin", "claimed");
        players.Set(call.User, Part.Offers, id, (long)server.Now);
        _Keep(call.User, seen == 0 ? (long)server.Now : start, seen + 1, proof);
        return Reply.Ok().With("_ofcl", server.Rewards.Give(call.User, Offer.Amounts("OC", "dbup")
            .ToDictionary(entry => entry.Key, entry => entry.Value + (entry.Key == "c" ? seen * Offer.Number("C", "riv") : 0))));
    }

    /// <summary>Lets the player begin a new round at once.</summary>
    public void Restart(string user) => _Keep(user, 0, 0, _LastProof(user));

    void _Keep(string user, long start, long seen, long proof) =>
        server.Players.Set(user, Part.Info, RoundKey, new JsonObject { ["ts"] = start, ["c"] = seen, ["t"] = proof });

    long _LastProof(string user) => (long?)server.Players.Get(user, Part.Info, RoundKey)?["t"] ?? 0;

    /// <summary>When his round began, and how many videos he has seen in it.</summary>
    (long Start, long Seen) _Round(string user)
    {
        var round = server.Players.Get(user, Part.Info, RoundKey);
        var (start, seen) = ((long?)round?["ts"] ?? 0, (long?)round?["c"] ?? 0);
        return server.Now - start >= server.Catalogue.Number("VRRINT") ? (0, 0) : (start, seen);
    }

    /// <summary>
    /// What the game says of a video counts once, for the player who has seen it, and soon. There is no network of advertisers
    /// to ask here.
    /// </summary>
    /// <returns>When the video was asked for, in thousandths of a second.</returns>
    long? _ReadProof(Call call)
    {
        var buffer = new byte[call.Text("ad_token").Length];
        if (!Convert.TryFromBase64String(call.Text("ad_token"), buffer, out var length)
            || Json.Object(Encoding.UTF8.GetString(buffer, 0, length)) is not { } proof
            || proof["uid"]?.ToString() != call.User || proof["ofid"]?.ToString() != Offer.IdText
            || proof["t"] is not JsonValue time || !time.TryGetValue(out double asked)
            || asked > server.Now + MostClockError || asked < server.Now - LongestVideo)
        {
            return null;
        }
        var moment = (long)(asked * 1000);
        return moment > _LastProof(call.User) ? moment : null;
    }
}
