/*
 * Fills the invitation window from the store's friends and sends through the same service, for the
 * game itself or for a private table when the options carry its code. OfferNowAndThen opens it
 * unasked, but limits how often.
 */
namespace Quillmoor.Social.Invites;

public sealed record SteamAppInviteWindowOptions : ClosableWindowOptions
{
    /// <summary>The code of a private table that they are invited to; none for the game itself.</summary>
    public string? privateTableInviteCode { get; init; }
}

/// <summary>Invites the player's friends at the desktop's store.</summary>
public sealed class SteamAppInviteWindowCtrl : AppInviteWindowCtrl
{
    const string LastOfferKey = "_st_fio_lst";
    /// <summary>
    /// Three days: 3 × 86,400 seconds.
    /// </summary>
    const long SecondsBetweenOffers = 259_200;

    protected override string _Provider => "Steam";

    protected override string _Description => _TableCode is { } code
        ? Term("privatetable/invite_code", ("code", code))
        : LocalizationHandler.GetLanguage("STEAM_APP_INVITE");

    string? _TableCode => (Options as SteamAppInviteWindowOptions)?.privateTableInviteCode;

    /// <summary>Opens it in the lobby every three days.</summary>
    public static void OfferNowAndThen()
    {
        if (PlatformServices.StoreFriends is null) return;
        // Without a stored time the default of 0 makes the first offer due at once.
        if (User.Now < LocalStore.instance.GetUserData(LastOfferKey, 0) + SecondsBetweenOffers) return;
        LocalStore.instance.SetUserData(LastOfferKey, (long)User.Now, true);
        UIController.ShowSteamAppInviteWindow(noQueue: false);
    }

    protected override async Task _Load()
    {
        // A missing service and a null answer both end in the failure message; an empty list does
        // not.
        if (PlatformServices.StoreFriends is { } store && await store.Load().WaitAsync(Life) is { } friends) _Add(friends);
        else _TellFailure();
    }

    protected override async Task<bool> _Send(IReadOnlyList<string> friends)
    {
        if (PlatformServices.StoreFriends is not { } store) return false;
        var message = LocalizationHandler.GetLanguage("FB_APP_INVITE_MSG");
        // For a private table the description is appended, since it is the text that contains the
        // code.
        await store.Invite(_TableCode is null ? message : $"{message} {_Description}", friends);
        return true;
    }
}
