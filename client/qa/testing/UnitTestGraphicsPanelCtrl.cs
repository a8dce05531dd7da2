/*
 * Lets a tester hand the scene's quality to FPSOptimizationManager or set three features by hand
 * through DealerQuality.Chosen. Clicks write to these two, and _UpdateAllGraphicsSettings reads
 * the result back into the controls. It also runs whenever the manager applies a level, so the
 * panel follows changes that it did not cause.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Dealer;

namespace Quillmoor.Qa.Testing;

/// <summary>The quality of the 3D scene: lowered by itself, or as the tester wants it.</summary>
public sealed class UnitTestGraphicsPanelCtrl : MetroWidgetItemCtrl
{
    /// <summary>
    /// The marked fields start as null and must be filled before OnCreated, which uses them at
    /// once.
    /// </summary>
    [Part] readonly ToggleSwitch _showFPSToggle = null!;
    [Part] readonly ToggleSwitch _autoFPSToggle = null!;
    [Part] readonly ToggleButton _lightToggle = null!;
    [Part] readonly ToggleButton _gleamToggle = null!;
    [Part] readonly ToggleButton _antiAliasingToggle = null!;
    [Part] readonly TextBlock _levelText = null!;

    static FPSOptimizationManager _Quality => FPSOptimizationManager.instance;

    public void OnToggleAutoFPSOptimizer(bool selected)
    {
        if (selected)
        {
            // Drops the tester's choice and returns to full quality before the manager is switched
            // on, so that it starts from the top. Switching off skips this and leaves both as they
            // are.
            DealerQuality.Chosen = null;
            _Quality.SetPerformanceLevel(FPSOptimizationManager.FullQuality);
        }
        User.instance.settings.autoFPS = selected;
        _Quality.SetActive(selected);
        _UpdateAllGraphicsSettings();
    }

    public void OnShowFPSTracker(bool selected) =>
        User.instance.settings.UpdateLocalSettings("stdbgm", selected ? "1" : "0", deferedCommit: false);

    protected override void OnCreated()
    {
        (_showFPSToggle.IsChecked, _autoFPSToggle.IsChecked) = (User.instance.settings.enableDebugMode, _Quality.GetActive());
        _showFPSToggle.Click += (_, _) => OnShowFPSTracker(_showFPSToggle.IsChecked == true);
        _autoFPSToggle.Click += (_, _) => OnToggleAutoFPSOptimizer(_autoFPSToggle.IsChecked == true);
        // Click is raised by the user and not by setting IsChecked in code, so a refresh of the
        // toggles is not taken for a choice.
        foreach (var toggle in new[] { _lightToggle, _gleamToggle, _antiAliasingToggle }) toggle.Click += (_, _) => _Choose();
        _Quality.OnApplyPerformanceLevel += _UpdateAllGraphicsSettings;
        // The manager's event would otherwise keep the destroyed panel alive and go on updating
        // it.
        this.WhenDestroyed(() => _Quality.OnApplyPerformanceLevel -= _UpdateAllGraphicsSettings);
        _UpdateAllGraphicsSettings();
    }

    /// <summary>
    /// Starts from the quality in force, so whatever the three toggles do not cover keeps its
    /// present value.
    /// </summary>
    void _Choose() => DealerQuality.Chosen = DealerQuality.Now with
    {
        HasSideLight = _lightToggle.IsChecked == true,
        HasGleam = _gleamToggle.IsChecked == true,
        IsSmooth = _antiAliasingToggle.IsChecked == true,
    };

    void _UpdateAllGraphicsSettings()
    {
        var now = DealerQuality.Now;
        (_lightToggle.IsChecked, _gleamToggle.IsChecked, _antiAliasingToggle.IsChecked) = (now.HasSideLight, now.HasGleam, now.IsSmooth);
        // The three features can be set by hand only while the automatic control is off.
        _lightToggle.IsEnabled = _gleamToggle.IsEnabled = _antiAliasingToggle.IsEnabled = !_Quality.GetActive();
        // The frame rate is the one at the last refresh; it does not run along by itself.
        _levelText.Text = $"Quality {_Quality.GetPerformanceLevel()} of {FPSOptimizationManager.FullQuality}, "
            + $"{_Quality.GetFramesPerSeconds()} frames a second";
    }
}
