using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Tests.Controls;

public class TabsTests
{
    [AvaloniaFact]
    public void A_tab_shows_its_widgets_and_takes_those_of_the_last_one_away()
    {
        using var stage = new Stage();
        var tabs = _Add(stage, [_Tab("a", "one", "two"), _Tab("b", "three"), _Tab("c")]);
        Assert.Equal(0, tabs.GetSelectedIndex());
        stage.Pass(0.15);
        Assert.Equal(["one"], _Shown(tabs));
        stage.Pass(0.5);
        Assert.Equal(["one", "two"], _Shown(tabs));
        stage.Shoot("tabs");

        tabs.SelectButton("b");
        stage.Pass(0.5);
        Assert.Equal(["three"], _Shown(tabs));
        stage.Shoot("tabs-b");

        // selecting it again makes its widgets anew, and the old ones never come back
        tabs.SelectButton("a");
        tabs.SelectButton("b");
        stage.Pass(1);
        Assert.Equal(["three"], _Shown(tabs));
    }

    [AvaloniaFact]
    public void The_last_button_marked_selected_wins_and_an_empty_set_selects_nothing()
    {
        using var stage = new Stage();
        var selected = new List<int>();
        var set = Util.CreateInstance(R.data.coreComponents.ButtonSet, stage.Root);
        set.OnButtonSelect += (index, _) => selected.Add(index);

        set.SetOptions(new ButtonSetOptions { buttonTemplate = R.data.coreComponents.ButtonSetButton });
        Assert.Equal(-99, set.GetSelectedIndex());

        set.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.ButtonSetButton,
            buttons = [new() { text = "A" }, new() { text = "B", selected = true }, new() { text = "C", selected = true }],
        });
        Assert.Equal([2], selected);
    }

    [AvaloniaFact]
    public void The_highlight_finds_a_selected_button_that_is_made_later()
    {
        using var stage = new Stage();
        var set = Util.CreateInstance(R.data.coreComponents.ButtonSet, stage.Root);
        foreach (var count in new[] { 1, 9 })
        {
            var buttons = Enumerable.Range(1, count)
                .Select(number => new ButtonSetButtonOptions { text = $"{number}", selected = number == count });
            set.SetOptions(new ButtonSetOptions { buttonTemplate = R.data.coreComponents.ButtonSetButton, buttons = [.. buttons] });
            for (var i = 0; i < 30; i++)
            {
                stage.Pass(0.02);
                stage.Window.UpdateLayout();
            }
        }

        var highlight = set.GetVisualDescendants().OfType<Border>().Single(border => border.Name == "SlideButton");
        Assert.Equal(set.GetVisualDescendants().OfType<ButtonSetButtonCtrl>().Last().Bounds.X, Pose.Of(highlight).Position.X);
    }

    [AvaloniaFact]
    public void Clicks_count_once_in_the_time_of_the_lock_and_cycle_where_asked()
    {
        using var stage = new Stage();
        var set = Util.CreateInstance(R.data.coreComponents.ButtonSet, stage.Root);
        set.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.ButtonSetButton, defferedInit = false, defferedRefresh = false,
            toggleButtonMode = true, mutliClickLockDuration = 1,
            buttons = [new() { text = "A" }, new() { text = "B" }, new() { text = "C" }],
        });
        var row = set.GetVisualDescendants().OfType<ButtonSetButtonCtrl>().First();
        List<int> selected = [];
        foreach (var pause in new[] { 0, 0.4, 0.8, 1.2, 1.2 })
        {
            stage.Pass(pause);
            row.OnClickButton();
            selected.Add(set.GetSelectedIndex());
        }
        Assert.Equal([1, 1, 2, 0, 1], selected);

        Assert.False(set.OnDrag(5));
        Assert.True(set.OnDrag(20));
        Assert.Equal(2, set.GetSelectedIndex());
    }

    [AvaloniaFact]
    public void A_badge_follows_its_count()
    {
        using var stage = new Stage();
        var tabs = _Add(stage, [_Tab("a"), _Tab("gifts")]);
        var badge = tabs.GetVisualDescendants().OfType<TextBlock>().Last(text => text.Name == "NotificationText");

        tabs.UpdateTabBadge("gifts", 120);
        Assert.True(badge.IsEffectivelyVisible);
        Assert.Equal("120", badge.Text);

        tabs.UpdateTabBadge("gifts", 0);
        Assert.False(badge.IsEffectivelyVisible);
    }

    static TabsWidgetCtrl _Add(Stage stage, TabsWidgetTabOptions[] buttons)
    {
        var tabs = Util.CreateInstance(R.data.coreComponents.TabsWidget, stage.Root);
        tabs.SetOptions(new TabsWidgetOptions { buttons = buttons, buttonTemplate = R.data.coreComponents.TabsWidgetTab });
        stage.Pass(0);
        return tabs;
    }

    static TabsWidgetTabOptions _Tab(string id, params string[] widgets) =>
        new() { buttonId = id, text = $"Tab {id}", widgets = [.. widgets.Select(_Widget)] };

    static ClosableWindowOptionsWidget _Widget(string text) =>
        new(R.data.coreComponents.ToggleButton, new ToggleButtonOptions { defaultValue = text });

    static IEnumerable<string?> _Shown(TabsWidgetCtrl tabs) => tabs.GetVisualDescendants().OfType<ToggleButtonCtrl>()
        .Select(widget => (((BaseComponent)widget).GetOptions() as ToggleButtonOptions)?.defaultValue);
}
