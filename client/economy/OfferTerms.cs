namespace Quillmoor.Economy;

/// <summary>Who asks for an offer, and when.</summary>
/// <param name="Now">The server's time, in whole seconds.</param>
/// <param name="Platform">What his build calls itself.</param>
/// <param name="Country">Where he really is.</param>
/// <param name="IsBack">He has been away so long that he is welcomed back.</param>
/// <param name="IsPhoneStoreDesktop">He plays the desktop build of the phones' store.</param>
public readonly record struct OfferTaker(long Now, string Platform, string Country, bool IsBack = false, bool IsPhoneStoreDesktop = false);

/// <summary>When an offer is open, and to whom. A number that the offer doesn't have is no condition.</summary>
public sealed record OfferTerms
{
    /// <summary>Seconds from one claim to the next.</summary>
    public long? Pause { get; init; }

    /// <summary>Seconds that it lasts once it has begun for a player.</summary>
    public long? Duration { get; init; }

    /// <summary>The last second for everybody.</summary>
    public long? End { get; init; }

    /// <summary>0 for no limit.</summary>
    public long MostClaims { get; init; }

    /// <summary>Gone for good once it was taken.</summary>
    public bool IsOneTime { get; init; }

    public IReadOnlyList<string> Platforms { get; init; } = [];
    public IReadOnlyList<string> OtherPlatforms { get; init; } = [];
    public IReadOnlyList<string> Countries { get; init; } = [];
    public bool IsHiddenOnPhoneStoreDesktop { get; init; }
    public bool IsForReturning { get; init; }

    public static OfferTerms Read(Items.ItemConf offer)
    {
        var settings = offer.Settings;
        return new()
        {
            Pause = offer.name == "VIDEO_REWARD" ? null : settings.Long("rgi"), // it has a ladder of its own
            Duration = settings.Long("td"),
            End = settings.Long("vt"),
            MostClaims = Math.Max(0, settings.Long("mxcc", 0)),
            Platforms = _List("plt"),
            OtherPlatforms = _List("nplt"),
            Countries = _List("cc"),
            IsHiddenOnPhoneStoreDesktop = settings.Text("hgpgd") == "1",
            IsForReturning = offer.name == "WELCOME_BACK_BONUS",
            IsOneTime = settings.Text("rgi") is null && settings.Text("td") is null && settings.Long("mxcc", 0) <= 0,
        };

        string[] _List(string key) => settings.Text(key) is { Length: > 0 } list ? list.Split(',') : [];
    }

    /// <param name="stored">What the server keeps of this player and offer: the last claim, the start, or the number of claims.</param>
    /// <param name="taker">Who asks.</param>
    public bool IsOpen(long? stored, OfferTaker taker) =>
        (Pause is null || taker.Now >= (stored ?? 0) + Pause)
        && (Duration is null || EndFor(stored) >= taker.Now)
        && (!IsOneTime || (stored ?? 0) == 0)
        && (End is null || End >= taker.Now)
        && (MostClaims == 0 || MostClaims > (stored ?? 0))
        && (!IsForReturning || taker.IsBack)
        && !(IsHiddenOnPhoneStoreDesktop && taker.IsPhoneStoreDesktop)
        && (Platforms.Count == 0 || Platforms.Contains(taker.Platform))
        && !OtherPlatforms.Contains(taker.Platform)
        && (Countries.Count == 0 || Countries.Contains(taker.Country));

    /// <summary>The last second for a player whose offer has begun; null when it hasn't.</summary>
    public long? EndFor(long? start) => start is null or 1 ? null : start + Duration;
}
