/*
 * Shows who a player is, with name, picture, flag, tag line, club, level and chips, and starts the
 * other halves of the panel. _SetOptions draws everything once and then subscribes: a change of
 * the user redraws all but the buttons, while buddies, tournaments and the viewer's settings each
 * redraw only the part that depends on them. The _Show methods here take their data from _User at
 * each call, so none relies on what another has drawn.
 */
using Avalonia.Controls;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Social.Buddies;

namespace Quillmoor.Profile;

public sealed record ProfilePanelOptions : WidgetItemOptions
{
    public UserBase? user { get; init; }
}

/// <summary>Who a player is, and what the viewer can do with him.</summary>
public sealed partial class ProfilePanelCtrl : WidgetItemCtrl<ProfilePanelOptions>
{
    const int LongestName = 20, LongestCountry = 30;

    [Part] readonly FramedAvatar _playerThumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _level = null!;
    [Part] readonly Control _levelContainer = null!;
    [Part] readonly Amount _chips = null!;
    [Part] readonly TextBlock _chipsVisiblityMsg = null!;
    [Part] readonly TextBlock _tag = null!;
    [Part] readonly Button _clanButton = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _clanName = null!;

    /// <summary>
    /// Options without a user stand for the viewer himself.
    /// </summary>
    UserBase _User => Options?.user ?? User.instance;

    /// <summary>
    /// Compares ids, so a second object for the same player still counts as the viewer.
    /// </summary>
    bool _IsOwn => _User.userId == User.instance.userId;

    protected override void _SetOptions(ProfilePanelOptions options)
    {
        _ShowAll();
        _ShowButtons();
        // _ShowAll doesn't reach the like button, so it is given the changed user separately.
        Follow(_User.Changed, () =>
        {
            _ShowAll();
            _likeButton.Init(_User);
        });
        Follow(BuddyList.Changed, _ShowWhetherBuddy);
        Follow(TournamentManager.instance.Changed, _ShowStanding);
        // Only the viewer's own panel depends on his settings, through the message about hidden
        // chips. The whereabouts are asked for other players, unless the account is deleted.
        if (_IsOwn) Follow(User.instance.SettingsChanged, _ShowStats);
        else if (!_User.info.deleted) Run(_AskWhereabouts);
    }

    void _ShowAll()
    {
        _ShowPerson();
        _ShowStats();
        _ShowStanding();
        _ShowShowcase();
    }

    void _ShowPerson()
    {
        var info = _User.info;
        // Shortened before it is escaped, as a cut afterwards could split an escape sequence and
        // would count its characters.
        RichText.Show(_name, RichText.Escape(Util.ShortString(info.name, LongestName)));
        _playerThumb.ShowPlayer(_User);

        _flag.Source = TextPictures.FindFlag(info.countryFlagEmoji);
        _flag.IsVisible = _flag.Source is not null;
        ToolTip.SetTip(_flag, Util.ShortString(Items.instance.GetCountryNameFromCode(info.countryCode), LongestCountry));

        var line = Util.DecodeEncodedNonAsciiCharacters(info.tagLine) ?? "";
        // An empty tag line is hidden from others, but the owner sees a faint invitation to write
        // one.
        _tag.IsVisible = !info.deleted && (line != "" || _IsOwn);
        RichText.Show(_tag, line != "" ? RichText.Escape(line) : Term("profile_panel/edit_tag_line"));
        _tag.Classes.Set("faint", line == "");
        _ShowClan();
    }

    void _ShowClan()
    {
        var clan = _User.info.deleted ? null : _User.info.clan?.info;
        _clanButton.IsVisible = clan?.name is { Length: > 0 };
        _clanThumb.SetUrl(clan?.Picture);
        RichText.Show(_clanName, RichText.Escape(Util.FilterLanguage(clan?.name ?? "")));
    }

    void _ShowStats()
    {
        var stats = _User.stats;
        _levelContainer.IsVisible = _chips.IsVisible = !_User.info.deleted;
        _level.Text = $"{Term("common/level_text")} {stats.level:N0}";
        // -1 is a marker and not an amount, so it is shown as dashes; 0 is shown as a number.
        _chips.Text = stats.cash == -1 ? "---" : $"{stats.cash:N0}";
        _chipsVisiblityMsg.IsVisible = _IsOwn && !User.instance.settings.enableShowProfileChips;
    }
}
