/*
 * Announces what a level has opened and offers a way there. The item's catalogue name decides
 * everything: _Look turns it into icon and texts when the panel is set up, and OnClickVisitButton
 * turns it into a destination. A new kind of item therefore needs a case in both. A name that
 * _Look doesn't know gets a general title and no visit button.
 */
using Avalonia.Controls;
using Quillmoor.Lobby;

namespace Quillmoor.Guidance.Notices;

/// <param name="targetItemId">What is open now.</param>
/// <param name="targetLevel">The level that has opened it.</param>
public sealed record SlideInPanelUnlockItemOptions(int targetItemId, int targetLevel) : SlideInPanelItemOptions;

/// <summary>A level has opened a part of the game, and a button leads there.</summary>
public sealed class SlideInPanelUnlockItemCtrl : SlideInPanelItemCtrl<SlideInPanelUnlockItemOptions>
{
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _info = null!;
    [Part] readonly TextBlock _level = null!;
    [Part] readonly Button _visitButton = null!;
    [Part] readonly Button _closeButton = null!;
    [Part] readonly Control _otherIcon = null!;
    [Part] readonly Control _spinIcon = null!;
    [Part] readonly Control _slotIcon = null!;
    [Part] readonly Control _sitNGoIcon = null!;
    [Part] readonly Control _showdownIcon = null!;
    [Part] readonly Control _clubIcon = null!;

    /// <summary>What is open now, by its name in the catalogue.</summary>
    string _Target => Items.instance.GetItem(Options!.targetItemId)?.name ?? "";

    public void OnClickVisitButton()
    {
        switch (_Target)
        {
            case "SLOT_MACHINE_1": UIController.ShowSlotMachineWindow(closeAllFrontWindow: true); break;
            case "SPIN_MACHINE_1": UIController.ShowSpinWheel(closeAllFrontWindow: true); break;
            case "TABLE_2_P5_SITNGO": _ShowTables("sit_n_go"); break;
            case "TABLE_1_P5_SD": _ShowTables("show_down"); break;
            // Clubs are opened only while the lobby's controls exist; otherwise no case matches
            // and the click just closes the panel.
            case "CLMML" when PokerLobbyControlsCtrl.instance is not null:
                UIController.CloseWindowsOverScene();
                UIController.ShowClans();
                break;
        }
        Close();
    }

    protected override void _SetOptions(SlideInPanelUnlockItemOptions options)
    {
        _level.Text = Term("lobby/user_level", ("userLevel", options.targetLevel));
        // _Target reads Options, not the parameter, so Options must already be set when this
        // method runs.
        var (icon, title, info, visit) = _Look(_Target);
        // This only turns the chosen icon on. The others have to start hidden in the view for a
        // single one to show.
        icon.IsVisible = true;
        _title.Text = Term(title);
        // An empty info key marks an unknown item. Text and button are then hidden, and the return
        // below skips building terms from a bare "notifications/" prefix.
        _info.IsVisible = _visitButton.IsVisible = info.Length > 0;
        if (info.Length == 0) return;
        _info.Text = Term("notifications/" + info);
        _visitButton.Content = Term("notifications/" + visit);
    }

    (Control Icon, string Title, string Info, string Visit) _Look(string name) => name switch
    {
        "SLOT_MACHINE_1" => (_slotIcon, "notifications/slot_machine", "slot_machine_unlock", "slot_machine_visit"),
        "SPIN_MACHINE_1" => (_spinIcon, "notifications/spin_wheel", "spin_wheel_unlock", "spin_wheel_visit"),
        "TABLE_2_P5_SITNGO" => (_sitNGoIcon, "notifications/sit_n_go", "sit_n_go_unlock", "sitngo_visit"),
        "TABLE_1_P5_SD" => (_showdownIcon, "notifications/showdown", "showdown_unlock", "showdown_visit"),
        "CLMML" => (_clubIcon, "notifications/club_join", "club_unlock", "club_visit"),
        _ => (_otherIcon, "notifications/feature_unlocked", "", ""),
    };

    protected override void OnCreated()
    {
        _visitButton.Click += (_, _) => OnClickVisitButton();
        _closeButton.Click += (_, _) => Close();
    }

    static void _ShowTables(string mode)
    {
        // Without a lobby there is no mode to select, so open windows are left alone and only the
        // panel closes.
        if (PokerLobbyCtrl.instance is not { } lobby) return;
        UIController.CloseWindowsOverScene();
        lobby.OnClickModeSelectionButton(mode);
    }
}
