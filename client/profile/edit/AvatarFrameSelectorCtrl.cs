/*
 * Lets the player pick the frame around his picture. The selector lists the frames from
 * ProfilePictures.Of as buttons, marks the one in use and disables those that FrameLock finds
 * still to be earned; each button asks FrameLock again, to show either the player's face or the
 * lock with its reason. A click travels by its index back into the selector's array and on to the
 * surrounding EditProfileItemCtrl, which previews the choice and saves it on its own button.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Edit;

public sealed record AvatarFrameSelectorOptions : WidgetItemOptions;

/// <summary>The frames, those included that the player has still to earn.</summary>
public sealed class AvatarFrameSelectorCtrl : WidgetItemCtrl<AvatarFrameSelectorOptions>
{
    /// <summary>The frame of who has chosen none.</summary>
    public const string DefaultFrame = "AVATAR_FRAME_DEFAULT";

    [Part] readonly ButtonSetCtrl _buttonSet = null!;

    /// <summary>
    /// Holds the frames in the order of the buttons, so that a button's index finds its frame; both
    /// must be filled together.
    /// </summary>
    Items.ItemConf[] _avatarConfigs = [];

    public void OnClickAvatarFrame(int index)
    {
        if (index < 0) return;
        var frame = _avatarConfigs[index];
        // The value has the form of the stored avatarFrameHash, for example item:12 for item 12,
        // by which _SetOptions finds the selected button.
        Up<EditProfileItemCtrl>()?.Choose(frame.name == DefaultFrame ? "" : $"item:{frame.itemId}");
    }

    protected override void OnCreated()
    {
        _buttonSet.OnButtonClick += (index, _) => OnClickAvatarFrame(index);
        SetOptions(new AvatarFrameSelectorOptions());
    }

    protected override void _SetOptions(AvatarFrameSelectorOptions options)
    {
        _avatarConfigs = [.. ProfilePictures.Of("USER_AVATAR_FRAME")];
        var present = User.instance.info.avatarFrameHash;
        _buttonSet.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.profile.AvatarFrameSelectorButtonItem,
            autoSelectDefault = false,
            buttons = [.. _avatarConfigs.Select(item => new AvatarFrameSelectorButtonOptions
            {
                avatarFrameItemConf = item,
                selected = present == "" ? item.name == DefaultFrame : present == $"item:{item.itemId}",
                interactable = FrameLock.Of(item, User.instance.stats) is null,
            })],
        });
    }
}

public sealed record AvatarFrameSelectorButtonOptions : ButtonSetButtonOptions
{
    public Items.ItemConf? avatarFrameItemConf { get; init; }
}

/// <summary>What a frame still asks for.</summary>
public static class FrameLock
{
    /// <summary>What is missing, in words; null for a frame that the player may use.</summary>
    public static string? Of(Items.ItemConf frame, User.Stats stats)
    {
        // Level comes first, then division rank, then world rank; only the first demand not met is
        // told, though others may be open too.
        if (stats.level < frame.info.levelRequired) return _Say("inventory/unlock_level_msg", frame.info.levelRequired);
        if (_IsMissed("tbdr_rq", stats.tournamentBestDivisionRank, out var place))
            return _Say("profile_panel/best_division_rank_no", place);
        return _IsMissed("tbr_rq", stats.tournamentBestWorldRank, out place) ? _Say("profile_panel/best_world_rank_no", place) : null;

        bool _IsMissed(string key, long best, out int asked)
        {
            // A frame without this setting reads as -1, which stands for no demand.
            asked = frame.Settings.Int(key, -1);
            // A lower rank is better, and 0 counts as not ranked yet. With 10 asked, a best of 0
            // or 12 misses it, while 10 or 3 meets it.
            return asked != -1 && (best == 0 || best > asked);
        }
    }

    static string _Say(string term, int value) => Term(term, ("0", $"{value}"));
}

/// <summary>A frame to choose, around the player's own face.</summary>
public sealed class AvatarFrameSelectorButtonItemCtrl : ButtonSetButtonCtrl
{
    [Part] readonly Control _locked = null!;
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly ImageItemCtrl _avatarFrame = null!;
    [Part] readonly TextBlock _label = null!;

    protected override void _SetOptions(ButtonSetButtonOptions item)
    {
        base._SetOptions(item);
        // Options of another kind, or without a frame, keep just what the base class has set.
        if (item is not AvatarFrameSelectorButtonOptions { avatarFrameItemConf: { } frame }) return;
        var missing = FrameLock.Of(frame, User.instance.stats);
        _locked.IsVisible = missing is not null;
        _playerThumb.IsVisible = missing is null;
        _playerThumb.ShowPlayer(User.instance);
        _avatarFrame.SetUrl(frame.info.thumbUrlLarge);
        _label.Text = missing ?? LocalizationHandler.GetLocaleDynaConf(frame, "n");
        _label.Classes.Set("soft", missing is not null);
    }
}
