using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Profile.Edit;

/// <summary>What is sent to change something.</summary>
/// <param name="Text">What was typed or picked.</param>
/// <param name="Option">The same for changes that the server knows as options.</param>
/// <param name="Question">Asked before; none where nothing is lost.</param>
/// <param name="Loss">What is gone then, for good.</param>
/// <param name="Yes">The term of the button that does it.</param>
readonly record struct ProfileChange(
    string Text, string Option = "", string? Question = null, string? Loss = null, string Yes = "confirm/do_change");

/// <summary>
/// One thing that can be changed about a player, his club or a member of it. The catalogue has its name and its price, this is
/// all else.
/// </summary>
/// <param name="Icon">Stands beside its name.</param>
/// <param name="View">Where it is changed; none for what opens a window of its own.</param>
sealed record ProfileEdit(string Icon, ViewTemplate<EditProfileItemCtrl>? View)
{
    const int LongestName = 30, LongestTagLine = 140;

    static readonly Dictionary<string, ProfileEdit> _all = new()
    {
        ["RENAME_PLAYER"] = new("Account", R.data.profile.EditProfileItem_Rename)
        {
            Note = _ => _Own.name, Present = _ => _Own.nameOrg, IsNeeded = true, LongestText = LongestName,
            ChangeTo = (name, price) => new(name, Question: _AskForName("rename_account_confirm", _Own.name, name, price)),
        },
        ["SET_TAG_LINE"] = new("FormatQuoteClose", R.data.profile.EditProfileItem_Emoji)
        {
            Note = _ => _Readable(_Own.tagLine), Present = _ => CleanUp(_Readable(_Own.tagLineOrg)), ChangeTo = _Line,
        },
        ["SET_AVATAR"] = new("AccountBox", R.data.profile.EditProfileItem_Avatar) { Present = _ => _Own.avatarHash, Describe = _Picture },
        ["SET_AVATAR_FRAME"] = new("CircleOutline", R.data.profile.EditProfileItem_AvatarFrame)
        {
            Note = _ => _FrameName(_Own.avatarFrameHash), Present = _ => _Own.avatarFrameHash,
            Describe = (frame, isNew) => Term("profile_panel/frame_avatar", ("0", _FrameName(frame)), ("1", _Unsaved(isNew))),
        },
        ["SET_COUNTRY_CODE"] = new("Flag", R.data.profile.EditProfileItem_Country)
        {
            Note = _ => _CountryName(_Own.countryCode), Describe = (_, _) => _Country(_Own.countryCode),
            Refusal = country => country == _Own.countryCode ? () => UIController.Flier(Term("flier/country_already_selected")) : null,
            ChangeTo = (country, _) => new(country,
                Question: Term("confirm/set_country_confirm", ("0", _CountryName(country)), ("1", country))),
        },
        ["SET_LANGUAGE"] = new("Web", null)
        {
            Note = _ => Term("settings/language_name"), Open = (item, _) => UIController.ShowEditProfileWindow_Language(item),
        },
        ["ERASE_ACCOUNT"] = new("Web", R.data.profile.EditProfileItem_Delete)
        {
            ChangeTo = (_, _) => new("", "request",
                Question: Term("confirm/initiate_account_delete_process"),
                Loss: Term("confirm/initiate_account_delete_process_means",
                    ("time", Util.TimeLeft(User.Now + Items.instance.GetGameConfig("EATL", 0)))),
                Yes: "common/delete_text"),
        },

        ["RENAME_CLAN"] = new("Shield", R.data.profile.EditProfileItem_Rename)
        {
            Note = _ => _Club?.name, Present = _ => _Club?.name ?? "", IsNeeded = true, LongestText = LongestName,
            ChangeTo = (name, price) => new(name, Question: _AskForName("rename_club_confirm", _Club?.name ?? "", name, price)),
        },
        ["SET_TAG_LINE_CLAN"] = new("FormatQuoteClose", R.data.profile.EditProfileItem_Emoji)
        {
            Note = _ => _Readable(_Club?.tagLine), Present = _ => CleanUp(_Readable(_Club?.tagLine)), ChangeTo = _Line,
        },
        ["SET_AVATAR_CLAN"] = new("ShieldStar", R.data.profile.EditProfileItem_Avatar)
        {
            Present = _ => _Club?.avatarHash ?? "", Describe = _Picture,
        },
        ["SET_COUNTRY_CODE_CLAN"] = new("Flag", R.data.profile.EditProfileItem_Country)
        {
            Note = _ => _Club?.countryCode is null or "" or "none" ? null : _CountryName(_Club.countryCode),
            Describe = (_, _) => _Country(_Club?.countryCode),
            ChangeTo = (country, _) => new("", country, country == "none"
                ? Term("confirm/rmv_club_selected_country_msg")
                : Term("confirm/set_club_selected_country_msg", ("countryCode", _CountryName(country)), ("optionValue", country))),
        },
        ["SET_CLAN_REQUIRED_CHIPS"] = new("PokerChip", R.data.profile.EditProfileItem_RequiredChips)
        {
            Note = _ => _RequiredChips, Describe = (_, _) => Term("clubs/current_req_chips", ("requiredChips", _RequiredChips)),
            ChangeTo = (chips, _) => new("", chips, Term("confirm/set_club_req_chips_msg",
                ("optionValue", long.TryParse(chips, out var number) ? Util.FormatNumber(number) : chips))),
        },
        ["SET_REQUIRED_LEAGUE"] = new("Trophy", R.data.profile.EditProfileItem_League)
        {
            Note = _ => _LeagueName(_Club?.requiredLeagueConf?.name), Present = _ => _Club?.requiredLeagueConf?.name ?? "",
            Describe = (league, isNew) => isNew
                ? Term("clubs/selected_required_league", ("leagueConf", _LeagueName(league)))
                : Term("clubs/current_req_league", ("requiredLeagueConf", _LeagueName(league))),
            ChangeTo = (league, _) => new("", league, Term("confirm/set_club_req_league_msg", ("leagueConf", _LeagueName(league)))),
        },
        ["SET_CLAN_RECRUIT_MODE"] = new("Door", R.data.profile.EditProfileItem_RecruitMode)
        {
            Note = _ => _ModeName(_Present(_Club)), Present = _ => _Present(_Club),
            Describe = (mode, isNew) => isNew
                ? Term("clubs/selected_clan_recruit_mode", ("mode", _ModeName(mode)))
                : Term("clubs/curr_clan_recruit_mode", ("recruitMode", _ModeName(mode))),
            ChangeTo = (mode, _) => new("", mode, Term("confirm/" + long.Parse(mode) switch
            {
                ClanBase.Info.Open => "set_club_type_open_msg",
                ClanBase.Info.Closed => "set_club_type_close_msg",
                _ => "set_club_type_request_msg",
            })),
        },
        ["DISBAND_CLAN"] = new("Web", R.data.profile.EditProfileItem_Delete)
        {
            Button = "confirm/do_disband",
            ChangeTo = (_, _) => new("", "",
                Question: Term("confirm/disband_club_confirm"),
                Loss: Term("confirm/disband_club_confirm_means"),
                Yes: "confirm/do_disband"),
        },

        ["EDIT_CLAN_MEMBER"] = new("ShieldAccount", null)
        {
            Note = member => member?.RankName, Open = (_, member) => UIController.ShowClanMemberEditWindow(member!),
        },
        ["SET_TAG_LINE_CLAN_MEMBER"] = new("FormatQuoteClose", R.data.profile.EditProfileItem_Emoji)
        {
            Note = member => _Readable(member?.tagLine), Present = member => CleanUp(_Readable(member?.tagLine)), ChangeTo = _Line,
        },
    };

