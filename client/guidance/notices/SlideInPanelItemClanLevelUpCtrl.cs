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
        var (title, message) = options switch
        {
            SlideInPanelItemClanLevelUpOptions level => (_Text("tournament/cllvup", RichText.Escape(clan?.name), $"{level.newLevel:N0}"), _Text("notifications/level_up_message", level.rewards)),
            SlideInPanelItemClanRewardOptions reward => (RichText.Escape(clan?.name), reward.message),
            _ => ("", ""),
        };
        RichText.Show(Number!, title);
        RichText.Show(Message!, message);
    }

    static string _Text(string term, params string[] values) => LocalizationHandler.GetLocaleWithParams(term, values.Index().ToDictionary(value => $"{value.Index}", value => (string?)value.Item));
}
