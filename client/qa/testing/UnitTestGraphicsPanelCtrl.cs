using Avalonia.Controls;

namespace Quillmoor.Qa.Testing;

/// <summary>The quality of the 3D scene: lowered by itself, or as the tester wants it.</summary>
public sealed class UnitTestGraphicsPanelCtrl : MetroWidgetItemCtrl
{
    [Part] readonly ToggleSwitch _showFPSToggle = null!;
    [Part] readonly ToggleSwitch _autoFPSToggle = null!;
    [Part] readonly TextBlock _levelText = null!;
    [Part] readonly Slider _levelSlider = null!;

    static FPSOptimizationManager _Quality => FPSOptimizationManager.instance;

    public void OnToggleAutoFPSOptimizer(bool selected)
    {
        if (selected) _Quality.SetPerformanceLevel(FPSOptimizationManager.FullQuality);
        User.instance.settings.autoFPS = selected;
        _Quality.SetActive(selected);
        _UpdateAllGraphicsSettings();
    }

    public void OnShowFPSTracker(bool selected) => User.instance.settings.UpdateLocalSettings("stdbgm", selected ? "1" : "0", deferedCommit: false);

    protected override void OnCreated()
    {
        (_showFPSToggle.IsChecked, _autoFPSToggle.IsChecked) = (User.instance.settings.enableDebugMode, _Quality.GetActive());
        _showFPSToggle.Click += (_, _) => OnShowFPSTracker(_showFPSToggle.IsChecked == true);
        _autoFPSToggle.Click += (_, _) => OnToggleAutoFPSOptimizer(_autoFPSToggle.IsChecked == true);
        _levelSlider.ValueChanged += (_, _) =>
        {
            if ((int)_levelSlider.Value != _Quality.GetPerformanceLevel()) _Quality.SetPerformanceLevel((int)_levelSlider.Value);
        };
        _Quality.OnApplyPerformanceLevel += _UpdateAllGraphicsSettings;
        this.WhenDestroyed(() => _Quality.OnApplyPerformanceLevel -= _UpdateAllGraphicsSettings);
        _UpdateAllGraphicsSettings();
    }

    void _UpdateAllGraphicsSettings()
    {
        (_levelSlider.Value, _levelSlider.IsEnabled) = (_Quality.GetPerformanceLevel(), !_Quality.GetActive());
        _levelText.Text = $"Quality {_Quality.GetPerformanceLevel()} of {FPSOptimizationManager.FullQuality}, {_Quality.GetFramesPerSeconds()} frames a second";
    }
}
