using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Logins;

public sealed record AddLoginWidgetOptions : WidgetItemOptions;

/// <summary>The ways in which the player can sign in to his account, and those that he could add.</summary>
public sealed class AddLoginWidgetCtrl : WidgetItemCtrl<AddLoginWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    /// <summary>Whether any other account than the guest's can be added on this computer.</summary>
    public static bool IsOffered => _Offered.Any(type => type != "uu");

    /// <summary>The types of accounts that the platform knows and that lead anywhere.</summary>
    static IEnumerable<string> _Offered => (__Config.platform switch
    {
        "android" when __Config.IS_GPG_DESKTOP => ["fb", "gpg", "uu"],
        "android" => ["fb", "gpg", "gg", "uu"],
        "ios" => ["ap", "gc", "fb", "gg", "uu"],
        "steam" => ["st", "fb", "gg"],
        "web" when __Config.IS_FB_INSTANT => ["fb"],
        "web" => ["fb", "gg"],
        _ => (string[])["fb", "gpg", "gg", "gc", "st", "uu"],
    }).Where(type => Login.instance.GetHandler(type) is not ProviderLoginHandler { IsAvailable: false });

    protected override void _SetOptions(AddLoginWidgetOptions options) => _list.RenderItems(new DataListOptions
    {
        componentTemplate = R.data.settings.AddLoginItem,
        itemsList = [.. _Offered.Select(type => new AddLoginItemOptions(User.instance.accounts.GetUidKeys(type).FirstOrDefault(), type))],
    });
}
