using System.Text.Json.Serialization;

namespace Quillmoor.Server.Competitions;

/// <summary>Somebody who has signed up for a showdown or plays in it.</summary>
sealed class ShowdownMember(string user)
{
    public string User => user;

    public bool IsHouse { get; init; }

    /// <summary>Server times, -1 for what hasn't happened.</summary>
    public double SignedUp { get; set; } = -1;

    /// <inheritdoc cref="SignedUp"/>
    public double Joined { get; set; } = -1;

    /// <inheritdoc cref="SignedUp"/>
    public double Out { get; set; } = -1;

    /// <summary>His chips after the last hand.</summary>
    public long Chips { get; set; }

    /// <summary>What he has if the server ends in the middle of this hand; null between two hands.</summary>
    public long? Foreseen { get; set; }

    public long Wins { get; set; }

    public long Rejoins { get; set; }

    /// <summary>Why he is out: "ko_zc" without chips, "ulv" by his own will.</summary>
    public string State { get; set; } = "";

    public string Room { get; set; } = "";

    /// <summary>What his rank wins was laid ready for him.</summary>
    public bool IsPaid { get; set; }

    [JsonIgnore]
    public bool IsIn => Joined >= 0 && Out < 0;

    /// <summary>What others may know of him while his table shows the end of a hand; null for all.</summary>
    JsonObject? _known;

    /// <summary>His hand has ended, and nobody has seen how: until it is told he stays as he was before.</summary>
    public void KeepSecret() => _known = ToJson();

    public void TellAll() => _known = null;

    public JsonObject ToJson()
    {
        if (_known is not null) return (JsonObject)_known.DeepClone();
        var told = new JsonObject { ["c"] = Chips, ["wc"] = Wins, ["s"] = State, ["rc"] = Rejoins, ["rmid"] = Room, ["tko"] = Out };
        if (SignedUp >= 0) told["tsu"] = (long)SignedUp;
        if (Joined >= 0) told["tj"] = (long)Joined;
        return told;
    }
}
