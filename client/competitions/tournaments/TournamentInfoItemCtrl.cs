/*
 * Draws one league as a column whose height follows its emblem number, with the league's name, one
 * of its bonuses and its player count. The options fill the row, and a click hands the league up
 * to the window, which then shows its details. Percent is shared with that window, so both write a
 * gain the same way.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="League">The league.</param>
/// <param name="PlayerCount">Those who play in it, null until it is known.</param>
public sealed record TournamentInfoItemOptions(Items.ItemConf League, long? PlayerCount) : BaseComponentOptions;

/// <summary>A step of the staircase of leagues; the player stands on his own.</summary>
public sealed class TournamentInfoItemCtrl : DataListItemCtrl<TournamentInfoItemOptions>
{
    const double LowestStep = 162, StepHeight = 44;

    [Part] readonly Button _step = null!;
    [Part] readonly LeagueArt _thumb = null!;
    [Part] readonly Panel _profile = null!;
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly Panel _column = null!;
    [Part] readonly Border _ownColumn = null!;
    [Part] readonly Border _lid = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _bonus = null!;
    [Part] readonly TextBlock _playerCount = null!;

    /// <summary>What a league gives on top, such as "+20%".</summary>
    public static string Percent(Items.ItemConf league, string field) =>
        league.Settings.Long(field, 0) is > 0 and var gain ? $"+{gain}%" : "–";

    /// <summary>
    /// Item is read at the click, not here, so one handler serves whatever league the row shows by
    /// then.
    /// </summary>
    protected override void OnCreated() => _step.Click += (_, _) => Up<TournamentInfoWindowCtrl>()?.Choose(Item!.League);

    protected override void _SetOptions(TournamentInfoItemOptions item)
    {
        var emblem = TournamentTexts.EmblemOf(item.League);
        var isOwn = item.League.itemId == User.instance.info.tournamentLeagueItemConf?.itemId;
        _thumb.League = emblem;
        _profile.IsVisible = _ownColumn.IsVisible = isOwn;
        if (isOwn) _playerThumb.ShowPlayer(User.instance);
        // Emblem 1 stands 162 high, emblem 2 206 and emblem 3 250.
        _column.Height = LowestStep + StepHeight * (emblem - 1);
        _lid.Classes.Set($"league{emblem}", true);
        _name.Text = TournamentTexts.LeagueName(item.League);
        _bonus.Text = Percent(item.League, "bp_ab");
        // An unknown count leaves the text empty, while a known count of 0 is shown as 0.
        _playerCount.Text = item.PlayerCount is { } count ? count.ToString("N0") : "";
    }
}
