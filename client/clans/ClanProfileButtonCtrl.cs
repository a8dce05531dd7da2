using Avalonia.Controls;

namespace Quillmoor.Clans;

/// <summary>The shield of a club with its level. A press opens its page.</summary>
public sealed class ClanProfileButtonCtrl : BaseComponent
{
    [Part] readonly Button _button = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _level = null!;
    [Part] readonly Control _levelPanel = null!;

    ClanBase? _clan;

    public bool ShowLevel { get; set; } = true;

    /// <summary>Asks before the page opens, where it would lead away from a game.</summary>
    public bool ConfirmProfileVisit { get; set; }

    /// <summary>Shows a club, always as it is now.</summary>
    public void SetClan(ClanBase clan)
    {
        _clan = clan;
        Create();
        _Show();
        Follow(clan.Changed, _Show);
    }

    public void OnClickClanProfileButton()
    {
        if (_clan is { } clan && !Tour.IsOn) Run(async () =>
        {
            var question = Term("confirm/visit_club_confirm", ("0", RichText.Escape(clan.info.name)));
            if (!ConfirmProfileVisit || await this.Confirm(question, "", Term("confirm/do_visit")))
                UIController.ShowClanWindowSingle(clan.clanId);
        });
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickClanProfileButton();

    void _Show()
    {
        _clanThumb.SetUrl(_clan!.info.Picture);
        _level.Text = $"{_clan.stats.level:N0}";
        _levelPanel.IsVisible = ShowLevel;
    }
}
