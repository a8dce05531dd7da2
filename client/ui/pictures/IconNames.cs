/*
 * Translates icon names into shapes and colours. Find gives the shape and ToneOf the brush, and
 * both read one table, so a caller that wants a coloured icon asks twice with the same name, as
 * R.data does for its picture collections. The shapes come from Icon.Draw, which keeps one
 * Geometry for each kind, so names with the same kind share it. Names outside the table still work
 * in Find if they are members of MaterialIconKind; ToneOf gives those the "TextStrong" brush.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Material.Icons;

namespace Quillmoor.Ui.Pictures;

/// <summary>The icons by the names that options, the server and the catalogue give them.</summary>
static class IconNames
{
    /// <summary>
    /// Keys are matched with exact case. Tone is not a colour but the key of an application
    /// resource, which ToneOf looks up and casts to IBrush, so it must name a brush. One kind may
    /// stand under several names with different tones: "icon_trophy" and
    /// "icon_color_reward_tournament_division" both draw Trophy, the first in "TextStrong", the
    /// second in "TextMoney". A key written twice raises no error here, because the indexer form
    /// lets the later entry replace the earlier. A kind that is missing from the shapes file makes
    /// Icon.Draw fall back to loading the whole icon set.
    /// </summary>
    static readonly Dictionary<string, (MaterialIconKind Icon, string Tone)> _icons = new()
    {
        // rows of menus, tabs and lists
        ["app_icon"] = (MaterialIconKind.Feather, "TextStrong"),
        ["close_button"] = (MaterialIconKind.Close, "TextStrong"),
        ["duration_icon"] = (MaterialIconKind.ClockOutline, "TextStrong"),
        ["fb_icon"] = (MaterialIconKind.Facebook, "TextStrong"),
        ["gg_icon_account"] = (MaterialIconKind.Account, "TextStrong"),
        ["gg_icon_check"] = (MaterialIconKind.CheckboxMarked, "Good"),
        ["gg_icon_check_border"] = (MaterialIconKind.CheckboxBlankOutline, "TextSoft"),
        ["gg_icon_event_notes"] = (MaterialIconKind.CalendarText, "TextStrong"),
        ["gg_icon_feedback"] = (MaterialIconKind.MessageAlert, "TextStrong"),
        ["gg_icon_global"] = (MaterialIconKind.Earth, "TextStrong"),
        ["gg_icon_group"] = (MaterialIconKind.AccountGroup, "TextStrong"),
        ["gg_icon_history"] = (MaterialIconKind.History, "TextStrong"),
        ["gg_icon_star"] = (MaterialIconKind.Star, "TextMoney"),
        ["icon_badges"] = (MaterialIconKind.Medal, "TextStrong"),
        ["icon_big_blind"] = (MaterialIconKind.AlphaBCircle, "TextStrong"),
        ["icon_buddies"] = (MaterialIconKind.AccountMultiple, "TextStrong"),
        ["icon_cards"] = (MaterialIconKind.CardsPlaying, "TextStrong"),
        ["icon_casino"] = (MaterialIconKind.PokerChip, "TextStrong"),
        ["icon_chat"] = (MaterialIconKind.Chat, "TextStrong"),
        ["icon_events"] = (MaterialIconKind.CalendarStar, "TextStrong"),
        ["icon_fb_round"] = (MaterialIconKind.Facebook, "TextStrong"),
        ["icon_gift"] = (MaterialIconKind.Gift, "TextStrong"),
        ["icon_inventory"] = (MaterialIconKind.BagPersonal, "TextStrong"),
        ["icon_invite_buddies"] = (MaterialIconKind.AccountPlus, "TextStrong"),
        ["icon_invite_facebook"] = (MaterialIconKind.Facebook, "TextStrong"),
        ["icon_invite_room"] = (MaterialIconKind.SeatOutline, "TextStrong"),
        ["icon_invite_social"] = (MaterialIconKind.ShareVariant, "TextStrong"),
        ["icon_join_blind"] = (MaterialIconKind.AlphaJCircle, "TextStrong"),
        ["icon_leader_bigwin"] = (MaterialIconKind.TrophyAward, "TextStrong"),
        ["icon_leader_level"] = (MaterialIconKind.StarCircle, "TextStrong"),
        ["icon_leader_win"] = (MaterialIconKind.Trophy, "TextStrong"),
        ["icon_notification"] = (MaterialIconKind.Bell, "TextStrong"),
        ["icon_notification_small"] = (MaterialIconKind.Bell, "TextStrong"),
        ["icon_pots_flat"] = (MaterialIconKind.Pot, "TextStrong"),
        ["icon_share"] = (MaterialIconKind.ShareVariant, "TextStrong"),
        ["icon_slotmachine"] = (MaterialIconKind.SlotMachine, "TextStrong"),
        ["icon_small_blind"] = (MaterialIconKind.AlphaSCircle, "TextStrong"),
        ["icon_spinwheel"] = (MaterialIconKind.ShipWheel, "TextStrong"),
        ["icon_stats"] = (MaterialIconKind.ChartBar, "TextStrong"),
        ["icon_timer"] = (MaterialIconKind.Timer, "TextStrong"),
        ["icon_trophy"] = (MaterialIconKind.Trophy, "TextStrong"),
        ["icon_wall"] = (MaterialIconKind.MessageText, "TextStrong"),
        ["player_icon_room"] = (MaterialIconKind.Account, "TextStrong"),
        ["slot_machine"] = (MaterialIconKind.SlotMachine, "TextStrong"),
        ["symbol_spade"] = (MaterialIconKind.CardsSpade, "TextStrong"),

        // what happened, in lists of events
        ["icon_color_buddy"] = (MaterialIconKind.AccountMultiple, "TextAccent"),
        ["icon_color_clan_member"] = (MaterialIconKind.ShieldAccount, "TextAccent"),
        ["icon_color_clan_request"] = (MaterialIconKind.ShieldPlus, "TextAccent"),
        ["icon_color_comment"] = (MaterialIconKind.Comment, "TextTokens"),
        ["icon_color_gift"] = (MaterialIconKind.Gift, "TextAlert"),
        ["icon_color_invite_private_table"] = (MaterialIconKind.SeatOutline, "TextTokens"),
        ["icon_color_like"] = (MaterialIconKind.Heart, "TextAlert"),
        ["icon_color_reward_biggest_win"] = (MaterialIconKind.TrophyAward, "TextMoney"),
        ["icon_color_reward_clan"] = (MaterialIconKind.ShieldStar, "TextMoney"),
        ["icon_color_reward_hands_win"] = (MaterialIconKind.CardsPlaying, "TextMoney"),
        ["icon_color_reward_showdown"] = (MaterialIconKind.SwordCross, "TextMoney"),
        ["icon_color_reward_tournament_division"] = (MaterialIconKind.Trophy, "TextMoney"),
        ["icon_color_reward_tournament_world"] = (MaterialIconKind.Earth, "TextMoney"),
        ["icon_color_slot"] = (MaterialIconKind.SlotMachine, "TextTokens"),
        ["icon_color_spin"] = (MaterialIconKind.ShipWheel, "TextTokens"),

        // replays
        ["replay_icon"] = (MaterialIconKind.Replay, "TextStrong"),
        ["replay_icon_1x"] = (MaterialIconKind.Play, "TextStrong"),
        ["replay_icon_2x"] = (MaterialIconKind.FastForward, "TextStrong"),
        ["replay_icon_goto"] = (MaterialIconKind.SkipForward, "TextStrong"),
        ["replay_icon_pause"] = (MaterialIconKind.Pause, "TextStrong"),
        ["replay_icon_play"] = (MaterialIconKind.Play, "TextStrong"),
        ["replay_icon_slow"] = (MaterialIconKind.Snail, "TextStrong"),

        // moves
        ["move_all_in"] = (MaterialIconKind.Fire, "TextAlert"),
        ["move_big_blind"] = (MaterialIconKind.AlphaBCircle, "TextSoft"),
        ["move_big_join_blind"] = (MaterialIconKind.AlphaJCircle, "TextSoft"),
        ["move_call"] = (MaterialIconKind.Equal, "TextAccent"),
        ["move_check"] = (MaterialIconKind.Check, "Good"),
        ["move_fold"] = (MaterialIconKind.Close, "TextFaint"),
        ["move_raise"] = (MaterialIconKind.ArrowUpBold, "TextMoney"),
        ["move_rake"] = (MaterialIconKind.Percent, "TextFaint"),
        ["move_return"] = (MaterialIconKind.KeyboardReturn, "TextSoft"),
        ["move_small_blind"] = (MaterialIconKind.AlphaSCircle, "TextSoft"),
        ["move_win"] = (MaterialIconKind.Crown, "TextMoney"),
    };

    /// <summary>
    /// Lists the names of the table alone. Find accepts more than these, since it also takes the
    /// members of MaterialIconKind, so a name's absence here does not mean that it has no icon.
    /// </summary>
    public static IEnumerable<string> All => _icons.Keys;

    /// <summary>The shape of an icon, for a PathIcon; none for an unknown or empty name. The icon set's own names work, too.</summary>
    public static Geometry? Find(string? name)
    {
        // No name means that no icon is wanted, so this returns before the error below and leaves
        // the log free of rows that simply have none.
        if (string.IsNullOrEmpty(name)) return null;
        // The table is asked first, so its entry wins if a name should also be a member of the
        // enum. "move_fold" gives the shape of Close here; its tone, "TextFaint", has to be
        // fetched with ToneOf.
        if (_icons.TryGetValue(name, out var known)) return Icon.Draw(known.Icon);
        // TryParse without a flag for case is strict: "Trophy" is found, "trophy" is not and ends
        // in the error below.
        if (Enum.TryParse<MaterialIconKind>(name, out var icon)) return Icon.Draw(icon);
        // An unknown name is logged but does not throw. The caller gets null and shows no icon, as
        // _DrawIcon in R.data does, so one new name from the server does not break a whole list.
        Util.LogError($"There is no icon {name}");
        return null;
    }

    /// <summary>The colour in which an icon is drawn where no text gives it one.</summary>
    public static IBrush ToneOf(string name) =>
        (IBrush)Application.Current!.FindResource(_icons.TryGetValue(name, out var known) ? known.Tone : "TextStrong")!;
}