    /// <summary>What the list tells about it as it is.</summary>
    public Func<ClanBase.MemberItem?, string?> Note { get; init; } = _ => null;

    /// <summary>What is there now, in the form in which it is chosen; null where everything counts as new.</summary>
    public Func<ClanBase.MemberItem?, string?> Present { get; init; } = _ => null;

    /// <summary>It can't be empty.</summary>
    public bool IsNeeded { get; init; }

    public int LongestText { get; init; } = LongestTagLine;

    /// <summary>Says what has been chosen, and whether that is new.</summary>
    public Func<string, bool, string> Describe { get; init; } = (_, _) => "";

    /// <summary>Tells why a choice can't be made; null if it can.</summary>
    public Func<string, Action?> Refusal { get; init; } = _ => null;

    /// <summary>What a choice means, and what it costs in VIP tokens.</summary>
    public Func<string, long, ProfileChange> ChangeTo { get; init; } = (chosen, _) => new(chosen);

    /// <summary>The term on the button, where it isn't the usual one.</summary>
    public string? Button { get; init; }

    /// <summary>Opens what has a window of its own.</summary>
    public Action<Items.ItemConf, ClanBase.MemberItem?>? Open { get; init; }

    static User.Info _Own => User.instance.info;

    static ClanBase.Info? _Club => _Own.clan?.info;

