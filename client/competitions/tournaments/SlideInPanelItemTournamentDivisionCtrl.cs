using Quillmoor.Art;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="message">What is told, with markup.</param>
/// <param name="leagueConf">The league whose emblem is shown; none for the player's own.</param>
public sealed record SlideInPanelItemTournamentDivisionOptions(string message, Items.ItemConf? leagueConf) : SlideInPanelItemOptions;

/// <summary>A notice of the tournament.</summary>
public sealed class SlideInPanelItemTournamentDivisionCtrl : SlideInPanelItemCtrl<SlideInPanelItemTournamentDivisionOptions>
{
    [Part] readonly LeagueArt _league = null!;

    protected override void _SetOptions(SlideInPanelItemTournamentDivisionOptions options)
    {
        _league.League = TournamentTexts.EmblemOf(options.leagueConf ?? User.instance.info.tournamentLeagueItemConf);
        RichText.Show(Message!, options.message);
    }
}
