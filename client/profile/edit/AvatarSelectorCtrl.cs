namespace Quillmoor.Profile.Edit;

public sealed record AvatarSelectorOptions : WidgetItemOptions
{
    /// <summary>"user" or "clan".</summary>
    public string avatarType { get; init; } = "user";
}

/// <summary>The pictures that every player, or every club, may have.</summary>
public sealed class AvatarSelectorCtrl : WidgetItemCtrl<AvatarSelectorOptions>
{
    [Part] readonly ButtonSetCtrl _buttonSet = null!;

    Items.ItemConf[] _avatarConfigs = [];

    public void OnClickAvatar(int index)
    {
        if (index < 0) return;
        var picture = _avatarConfigs[index];
        Up<EditProfileItemCtrl>()?.Choose(picture.name == "AVATAR_NONE" ? "na" : $"item:{picture.itemId}");
    }

    protected override void OnCreated() => _buttonSet.OnButtonClick += (index, _) => OnClickAvatar(index);

    protected override void _SetOptions(AvatarSelectorOptions options)
    {
        var isClan = options.avatarType == "clan";
        var present = isClan ? User.instance.info.clan?.info.avatarHash : User.instance.info.avatarHash;
        _avatarConfigs = [.. ProfilePictures.Of(isClan ? "CLAN_AVATAR" : "USER_AVATAR")];
        _buttonSet.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = isClan ? R.data.profile.AvatarSelectorButtonItem_Clan : R.data.profile.AvatarSelectorButtonItem,
            autoSelectDefault = false,
            buttons = [.. _avatarConfigs.Select((item, place) => new ButtonSetButtonOptions
            {
                text = $"{place + 1}", // only a screen reader tells it
                iconUrl = item.info.thumbUrl, selected = present == $"item:{item.itemId}",
            })],
        });
    }
}

/// <summary>A picture to choose.</summary>
public sealed class AvatarSelectorButtonItemCtrl : ButtonSetButtonCtrl;

/// <summary>The pictures and frames of the catalogue.</summary>
static class ProfilePictures
{
    /// <summary>Those of a group that can be chosen, in their order.</summary>
    public static IEnumerable<Items.ItemConf> Of(string name) =>
        (Items.instance.GetGroup(name)?.items ?? []).Where(item => _OrderOf(item) != -1).OrderByDescending(_OrderOf);

    static int _OrderOf(Items.ItemConf item) => item.Settings.Int("o", 0);
}
