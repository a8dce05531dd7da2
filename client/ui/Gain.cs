using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Ui;

/// <summary>What a reward brings: chips, tokens, or one beside the other.</summary>
public sealed class Gain : StackPanel
{
    public Gain() => (Orientation, Spacing) = (Orientation.Horizontal, 12);

    /// <param name="reward">By the server's keys.</param>
    public void Show(JsonObject? reward)
    {
        Children.Clear();
        foreach (var currency in new[] { Currency.Chips, Currency.Tokens })
        {
            if (JsonFields.ToLong(reward?[currency]) is not { } count || count == 0) continue;
            var amount = new Amount { Text = $"{count:N0}" };
            amount.Classes.Set("tokens", currency == Currency.Tokens);
            Children.Add(amount);
        }
    }
}
