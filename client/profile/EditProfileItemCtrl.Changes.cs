
/*
 * Decides by the catalogue name of the open change, _Name, what is there now, how the choice is
 * described, whether it differs from what is saved, and what is asked and sent. The preview asks
 * _IsNew and _DescribeChoice whenever the text or a selection changes. SubmitUpdate turns the
 * cleaned text into a ProfileChange through _ChangeTo, and a change without a question goes out at
 * once unless it has a price. Typed values come in as an argument, while pictures, frame, league
 * and recruit mode are read from the fields that the selectors set. A new kind of change needs an
 * arm in each switch whose last arm doesn't suit it.
 */
namespace Quillmoor.Profile;

/// <summary>What is sent to change something.</summary>
/// <param name="Text">What was typed or picked.</param>
/// <param name="Option">The same for changes that the server knows as options.</param>
/// <param name="Question">Asked before; none where nothing is lost.</param>
/// <param name="Loss">What is gone then, for good.</param>
/// <param name="Yes">The term of the button that does it.</param>
readonly record struct ProfileChange(string Text, string Option = "", string? Question = null, string? Loss = null, string Yes = "confirm/do_change");

// Each change: what is there now, whether it is another one, what is asked and what is sent.
partial class EditProfileItemCtrl
{
    /// <summary>The text that was there before.</summary>
    string _Present
    {
        get
        {
            var (info, clan) = (User.instance.info, User.instance.info.clan?.info);
            // Club tag lines are decoded and then cleaned like typed text, so that they can be
            // compared with what is in the text box. The last arm serves SET_TAG_LINE, and also
            // names that have no text of their own.
            return _Name switch
            {
                "RENAME_PLAYER" => info.nameOrg,
                "RENAME_CLAN" => clan?.name ?? "",
                "SET_TAG_LINE_CLAN" => _CleanUp(Util.DecodeEncodedNonAsciiCharacters(clan?.tagLine)),
                "SET_TAG_LINE_CLAN_MEMBER" => _CleanUp(Util.DecodeEncodedNonAsciiCharacters(Options?.clanMemberItem?.tagLine)),
                _ => info.tagLineOrg,
            };
        }
    }

    static string _AskForMode(long mode) => Term("confirm/" + mode switch
    {
        ClanBase.Info.Open => "set_club_type_open_msg",
        ClanBase.Info.Closed => "set_club_type_close_msg",
        _ => "set_club_type_request_msg",
    });

    /// <summary>
    /// No code and "none" both count as no country. The code is escaped because the result is shown
    /// as rich text.
    /// </summary>
    static string _DescribeCountry(string? code) => string.IsNullOrEmpty(code) || code == "none"
        ? Term("profile_panel/country_not_assigned")
        : $"{Term("profile_panel/country_profile")}  {Util.GetCountryFlagEmojiFromCode(code)} {Items.instance.GetCountryNameFromCode(code)} ({RichText.Escape(code)})";

    /// <summary>
    /// A level that the catalogue doesn't know gives an empty name. The name is for showing only;
    /// what is compared and sent is the level itself.
    /// </summary>
    static string _LeagueName(string level) =>
        Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", level) is { } league ? LocalizationHandler.GetLocaleDynaConf(league, "n") : "";

    /// <summary>
    /// Without an item behind the hash the default frame gives the name. If the catalogue lacks the
    /// item that was looked up, the general default text stands in.
    /// </summary>
    string _FrameName => (CatalogueFields.ReferredItem(_selectedAvatarFrameHash) is { } id ? Items.instance.GetItem(id) : Items.instance.GetGroupItem("USER_AVATAR_FRAME", AvatarFrameSelectorCtrl.DefaultFrame)) is { } frame
        ? LocalizationHandler.GetLocaleDynaConf(frame, "n")
        : Term("common/default_text");

    /// <summary>What is there now or has been picked, and whether that is saved.</summary>
    string _DescribeChoice(bool isNew)
    {
        // The mark for "not saved" is an empty string when nothing is new, so the avatar and frame
        // terms can take it as an argument either way. League and recruit mode use two different
        // terms instead.
        var (info, clan, notSaved) = (User.instance.info, User.instance.info.clan?.info, isNew ? $" · {Term("profile_panel/not_saved")}" : "");
        return _Name switch
        {
            "SET_AVATAR" or "SET_AVATAR_CLAN" => Term("profile_panel/source_avatar", ("0", Util.GetSourceNameFromAvatarHash(_selectedAvatarHash)), ("1", notSaved)),
            "SET_AVATAR_FRAME" => Term("profile_panel/frame_avatar", ("0", _FrameName), ("1", notSaved)),
            "SET_COUNTRY_CODE" => _DescribeCountry(info.countryCode),
            "SET_COUNTRY_CODE_CLAN" => _DescribeCountry(clan?.countryCode),
            "SET_CLAN_REQUIRED_CHIPS" => Term("clubs/current_req_chips", ("requiredChips", Util.FormatNumber(clan?.requiredChips ?? 0))),
            "SET_REQUIRED_LEAGUE" => isNew
                ? Term("clubs/selected_required_league", ("leagueConf", _LeagueName(_selectedLeagueLevel)))
                : Term("clubs/current_req_league", ("requiredLeagueConf", _LeagueName(_selectedLeagueLevel))),
            "SET_CLAN_RECRUIT_MODE" => isNew
                ? Term("clubs/selected_clan_recruit_mode", ("mode", Util.GetClanRecruitModeText(_selectedClanRecruitMode)))
                : Term("clubs/curr_clan_recruit_mode", ("recruitMode", Util.GetClanRecruitModeText(_selectedClanRecruitMode))),
            _ => "",
        };
    }

