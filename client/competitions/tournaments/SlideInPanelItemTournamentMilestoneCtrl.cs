/*
 * Tells the player in a notice which milestone he has reached and what it pays, and offers a
 * button to the tournament window.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="milestoneConfig">The milestone.</param>
/// <param name="Level">Its place on the ladder.</param>
public sealed record SlideInPanelItemTournamentMilestoneOptions(Items.ItemConf milestoneConfig, int Level) : SlideInPanelItemOptions;

/// <summary>A milestone is reached and waits to be collected.</summary>
public sealed class SlideInPanelItemTournamentMilestoneCtrl : SlideInPanelItemCtrl<SlideInPanelItemTournamentMilestoneOptions>
{
    [Part] readonly LeagueArt _league = null!;
    [Part] readonly Button _goToButton = null!;

    protected override void _SetOptions(SlideInPanelItemTournamentMilestoneOptions options)
    {
        // The emblem is that of the player's league at this moment; the options carry no league.
        _league.League = TournamentTexts.EmblemOf(User.instance.GetTournamentLeague());
        Number!.Text = $"{options.Level}";
        // The reward is turned into text first, because the term takes it as its "0" argument.
        var reward = Util.SerializeRewards(options.milestoneConfig.Reward, formatNumber: true);
        RichText.Show(Message!, Term("tournament/milestone_reward_notification", ("0", reward)));
    }

    /// <summary>
    /// The button collects nothing itself: it opens the tournament window and closes the notice.
    /// </summary>
    protected override void OnCreated() => _goToButton.Click += (_, _) =>
    {
        UIController.ShowTournamentWindow();
        Close();
    };
}
