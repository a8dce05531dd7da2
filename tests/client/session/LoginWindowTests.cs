using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;
using Quillmoor.Net;
using Quillmoor.Session;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class LoginWindowTests
{
    [AvaloniaFact]
    public async Task A_guest_signs_in_with_one_press_and_is_known_at_the_next_start()
    {
        using var stage = new Stage();
        using var api = new ApiStub();
        api.Answer("accounts/get_temp_uidkey", """{"status":"s","UIDKey":"abc123"}""");
        stage.Root.Children.Add(new WindowLayers());
        string? session = null;

        Login.instance.Init(text => session = text);
        stage.Pass(1);
        stage.Shoot("login");
        _Press(stage, "DeviceLoginButton");
        await stage.Until(() => session is not null);

        var token = SecureHash.sha256("abc123", DeploymentSettings.Get("deviceLoginKey"));
        Assert.Equal($"uu:abc123::{token}::", session);
        string? restored = null;
        new Login().Init(text => restored = text);
        Assert.Equal(session, restored);
    }

    static void _Press(Stage stage, string name)
    {
        var button = stage.Root.GetVisualDescendants().OfType<Button>().Single(button => button.Name == name);
        Assert.True(button.IsEffectivelyEnabled && button.IsEffectivelyVisible);
        button.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
    }
}
