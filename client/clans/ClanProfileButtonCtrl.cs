using Avalonia.Automation;
using Avalonia.Controls;

namespace Quillmoor.Clans;

public sealed record ClanProfileButtonOptions(ClanBase Clan) : BaseComponentOptions;

/// <summary>The shield of a club with its level. A press opens its page.</summary>
public sealed class ClanProfileButtonCtrl : BaseComponent<ClanProfileButtonOptions>
{
    [Part] readonly Button _button = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _level = null!;
    [Part] readonly Control _levelPanel = null!;

    public bool ShowLevel { get; set; } = true;

    /// <summary>Asks before the page opens, where it would lead away from a game.</summary>
    public bool ConfirmProfileVisit { get; set; }

    /// <summary>Shows a club, always as it is now.</summary>
    public void SetClan(ClanBase clan) => SetOptions(new ClanProfileButtonOptions(clan));

    public void OnClickClanProfileButton()
    {
        if (Options?.Clan is { } clan && !Tour.IsOn) Run(async () =>
        {
            var question = Term("confirm/visit_club_confirm", ("0", RichText.Escape(clan.info.name)));
            if (!ConfirmProfileVisit || await this.Confirm(question, "", Term("confirm/do_visit")))
                UIController.ShowClanWindowSingle(clan.clanId);
        });
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickClanProfileButton();

    protected override void _SetOptions(ClanProfileButtonOptions options)
    {
        _Show();
        Follow(options.Clan.Changed, _Show);
    }

    void _Show()
    {
        var clan = Options!.Clan;
        AutomationProperties.SetName(_button, clan.info.name);
        _clanThumb.SetUrl(clan.info.Picture);
        _level.Text = $"{clan.stats.level:N0}";
        _levelPanel.IsVisible = ShowLevel;
    }
}
