/*
 * Offers a join button that opens the showdown's window and then closes the notice.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed record SlideInPanelItemShowdownStartOptions(string showdownId) : SlideInPanelItemOptions;

/// <summary>The tables of a showdown are open: everybody may join.</summary>
public sealed class SlideInPanelItemShowdownStartCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Button _joinButton = null!;

    public void OnClickJoinButton()
    {
        // The base class is not generic here, so the id must be taken out by a type test.
        if (GetOptions() is not SlideInPanelItemShowdownStartOptions { showdownId: var id }) return;
        // Comparing with true also stops an unknown showdown, and the notice then stays.
        if (ShowdownManager.instance.GetShowdown(id)?.IsOpen() != true) return;
        UIController.ShowShowdownWindow(id);
        Close();
    }

    protected override void OnCreated() => _joinButton.Click += (_, _) => OnClickJoinButton();
}
