using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Ui;

/// <summary>What a reward brings, one beside the other: chips, tokens, chips for machines.</summary>
public sealed class Gain : StackPanel
{
    public Gain() => (Orientation, Spacing) = (Orientation.Horizontal, 12);

    /// <param name="reward">By the server's keys.</param>
    public void Show(JsonObject? reward)
    {
        Children.Clear();
        foreach (var currency in Currency.All)
        {
            if (reward.Long(currency) is not { } count || count == 0) continue;
            var amount = new Amount { Text = $"{count:N0}" };
            amount.Classes.Set("tokens", currency == Currency.Tokens);
            amount.Classes.Set("slots", currency == Currency.SlotChips);
            amount.Classes.Set("wheel", currency == Currency.SpinChips);
            Children.Add(amount);
        }
    }
}
