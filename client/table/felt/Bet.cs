using Avalonia;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Table.Felt;

/// <summary>Chips on the felt with their sum: a bet, or with the class "pot" what can be won. One of many is "short".</summary>
public sealed class Bet : TemplatedControl
{
    public static readonly StyledProperty<long> ChipsProperty = AvaloniaProperty.Register<Bet, long>(nameof(Chips));
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<Bet, string?>(nameof(Title));

    public static readonly DirectProperty<Bet, string> SumProperty =
        AvaloniaProperty.RegisterDirect<Bet, string>(nameof(Sum), bet => bet.Sum);

    public long Chips
    {
        get => GetValue(ChipsProperty);
        set => SetValue(ChipsProperty, value);
    }

    /// <summary>"Pot", "Side pot".</summary>
    public string? Title
    {
        get => GetValue(TitleProperty);
        set => SetValue(TitleProperty, value);
    }

    /// <summary>The chips as they are written.</summary>
    public string Sum { get; private set => SetAndRaise(SumProperty, ref field, value); } = "0";

    public bool IsShort
    {
        get;
        set
        {
            field = value;
            Classes.Set("short", value);
            _Write();
        }
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == ChipsProperty) _Write();
    }

    void _Write() => Sum = IsShort ? Util.FormatNumber(Chips) : Util.FormatTableChips(Chips);
}
