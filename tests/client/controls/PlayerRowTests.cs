using Avalonia;
using Avalonia.Automation.Peers;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Quillmoor.Tests;

public class PlayerRowTests
{
    [AvaloniaFact]
    public async Task Who_arrives_late_stands_in_his_own_row_only()
    {
        using var stage = new Stage();
        using var api = new ApiStub();
        var (used, waiting) = (_AddRow(stage), _AddRow(stage));
        _Know("8", "Noah");
        api.Answer("user/get_shared", """{"status": "s", "_lsui": [{"uid": "7", "info": {"n": "Freya"}}]}""");
        string Describe(UserBase user) => $"level of {user.userId}";

        used.Show("7", Describe);
        waiting.Show("7", Describe);
        Assert.Equal("", _Texts(waiting));
        used.Show("8", Describe);
        await stage.Until(() => waiting.Player is not null);

        Assert.Equal("Noah, level of 8", _Texts(used));
        Assert.Equal("Freya, level of 7", _Texts(waiting));
        waiting.Show("9"); // the server has never heard of him
        await stage.Until(() => _Texts(waiting) == Term("common/unknown"));
        Assert.Null(waiting.Player);
    }

    [AvaloniaFact]
    public void No_dot_is_left_where_a_line_breaks()
    {
        using var stage = new Stage();
        using var api = new ApiStub();
        var row = _AddRow(stage);
        row.Classes.Add("told");
        _Know("8", "Noah");
        string At(double width)
        {
            row.Width = width;
            row.Show("8", _ => "At Candle Corner · Chips 9.17M".Replace("s 9", "s\u00A09"));
            stage.Window.UpdateLayout();
            return _Texts(row).Replace('\u00A0', ' ');
        }

        string[] shown = [.. Enumerable.Range(0, 200).Select(step => At(400 - step)).Distinct()];
        Assert.Equal(["Noah, At Candle Corner · Chips 9.17M", "Noah, At Candle Corner\nChips 9.17M"], shown);
    }

    [AvaloniaFact]
    public void A_press_opens_the_profile_unless_it_is_meant_for_a_button_in_the_row()
    {
        using var stage = new Stage();
        using var api = new ApiStub();
        var layers = new WindowLayers();
        var block = new Button { Content = "Block" };
        var row = _AddRow(stage, block);
        stage.Root.Children.Add(layers);
        row.Show(_Know("8", "Noah"));
        stage.Window.UpdateLayout();
        var presses = 0;
        block.Click += (_, _) =>
        {
            presses++;
            block.IsEnabled = false;
        };

        _Press(block);
        _Press(block); // the second half of a double click
        Assert.Equal((1, null), (presses, MetroOverlayManager.instance.GetActiveWindow()));

        _Press(row.GetVisualDescendants().OfType<Avatar>().Single());
        Assert.Equal("profile_8", MetroOverlayManager.instance.GetActiveWindow()?.GetOptions()?.windowId);

        void _Press(Control control)
        {
            var place = control.TranslatePoint(new(control.Bounds.Width / 2, control.Bounds.Height / 2), stage.Window)!.Value;
            stage.Window.MouseDown(place, MouseButton.Left);
            stage.Window.MouseUp(place, MouseButton.Left);
        }
    }

    [AvaloniaFact]
    public void A_screen_reader_calls_a_face_by_its_name()
    {
        using var stage = new Stage();
        var face = new ProfileButtonCtrl();
        stage.Root.Children.Add(face);
        face.SetUser(_Know("8", "Noah"));

        Assert.Equal("Noah", ControlAutomationPeer.CreatePeerForElement(face.GetVisualDescendants().OfType<Button>().First()).GetName());
    }

    static PlayerRow _AddRow(Stage stage, Control? end = null)
    {
        var row = new PlayerRow { End = end, Width = 400 };
        stage.Root.Children.Add(row);
        row.Create();
        return row;
    }

    static UserBase _Know(string id, string name)
    {
        var user = new UserBase();
        user.InitData(new JsonObject { ["uid"] = id, ["info"] = new JsonObject { ["n"] = name } });
        UserStore.instance.AddUser(user);
        return user;
    }

    static string _Texts(PlayerRow row) => string.Join(", ", Stage.TextsOf(row));
}