    /// <summary>
    /// Expects text that went through _CleanUp. An empty name is never new, but an empty tag line
    /// is when there was one before, which is how it gets removed. Countries, required chips,
    /// disbanding and erasing fall to the last arm, so their button stays usable; SubmitUpdate
    /// itself refuses the player's present country.
    /// </summary>
    bool _IsNew(string text)
    {
        var (info, clan) = (User.instance.info, User.instance.info.clan?.info);
        return _Name switch
        {
            "RENAME_PLAYER" or "RENAME_CLAN" => text != "" && text != _Present,
            "SET_TAG_LINE" or "SET_TAG_LINE_CLAN" or "SET_TAG_LINE_CLAN_MEMBER" => text != _Present,
            "SET_AVATAR" => _selectedAvatarHash != info.avatarHash,
            "SET_AVATAR_CLAN" => _selectedAvatarHash != clan?.avatarHash,
            "SET_AVATAR_FRAME" => _selectedAvatarFrameHash != info.avatarFrameHash,
            "SET_REQUIRED_LEAGUE" => _selectedLeagueLevel != clan?.requiredLeagueConf?.name,
            "SET_CLAN_RECRUIT_MODE" => _selectedClanRecruitMode != clan?.recruitMode,
            _ => true,
        };
    }

    /// <summary>
    /// The player's own values travel in Text, club settings in Option with an empty Text. The arm
    /// for "none" must stand before the general one for club countries, or removing a country would
    /// be asked about as if one were being set. Tag lines are escaped for sending, so "a b" goes
    /// out as "a%20b". A free rename has no question and is sent at once. Any name not listed ends
    /// in the request to delete the account.
    /// </summary>
    ProfileChange _ChangeTo(string text) => _Name switch
    {
        "RENAME_PLAYER" => new(text, Question: _DiamondCost > 0 ? _AskForName("rename_account_confirm", User.instance.info.name, text) : null),
        "RENAME_CLAN" => new(text, Question: _DiamondCost > 0 ? _AskForName("rename_club_confirm", _Present, text) : null),
        "SET_TAG_LINE" or "SET_TAG_LINE_CLAN" or "SET_TAG_LINE_CLAN_MEMBER" => new(Uri.EscapeDataString(text)),
        "SET_AVATAR" or "SET_AVATAR_CLAN" => new(_selectedAvatarHash),
        "SET_AVATAR_FRAME" => new(_selectedAvatarFrameHash),
        "SET_COUNTRY_CODE" => new(text, Question: Term("confirm/set_country_confirm", ("0", Items.instance.GetCountryNameFromCode(text)), ("1", text))),
        "SET_COUNTRY_CODE_CLAN" when text == "none" => new("", text, Term("confirm/rmv_club_selected_country_msg")),
        "SET_COUNTRY_CODE_CLAN" => new("", text, Term("confirm/set_club_selected_country_msg", ("countryCode", Items.instance.GetCountryNameFromCode(text)), ("optionValue", text))),
        "SET_CLAN_REQUIRED_CHIPS" => new("", text, Term("confirm/set_club_req_chips_msg", ("optionValue", long.TryParse(text, out var chips) ? Util.FormatNumber(chips) : text))),
        "SET_REQUIRED_LEAGUE" => new("", _selectedLeagueLevel, Term("confirm/set_club_req_league_msg", ("leagueConf", _LeagueName(_selectedLeagueLevel)))),
        "SET_CLAN_RECRUIT_MODE" => new("", $"{_selectedClanRecruitMode}", _AskForMode(_selectedClanRecruitMode)),
        "DISBAND_CLAN" => new("", "", Term("confirm/disband_club_confirm"), Term("confirm/disband_club_confirm_means"), "confirm/do_disband"),
        _ => new("", "request", Term("confirm/initiate_account_delete_process"), Term("confirm/initiate_account_delete_process_means"), "common/delete_text"),
    };

    /// <summary>
    /// Both names are escaped because players type them and could otherwise put markup into the
    /// question. The price is the third argument, grouped by thousands.
    /// </summary>
    string _AskForName(string term, string before, string after) => Term("confirm/" + term, ("0", RichText.Escape(before)), ("1", RichText.Escape(after)), ("2", $"{_DiamondCost:N0}"));
}
