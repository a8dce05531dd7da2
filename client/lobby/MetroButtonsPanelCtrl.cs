/*
 * Fills the menu panel with the player's picture and name, shows the test button in development
 * builds alone, and passes the Tag of a clicked button to OnClickMetroButton.
 */
using Avalonia.Controls;
using Avalonia.Interactivity;

namespace Quillmoor.Lobby;

public sealed record MetroButtonsPanelOptions : WidgetItemOptions;

/// <summary>The menu of the game. Each button bears its id as Tag.</summary>
public sealed partial class MetroButtonsPanelCtrl : WidgetItemCtrl<MetroButtonsPanelOptions>
{
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly TextBlock _playerName = null!;
    [Part] readonly Button _fullScreenRow = null!;
    [Part] readonly Control _unitTestButton = null!;

    public static MetroButtonsPanelCtrl? instance => Shown<MetroButtonsPanelCtrl>();

    /// <summary>
    /// Clicks bubble up from the buttons, so this one handler serves those inside the panel. A new
    /// button needs a string as its Tag; without one _OnClick passes it over.
    /// </summary>
    protected override void OnCreated() => AddHandler(Button.ClickEvent, _OnClick);

    protected override void _SetOptions(MetroButtonsPanelOptions options)
    {
        _playerThumb.ShowPlayer(User.instance);
        RichText.Show(_playerName, RichText.Escape(User.instance.info.name));
        _unitTestButton.IsVisible = __Config.IS_DEV_BUILD;
        _UpdateFullScreenRow();
        Follow(AutoScale.OnScreenSizeUpdate, _UpdateFullScreenRow);
    }

    void _OnClick(object? sender, RoutedEventArgs e)
    {
        if (e.Source is Button { Tag: string buttonId }) OnClickMetroButton(buttonId);
    }
}
