using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed record SlideInPanelItemShowdownStartOptions(string showdownId) : SlideInPanelItemOptions;

/// <summary>The tables of a showdown are open: everybody may join.</summary>
public sealed class SlideInPanelItemShowdownStartCtrl : SlideInPanelItemCtrl
{
    [Part] readonly TextBlock _time = null!;
    [Part] readonly Button _joinButton = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        Follow(Main.instance?.Second, _ShowTime);
        _ShowTime();
    }

    public void OnClickJoinButton()
    {
        if (GetOptions() is not SlideInPanelItemShowdownStartOptions { showdownId: var id } || ShowdownManager.instance.GetShowdown(id)?.IsOpen() != true) return;
        UIController.ShowShowdownWindow(id, "dashboard", "players");
        Close();
    }

    protected override void OnCreated() => _joinButton.Click += (_, _) => OnClickJoinButton();

    /// <summary>The cards come when nobody can join any more.</summary>
    void _ShowTime() => _time.Text = GetOptions() is SlideInPanelItemShowdownStartOptions { showdownId: var id } ? ShowdownManager.instance.GetShowdown(id)?.GetTimeStats(User.instance.userId, showRunningDuration: false) : "";
}
