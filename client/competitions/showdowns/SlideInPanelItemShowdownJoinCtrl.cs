/*
 * Counts down in a notice to the moment when a signed-up player can no longer take his seat.
 * _Render runs when the options are set and then on each tick of Main's Second, reads the showdown
 * afresh, and either closes the notice or rewrites its time.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed record SlideInPanelItemShowdownJoinOptions(string showdownId) : SlideInPanelItemOptions;

/// <summary>Reminds a player of the showdown that he has signed up for, until he joins or it is too late.</summary>
public sealed class SlideInPanelItemShowdownJoinCtrl : SlideInPanelItemCtrl<SlideInPanelItemShowdownJoinOptions>
{
    [Part] readonly Button _joinButton = null!;
    [Part] readonly Button _closeButton = null!;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownId);

    public void OnClickJoinButton()
    {
        // The showdown may have closed since the last tick, so it is tested again; the notice
        // closes either way.
        if (_Showdown is { } showdown && showdown.IsOpen()) UIController.ShowShowdownWindow(showdown.showdownId);
        Close();
    }

    protected override void OnCreated()
    {
        _joinButton.Click += (_, _) => OnClickJoinButton();
        _closeButton.Click += (_, _) => Close();
        Follow(Main.instance?.Second, _Render);
    }

    protected override void _SetOptions(SlideInPanelItemShowdownJoinOptions options) => _Render();

    void _Render()
    {
        // The notice goes as soon as he has joined, is out, or has no sign-up, and also when the
        // showdown is unknown, closed or past its rejoin limit.
        if (_Showdown is not { viewer: { HasSignedUp: true, HasJoined: false, IsOut: false }, ShowdownInfo: var info } showdown
            || !showdown.IsOpen()
            || info.GetReJoinTimeLimit() < 0)
        {
            Close();
            return;
        }
        var (term, left) = info.status != ShowdownInfo.Running
            ? ("show_down/join_notification_timer", info.GetJoinTimeLimit())
            : ("show_down/rejoin_notification_timer", info.GetReJoinTimeLimit());
        // At 0 or below the last text stays, since only a rejoin limit below 0 closes the notice.
        if (left > 0) Message!.Text = Term(term, ("0", Util.Duration(left)));
    }
}
