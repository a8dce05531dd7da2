/*
 * Builds a gallery page with a button for each way of showing a reward, using made-up amounts. The
 * constructor adds the buttons in display order, and each opens its window anew on every click.
 */
using Avalonia.Controls;
using Quillmoor.Qa;

namespace Quillmoor.Rewards;

/// <summary>Shows every kind of reward.</summary>
[GalleryPage("Windows", "Rewards", Order = 10)]
public sealed class RewardsPage : WrapPanel
{
    public RewardsPage()
    {
        (ItemSpacing, LineSpacing) = (8, 8);
        _Add("Chips", () => UIController.ShowStatsCollectWindow(_Reward("Daily bonus", new() { ["c"] = 25_000 })));
        // 20 tokens divided by 1000 per particle give 0, which StatsCollectWindowCtrl raises to
        // its minimum of 5 particles.
        _Add("Tokens", () => UIController.ShowStatsCollectWindow(_Reward("Thank you", new() { ["sc"] = 20 })));
        _Add("All and a bonus", () => UIController.ShowStatsCollectWindow(
        [
            _Reward("Day 7", new() { ["c"] = 25_000, ["sc"] = 5, ["slc"] = 2, ["spc"] = 1 }),
            _Reward("League bonus", new() { ["c"] = 2_500 }),
        ]));
        _Add("With a picture", () => UIController.ShowStatsCollectWindowWithSprite(
            [_Reward("League reward", new() { ["c"] = 300_000 })], R.data.spriteCollection_Icons.GetSprite("Trophy")));
        // Asks for the second window without waiting for the first, to show how they follow each
        // other.
        _Add("Two in a row", () =>
        {
            UIController.ShowStatsCollectWindow(_Reward("First", new() { ["c"] = 1_000 }));
            UIController.ShowStatsCollectWindow(_Reward("Second", new() { ["c"] = 2_000 }));
        });
    }

    static StatsCollectReward _Reward(string title, JsonObject amounts) => new(title, null, amounts);

    void _Add(string name, Action open)
    {
        var button = new Button { Content = name };
        button.Click += (_, _) => open();
        Children.Add(button);
    }
}