    static string _RequiredChips => Util.FormatNumber(_Club?.requiredChips ?? 0);

    /// <summary>Null for a change that this game doesn't know.</summary>
    public static ProfileEdit? Of(Items.ItemConf? item) => _all.GetValueOrDefault(item?.name ?? "");

    /// <summary>One blank between two words, none around them.</summary>
    public static string CleanUp(string? text) =>
        string.Join(' ', (text ?? "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries));

    static string? _Readable(string? line) => Util.DecodeEncodedNonAsciiCharacters(line);

    static ProfileChange _Line(string text, long price) => new(Uri.EscapeDataString(text));

    static string _Unsaved(bool isNew) => isNew ? $" · {Term("profile_panel/not_saved")}" : "";

    /// <summary>Where a picture comes from matters only where there are several sources.</summary>
    static string _Picture(string hash, bool isNew) => AvatarSelectorOthersCtrl.Offered.Any()
        ? Term("profile_panel/source_avatar", ("0", Util.GetSourceNameFromAvatarHash(hash)), ("1", _Unsaved(isNew)))
        : isNew ? Term("profile_panel/not_saved") : "";

    static string _FrameName(string hash)
    {
        var frame = CatalogueFields.ReferredItem(hash) is { } id
            ? Items.instance.GetItem(id)
            : Items.instance.GetGroupItem("USER_AVATAR_FRAME", AvatarFrameSelectorCtrl.DefaultFrame);
        return frame is null ? Term("common/default_text") : LocalizationHandler.GetLocaleDynaConf(frame, "n");
    }

    static string _CountryName(string? code) => Items.instance.GetCountryNameFromCode(code);

    static string _Country(string? code)
    {
        if (string.IsNullOrEmpty(code) || code == "none") return Term("profile_panel/country_not_assigned");
        var flag = Util.GetCountryFlagEmojiFromCode(code);
        return $"{Term("profile_panel/country_profile")}  {flag} {_CountryName(code)} ({RichText.Escape(code)})";
    }

    static string _LeagueName(string? level) =>
        TournamentTexts.LeagueName(Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", level ?? ""));

    static string _Present(ClanBase.Info? club) => $"{club?.recruitMode ?? 0}";

    static string _ModeName(string mode) => Util.GetClanRecruitModeText(long.Parse(mode));

    /// <summary>A name that costs nothing is changed without a question.</summary>
    static string? _AskForName(string term, string before, string after, long price) =>
        price > 0 ? Term("confirm/" + term, ("0", RichText.Escape(before)), ("1", RichText.Escape(after)), ("2", $"{price:N0}")) : null;
}
