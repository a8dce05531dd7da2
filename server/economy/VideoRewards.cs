using System.Text;

namespace Quillmoor.Server;

/// <summary>
/// Chips for videos: each one of a round brings more than the one before it, and some time after the first the round begins
/// anew. Who has bought himself free of videos gets the same without a wait.
/// </summary>
sealed class VideoRewards
{
    const string RoundKey = "_vdorw";
    const double LongestVideo = 900, MostClockError = 5;

    readonly GameServer _server;
    readonly CatalogueItem _offer;

    public VideoRewards(GameServer server)
    {
        _server = server;
        _offer = server.Catalogue.Get("OFFERS", "VIDEO_REWARD");
    }

    public Reply Claim(Call call)
    {
        Players players = _server.Players;
        if (ReadProof(call) is not { } proof)
        {
            return Reply.Error("inv").With("errin", "dbue");
        }

        string id = _offer.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        (long start, long seen) = Round(call.User);
        bool isFree = players.Number(call.User, Part.Info, "tsna") > _server.Now;
        bool isEarly = !isFree && _server.Now < players.Number(call.User, Part.Offers, id) + _offer.Number("C", "rgi");
        if (isEarly || seen >= _server.Catalogue.Number("VRMC"))
        {
            return Reply.Error("inv").With("errin", "claimed");
        }

        players.Set(call.User, Part.Offers, id, (long)_server.Now);
        Keep(call.User, seen == 0 ? (long)_server.Now : start, seen + 1, proof);
        return Reply.Ok().With("_ofcl", _server.Rewards.Give(call.User, _offer.Amounts("OC", "dbup")
            .ToDictionary(entry => entry.Key, entry => entry.Value + (entry.Key == "c" ? seen * _offer.Number("C", "riv") : 0))));
    }

    /// <summary>Lets the player begin a new round at once.</summary>
    public void Restart(string user) => Keep(user, 0, 0, LastProof(user));

    void Keep(string user, long start, long seen, long proof) =>
        _server.Players.Set(user, Part.Info, RoundKey, new JsonObject { ["ts"] = start, ["c"] = seen, ["t"] = proof });

    long LastProof(string user) => (long?)_server.Players.Get(user, Part.Info, RoundKey)?["t"] ?? 0;

    /// <summary>When his round began, and how many videos he has seen in it.</summary>
    (long Start, long Seen) Round(string user)
    {
        JsonNode? round = _server.Players.Get(user, Part.Info, RoundKey);
        (long start, long seen) = ((long?)round?["ts"] ?? 0, (long?)round?["c"] ?? 0);
        return _server.Now - start >= _server.Catalogue.Number("VRRINT") ? (0, 0) : (start, seen);
    }

    /// <summary>What the game says of a video counts once, for the player who has seen it, and soon. There is no network of advertisers to ask here.</summary>
    /// <returns>When the video was asked for, in thousandths of a second.</returns>
    long? ReadProof(Call call)
    {
        byte[] buffer = new byte[call.Text("ad_token").Length];
        if (!Convert.TryFromBase64String(call.Text("ad_token"), buffer, out int length)
            || Json.Object(Encoding.UTF8.GetString(buffer, 0, length)) is not { } proof
            || proof["uid"]?.ToString() != call.User || proof["ofid"]?.ToString() != _offer.Id.ToString(System.Globalization.CultureInfo.InvariantCulture)
            || proof["t"] is not JsonValue time || !time.TryGetValue(out double asked)
            || asked > _server.Now + MostClockError || asked < _server.Now - LongestVideo)
        {
            return null;
        }

        long moment = (long)(asked * 1000);
        return moment > LastProof(call.User) ? moment : null;
    }
}
