using Quillmoor.Clans;

namespace Quillmoor.Guidance;

/// <param name="newLevel">What the player's club has reached.</param>
/// <param name="rewards">What he gets for it, as text.</param>
public sealed record SlideInPanelItemClanLevelUpOptions(long newLevel, string rewards) : SlideInPanelItemOptions;

/// <summary>Tells that the player's club has come further.</summary>
public sealed class SlideInPanelItemClanLevelUpCtrl : SlideInPanelItemCtrl
{
    [Part] readonly ImageItemCtrl _club = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemClanLevelUpOptions own) return;
        var clan = User.instance.info.clan?.info;
        _club.SetUrl(clan?.Picture);
        RichText.Show(Number!, LocalizationHandler.GetLocaleWithParams("tournament/cllvup", new Dictionary<string, string?> { ["0"] = RichText.Escape(clan?.name), ["1"] = $"{own.newLevel:N0}" }));
        RichText.Show(Message!, LocalizationHandler.GetLocaleWithParams("notifications/level_up_message", new Dictionary<string, string?> { ["0"] = own.rewards }));
    }
}
