using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Profile;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

public class ProfileWindowTests
{
    [AvaloniaFact]
    public void A_deleted_player_has_a_profile_without_numbers()
    {
        using var stage = new Stage();
        using var api = new ApiStub();
        stage.Root.Children.Add(new WindowLayers());
        UIController.ShowProfile(_Player("7", """{"n": "Freya", "_del": 1, "tg": "Hello"}"""), "wall");
        for (var i = 0; i < 5; i++) stage.Pass(0.2);

        var window = MetroOverlayManager.instance.GetActiveWindow()!;
        Assert.Empty(window.GetVisualDescendants().OfType<ProfileTabsCtrl>());
        Assert.Equal(["*Unknown"], window.GetVisualDescendants().OfType<TextBlock>().Where(text => text.IsEffectivelyVisible && text.Text is { Length: > 0 }).Select(text => text.Text));
    }

    static UserBase _Player(string id, string info)
    {
        var user = new UserBase();
        user.InitData(new JsonObject { ["uid"] = id, ["info"] = JsonNode.Parse(info) });
        return user;
    }
}
