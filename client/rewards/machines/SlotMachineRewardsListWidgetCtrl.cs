/*
 * Builds the slot machine's pay table and lights up the row that a spin has won. Setting the
 * options makes one row for each line, so a prize with several lines has several rows. Show then
 * looks for the drawn line among them.
 */
using Avalonia;
using Avalonia.Controls;
using Material.Icons;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Machines;

public sealed record SlotMachineRewardsListWidgetOptions(CasinoMachine Machine) : WidgetItemOptions;

/// <summary>What each line of symbols wins, the largest prize first.</summary>
public sealed class SlotMachineRewardsListWidgetCtrl : WidgetItemCtrl<SlotMachineRewardsListWidgetOptions>
{
    [Part] readonly StackPanel _list = null!;

    /// <summary>
    /// Goes with the children of _list: both are emptied and filled together.
    /// </summary>
    readonly List<(Items.ItemConf Prize, string[] Line, SlotMachineRewardsItemCtrl Row)> _rows = [];

    /// <summary>Lights up the line that has won; none puts it out.</summary>
    public void Show(SpinResult? result)
    {
        foreach (var (_, _, row) in _rows) row.Classes.Remove("won");
        if (result is null) return;
        // The prize alone isn't enough, as it may have several lines. When nothing matches, Find
        // gives an empty tuple whose Row is null.
        var won = _rows.Find(row => row.Prize == result.Prize && IsDrawn(row.Line)).Row;
        won?.Classes.Add("won");
        // Grown by the row's height above and below, so that its neighbours scroll into view with
        // it.
        won?.BringIntoView(new Rect(won.Bounds.Size).Inflate(new Thickness(0, won.Height)));

        bool IsDrawn(string[] line) => line.Zip(result.Stops).All(place => place.First == "*" || place.First == $"{place.Second}");
    }

    protected override void _SetOptions(SlotMachineRewardsListWidgetOptions options)
    {
        Util.DestroyChildren(_list);
        _rows.Clear();
        foreach (var prize in options.Machine.Prizes.Reverse())
        {
            foreach (var line in prize.Lines)
            {
                var row = Util.CreateInstance(R.data.metaGame.SlotMachineRewardsItem, _list);
                row.SetOptions(new SlotMachineRewardsItemOptions(line, prize));
                _rows.Add((prize.Item, line, row));
            }
        }
    }
}

public sealed record SlotMachineRewardsItemOptions(IReadOnlyList<string> OrderedImageIndices, MachinePrize Prize) : WidgetItemOptions;

/// <summary>A line of symbols with its prize.</summary>
public sealed class SlotMachineRewardsItemCtrl : WidgetItemCtrl<SlotMachineRewardsItemOptions>
{
    /// <summary>
    /// The place in this array is the number in a prize's line. Each word must be a name in Symbol,
    /// or parsing throws.
    /// </summary>
    static readonly Symbol[] _symbols = [.. SlotItemUVRoller.Symbols.Split(' ').Select(Enum.Parse<Symbol>)];

    [Part] readonly StackPanel _orderedImages = null!;
    [Part] readonly TextBlock _chipsRewarded = null!;

    protected override void _SetOptions(SlotMachineRewardsItemOptions options)
    {
        _orderedImages.Children.Clear();
        foreach (var symbol in options.OrderedImageIndices)
        {
            // Only 0 to 6 name a symbol; "*" and anything else become an asterisk.
            _orderedImages.Children.Add(int.TryParse(symbol, out var index) && index >= 0 && index < _symbols.Length
                ? new SymbolArt { Symbol = _symbols[index] }
                : new PathIcon { Data = Icon.Draw(MaterialIconKind.Asterisk) });
        }
        _chipsRewarded.Text = options.Prize.Item.locale.name is { Length: > 0 } name ? name : $"{options.Prize.Chips:N0}";
    }
}
