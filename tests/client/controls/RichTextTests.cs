using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.VisualTree;

namespace Quillmoor.Tests.Controls;

public class RichTextTests
{
    [AvaloniaFact]
    public void Markup_becomes_runs_of_the_theme()
    {
        var label = _Show("You won <b><color=#FFA800FF>5,000</color></b><br/>in <size=18>Lantern Row</size>");

        var runs = label.Inlines!.OfType<Run>().ToArray();
        Assert.Equal(["You won ", "5,000", "in ", "Lantern Row"], runs.Select(run => run.Text));
        Assert.Equal(FontWeight.Bold, runs[1].FontWeight);
        Assert.Equal(Color.Parse("#FFD57E"), ((ISolidColorBrush)runs[1].Foreground!).Color);
        Assert.Equal(13, runs[3].FontSize);
        Assert.NotEqual(FontWeight.Bold, runs[2].FontWeight);
    }

    [AvaloniaTheory]
    [InlineData("<b>Otto</b>")]
    [InlineData("<color=red>Otto")]
    [InlineData("a < b <3 </b>")]
    public void What_a_player_wrote_is_never_read_as_markup(string name)
    {
        var label = _Show($"<b>{RichText.Escape(RichText.Escape(name))}</b> joined");

        Assert.Equal([name, " joined"], label.Inlines!.OfType<Run>().Select(run => run.Text));
        Assert.Equal($"{name} joined", RichText.Strip($"<b>{RichText.Escape(name)}</b> joined"));
    }

    [AvaloniaFact]
    public void No_words_can_stop_the_window()
    {
        const string Words = "\u2067\u2030\u001D\u2069";
        var (label, line) = (new TextBlock { Text = Words }, _Show($"<b>Otto</b>: {Words}"));
        var (button, input) = (new Button { Content = Words }, new TextBox { Text = Words });
        using var stage = new Stage();

        stage.Root.Children.AddRange([label, line, button, input]);
        stage.Pass(0.1);

        Assert.All(stage.Root.Children, view => Assert.True(view.IsMeasureValid));
    }

    [AvaloniaFact]
    public void Every_emoji_that_the_game_writes_is_drawn_by_it()
    {
        var files = Directory.EnumerateFiles(Path.Combine(Sources.Client, "assets", "texts"), "*.json", SearchOption.AllDirectories);
        string[] texts = [.. files.Select(File.ReadAllText), "\U0001F465\U0001F918"];
        var emojis = texts.SelectMany(text => text.EnumerateRunes()).Distinct()
            .Where(rune => rune.Value is >= 0x2600 and < 0x27C0 or >= 0x1F300)
            .Select(rune => $"{rune}")
            .ToArray();

        Assert.Contains("\U0001F465", emojis);
        Assert.DoesNotContain(emojis, emoji => TextPictures.FindEmoji(emoji) is null);
    }

    [AvaloniaFact]
    public void The_cursor_passes_an_emoji_that_is_written_at_once()
    {
        using var stage = new Stage();
        var input = new TextBox { Width = 300 };
        stage.Root.Children.Add(input);
        stage.Pass(0.1);
        input.Focus();
        foreach (var written in new[] { "G", "o", "\U0001FAB6" }) stage.Window.KeyTextInput(written);
        stage.Pass(0.1);
        var shown = input.GetVisualDescendants().OfType<InputPresenter>().Single();
        Assert.Single(shown.TextLayout.TextLines);
        Assert.Equal(shown.TextLayout.Width, shown.TextLayout.HitTestTextPosition(4).X); // it stands behind an emoji at the end
        stage.Window.KeyPressQwerty(PhysicalKey.End, RawInputModifiers.None);
        Assert.Equal(4, input.CaretIndex);
        stage.Window.KeyTextInput("!");
        stage.Pass(0.1);
        var words = shown.TextLayout;
        var widthOfEmoji = words.HitTestTextPosition(4).X - words.HitTestTextPosition(2).X;
        Assert.Equal(input.FontSize * 1.2, widthOfEmoji, 1); // as the game draws it, whatever the computer's fonts have
        stage.Window.KeyPressQwerty(PhysicalKey.ArrowLeft, RawInputModifiers.None);
        stage.Window.KeyPressQwerty(PhysicalKey.Backspace, RawInputModifiers.None);
        Assert.Equal(("Go!", 2), (input.Text, input.CaretIndex));
    }

