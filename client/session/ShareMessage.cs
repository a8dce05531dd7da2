namespace Quillmoor.Session;

/// <summary>What a player sends to people outside the game: an invitation, a replay.</summary>
public sealed record ShareMessage(string Subject, string Body, string Link)
{
    /// <summary>Makes a message of a text like "subject|body", in which "\n" is a new line. Without a "|" all of it is both.</summary>
    /// <param name="text">The text, which may be empty.</param>
    /// <param name="link">Where the message leads. It is added if the text has no place for it.</param>
    /// <param name="places">What stands in the text for something else, such as "{0}".</param>
    public static ShareMessage Read(string? text, string link, params (string Place, string Value)[] places)
    {
        var parts = (text ?? "").Split('|', 2);
        var body = places.Aggregate(parts[^1], (filled, place) => filled.Replace(place.Place, place.Value)).Replace("\\n", "\n").Trim();
        return new(parts[0].Trim(), body.Contains(link) ? body : $"{body}\n{link}".Trim(), link);
    }

    /// <summary>Hands the message to another program. Where none takes it, the player gets it as a copy to paste.</summary>
    /// <param name="copied">The term that tells him so.</param>
    /// <param name="tableCode">The code of the private table that it calls to.</param>
    /// <param name="isInvitation">Whether it calls friends into the game, which desktop stores do in their own way.</param>
    /// <returns>The way it took, for the statistics.</returns>
    public string Send(string copied = "flier/invitation_copied", string? tableCode = null, bool isInvitation = true)
    {
        if (PlatformServices.ShareSheet is { } sheet)
        {
            sheet.Share(Subject, Body);
            return "native_share";
        }
        if (isInvitation && PlatformServices.StoreFriends is not null)
        {
            UIController.ShowSteamAppInviteWindow(tableCode);
            return "steam_app_invite";
        }
        if (PlatformServices.SocialNetwork is { } network)
        {
            GameClock.Main.Run(async () =>
            {
                if (await network.Share(Subject, Body, Link)) UIController.Flier(Term("flier/post_shared_on_fb"));
            });
            return "facebook_share";
        }
        Util.CopyToSystemClipboard(Body);
        UIController.Flier(Term(copied));
        return "copy";
    }
}
