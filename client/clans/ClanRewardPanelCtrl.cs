/*
 * Shows the picture of the player's club beside a button that opens the club stakes.
 */
using Avalonia.Controls;

namespace Quillmoor.Clans;

public sealed record ClanRewardPanelOptions : WidgetItemOptions;

/// <summary>Leads from the player's own prizes to those of his club.</summary>
public sealed class ClanRewardPanelCtrl : WidgetItemCtrl<ClanRewardPanelOptions>
{
    [Part] readonly Button _clanRewardsButton = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;

    public void OnClickShowRewards() => UIController.ShowClanStakes();

    protected override void OnCreated() => _clanRewardsButton.Click += (_, _) => OnClickShowRewards();

    /// <summary>
    /// The picture is read when options are set, and no change of the club is followed here;
    /// without a club SetUrl gets null.
    /// </summary>
    protected override void _SetOptions(ClanRewardPanelOptions options) => _clanThumb.SetUrl(User.instance.info.clan?.info.Picture);
}