    [AvaloniaFact]
    public void A_half_written_word_covers_no_hint_and_stays_when_a_button_is_pressed()
    {
        using var stage = new Stage();
        var (input, send) = (new TextBox { Width = 300, PlaceholderText = "Say something" }, new Button());
        stage.Root.Children.AddRange([input, send]);
        stage.Pass(0.1);
        var hint = input.GetVisualDescendants().OfType<TextBlock>().Single(text => text.Text == "Say something");
        input.Focus();
        Assert.True(hint.IsEffectivelyVisible);

        input.GetVisualDescendants().OfType<InputPresenter>().Single().PreeditText = "\uC548";
        Assert.False(hint.IsEffectivelyVisible);
        send.Focus();
        Assert.Equal("\uC548", input.Text);
    }

    [AvaloniaFact]
    public void Two_players_can_not_write_markup_together() =>
        Assert.Equal("Otto <b>Ida", RichText.Strip(RichText.Escape("Otto <") + RichText.Escape("b>Ida")));

    [AvaloniaFact]
    public void Plain_text_replaces_rich_text_and_flags_are_pictures()
    {
        var label = _Show("\U0001F1E9\U0001F1EA Otto");
        Assert.IsAssignableFrom<Image>(label.Inlines!.OfType<InlineUIContainer>().Single().Child);

        RichText.Show(label, "Otto");
        Assert.Equal("Otto", label.Text);
        Assert.Empty(label.Inlines!);
    }

    [AvaloniaTheory]
    [InlineData("Good \U0001F44D\U0001F3FD one", 1, "Good  one")] // a skin tone
    [InlineData("\u2764\uFE0F\u200D\U0001F525", 0, "\u2764\uFE0F\u200D\U0001F525")] // a burning heart is neither a heart nor a fire
    public void An_emoji_of_several_signs_is_one(string text, int pictures, string letters)
    {
        var label = _Show(text);

        Assert.Equal(pictures, label.Inlines!.OfType<InlineUIContainer>().Count());
        Assert.Equal(letters, pictures == 0 ? label.Text : string.Concat(label.Inlines!.OfType<Run>().Select(run => run.Text)));
    }

    [AvaloniaTheory]
    [InlineData("\u05E9\u05DC\u05D5\u05DD hello \U0001F600\U0001F602\U0001F609")] // after a word of the other direction
    [InlineData("\U0001F600\U0001F602 \U0001F609\U0001F60E \u05E9\u05DC\u05D5\u05DD")] // in groups
    public void Emojis_among_Hebrew_words_follow_each_other_to_the_left(string text)
    {
        var label = new TextBlock();
        RichText.ShowWritten(label, text);
        var window = new Window { Content = label };
        window.Show();

        var emojis = label.Inlines!.OfType<InlineUIContainer>().Select(emoji => emoji.Child);
        var places = emojis.Select(emoji => emoji.TranslatePoint(default, window)!.Value.X).ToArray();
        window.Close();
        Assert.Equal(places.OrderDescending(), places);
        Assert.Distinct(places);
    }

    [AvaloniaFact]
    public void Pictures_grow_with_the_letters()
    {
        var label = _Show("Otto \U0001F44D");
        double Height() => label.Inlines!.OfType<InlineUIContainer>().Single().Child.Height;
        var before = Height();

        label.FontSize *= 2;

        Assert.Equal(before * 2, Height());
    }

    [AvaloniaTheory]
    [InlineData(300)]
    [InlineData(5)] // less than the flag takes
    public void A_hidden_label_with_a_flag_does_not_end_all_drawing(double room)
    {
        var label = _Show("Otto \U0001F1E9\U0001F1EA");
        var window = new Window { Content = new StackPanel { Children = { label }, Width = room } };
        window.Show();
        window.CaptureRenderedFrame();

        label.IsVisible = false;
        RichText.Show(label, "Ida \U0001F1E9\U0001F1EA");
        window.CaptureRenderedFrame();

        window.Close();
    }

    static TextBlock _Show(string markup)
    {
        var label = new TextBlock();
        RichText.Show(label, markup);
        return label;
    }
}
