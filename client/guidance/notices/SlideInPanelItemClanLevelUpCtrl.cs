namespace Quillmoor.Guidance.Notices;

/// <param name="newLevel">What the player's club has reached.</param>
/// <param name="rewards">What he gets for it, as text.</param>
public sealed record SlideInPanelItemClanLevelUpOptions(long newLevel, string rewards) : SlideInPanelItemOptions;

/// <param name="message">What the player has of his club; may hold markup.</param>
public sealed record SlideInPanelItemClanRewardOptions(string message) : SlideInPanelItemOptions;

/// <summary>Tells that the player's club has come further, or what it has won.</summary>
public sealed class SlideInPanelItemClanLevelUpCtrl : SlideInPanelItemCtrl
{
    [Part] readonly ImageItemCtrl _club = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        var clan = User.instance.info.clan?.info;
        _club.SetUrl(clan?.Picture);
        var name = RichText.Escape(clan?.name);
        var (title, message) = options switch
        {
            SlideInPanelItemClanLevelUpOptions level => (
                Term("tournament/cllvup", ("0", name), ("1", $"{level.newLevel:N0}")),
                Term("notifications/level_up_message", ("0", level.rewards))),
            SlideInPanelItemClanRewardOptions reward => (name, reward.message),
            _ => ("", ""),
        };
        RichText.Show(Number!, title);
        RichText.Show(Message!, message);
    }
}
