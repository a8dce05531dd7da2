using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Table.Seats;

/// <summary>
/// A player at the table. Classes: "right" on the right side, "large" where few players sit;
/// "acting", "folded", "allin", "away" and "won" tell what is going on.
/// </summary>
public sealed class Seat : Button
{
    public static readonly StyledProperty<int> FaceProperty = AvaloniaProperty.Register<Seat, int>(nameof(Face));
    public static readonly StyledProperty<IImage?> PictureProperty = AvaloniaProperty.Register<Seat, IImage?>(nameof(Picture));
    public static readonly StyledProperty<string> PlayerProperty = AvaloniaProperty.Register<Seat, string>(nameof(Player), "");
    public static readonly StyledProperty<string> ChipsProperty = AvaloniaProperty.Register<Seat, string>(nameof(Chips), "");
    public static readonly StyledProperty<string> CardsProperty = AvaloniaProperty.Register<Seat, string>(nameof(Cards), "");
    public static readonly StyledProperty<string?> MoveProperty = AvaloniaProperty.Register<Seat, string?>(nameof(Move));
    public static readonly StyledProperty<string?> MarkProperty = AvaloniaProperty.Register<Seat, string?>(nameof(Mark));
    public static readonly StyledProperty<string?> WordsProperty = AvaloniaProperty.Register<Seat, string?>(nameof(Words));
    public static readonly StyledProperty<object?> GiftProperty = AvaloniaProperty.Register<Seat, object?>(nameof(Gift));
    public static readonly StyledProperty<double> TimeLeftProperty = AvaloniaProperty.Register<Seat, double>(nameof(TimeLeft), 1);

    public int Face
    {
        get => GetValue(FaceProperty);
        set => SetValue(FaceProperty, value);
    }

    /// <summary>The player's own picture; without one the drawn face is shown.</summary>
    public IImage? Picture
    {
        get => GetValue(PictureProperty);
        set => SetValue(PictureProperty, value);
    }

    public string Player
    {
        get => GetValue(PlayerProperty);
        set => SetValue(PlayerProperty, value);
    }

    public string Chips
    {
        get => GetValue(ChipsProperty);
        set => SetValue(ChipsProperty, value);
    }

    /// <summary>"? ?" for hidden cards, "Jd 9s" for open ones, nothing after a fold.</summary>
    public string Cards
    {
        get => GetValue(CardsProperty);
        set => SetValue(CardsProperty, value);
    }

    /// <summary>What the player did last: "Call", "Raise".</summary>
    public string? Move
    {
        get => GetValue(MoveProperty);
        set => SetValue(MoveProperty, value);
    }

    /// <summary>"D" for the dealer button, or the letters of a blind.</summary>
    public string? Mark
    {
        get => GetValue(MarkProperty);
        set => SetValue(MarkProperty, value);
    }

    /// <summary>What the player has just said in the chat.</summary>
    public string? Words
    {
        get => GetValue(WordsProperty);
        set => SetValue(WordsProperty, value);
    }

    public object? Gift
    {
        get => GetValue(GiftProperty);
        set => SetValue(GiftProperty, value);
    }

    /// <summary>The part of the time to think that is left, from 1 to 0.</summary>
    public double TimeLeft
    {
        get => GetValue(TimeLeftProperty);
        set => SetValue(TimeLeftProperty, value);
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == PlayerProperty) AutomationProperties.SetName(this, RichText.Strip(Player));
        if (change.Property == CardsProperty) PseudoClasses.Set(":open", Cards.Length > 0 && !Cards.Contains('?'));
        if (change.Property == WordsProperty) PseudoClasses.Set(":talking", !string.IsNullOrEmpty(Words));
        if (change.Property == MarkProperty) PseudoClasses.Set(":dealer", Mark == "D");
        if (change.Property == TimeLeftProperty) PseudoClasses.Set(":hurry", TimeLeft < 0.25);
    }
}
