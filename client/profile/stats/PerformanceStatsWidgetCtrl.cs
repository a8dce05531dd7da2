/*
 * Turns the raw move counts of a player into shares and draws them as bars, rings and percentages.
 * Of does the sums, and Share keeps each result between 0 and 1 and avoids dividing by zero. The
 * control derives two more shares, for hands won and all-ins, and lays out the fold bar by the
 * stage at which the player folded.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Stats;

/// <summary>How somebody plays. Shares run from 0 to 1.</summary>
public sealed record PerformanceStatsWidgetOptions : WidgetItemOptions
{
    /// <summary>0 for who always folds, 1 for who never does.</summary>
    public double aggression { get; init; }
    /// <summary>
    /// The percentages are shares from 0 to 1, while raiseHands and foldHands are plain counts,
    /// shown in the tooltips of the rings.
    /// </summary>
    public double raisePercentage { get; init; }
    public double raiseHands { get; init; }
    public double foldPercentage { get; init; }
    public double foldHands { get; init; }
    public double preFlopFoldPercentage { get; init; }
    public double flopFoldPercentage { get; init; }
    public double turnFoldPercentage { get; init; }
    public double riverFoldPercentage { get; init; }
    public double handsPlayed { get; init; }
    public double handsWon { get; init; }
    public double allIn { get; init; }

    /// <summary>
    /// With 30 calls, 15 raises, 5 all-ins, folds of 10, 20, 12 and 8 and 80 hands played, calls
    /// and folds are 50 each: aggression is 0.5, raisePercentage 0.1875, foldPercentage 0.625 and
    /// preFlopFoldPercentage 10 / 50 = 0.2.
    /// </summary>
    public static PerformanceStatsWidgetOptions Of(User.Stats stats)
    {
        // Raises and all-ins count as staying in, just like calls, so aggression sets these three
        // against the folds.
        var calls = stats.moveCall + stats.moveRaise + stats.moveAllIn;
        // The four stages are divided by this sum and not by the hands played, so their shares add
        // up to 1 once there is a fold.
        var folds = stats.moveFold0 + stats.moveFold1 + stats.moveFold2 + stats.moveFold3;
        return new()
        {
            aggression = Share(calls, calls + folds),
            raisePercentage = Share(stats.moveRaise, stats.handsPlayed),
            raiseHands = stats.moveRaise,
            foldPercentage = Share(folds, stats.handsPlayed),
            foldHands = folds,
            preFlopFoldPercentage = Share(stats.moveFold0, folds),
            flopFoldPercentage = Share(stats.moveFold1, folds),
            turnFoldPercentage = Share(stats.moveFold2, folds),
            riverFoldPercentage = Share(stats.moveFold3, folds),
            handsPlayed = stats.handsPlayed,
            handsWon = stats.handsWon,
            allIn = stats.moveAllIn,
        };
    }

    /// <summary>Never more than the whole: who raises twice in a hand has still raised in one hand only.</summary>
    public static double Share(double part, double whole) => whole < 1 ? 0 : Math.Min(part / whole, 1);
}

/// <summary>Careful or bold, and the numbers that say so.</summary>
public sealed class PerformanceStatsWidgetCtrl : WidgetItemCtrl<PerformanceStatsWidgetOptions>
{
    [Part] readonly ProgressBar _playerTypeBar = null!;
    [Part] readonly TextBlock _handsPlayed = null!;
    [Part] readonly TextBlock _handsWon = null!;
    [Part] readonly TextBlock _allIn = null!;
    [Part] readonly ProgressBar _raiseRing = null!;
    [Part] readonly TextBlock _raiseFrequency = null!;
    [Part] readonly ProgressBar _foldRing = null!;
    [Part] readonly TextBlock _foldFrequency = null!;
    [Part] readonly Grid _foldBar = null!;
    [Part] readonly TextBlock _preFlopFoldPercent = null!;
    [Part] readonly TextBlock _flopFoldPercent = null!;
    [Part] readonly TextBlock _turnFoldPercent = null!;
    [Part] readonly TextBlock _riverFoldPercent = null!;

    protected override void _SetOptions(PerformanceStatsWidgetOptions options)
    {
        _playerTypeBar.Value = options.aggression;
        _handsPlayed.Text = $"{options.handsPlayed:N0}";
        _handsWon.Text = _Percent(PerformanceStatsWidgetOptions.Share(options.handsWon, options.handsPlayed));
        _allIn.Text = _Percent(PerformanceStatsWidgetOptions.Share(options.allIn, options.handsPlayed));
        (_raiseRing.Value, _raiseFrequency.Text) = (options.raisePercentage, _Percent(options.raisePercentage));
        (_foldRing.Value, _foldFrequency.Text) = (options.foldPercentage, _Percent(options.foldPercentage));
        ToolTip.SetTip(_raiseRing, _Count("profile_panel/raises", options.raiseHands));
        ToolTip.SetTip(_foldRing, _Count("profile_panel/folds", options.foldHands));

        // The order of stages must be the same here, in texts and in the columns of _foldBar,
        // since one index serves all three.
        double[] folds =
        [
            options.preFlopFoldPercentage, options.flopFoldPercentage, options.turnFoldPercentage, options.riverFoldPercentage,
        ];
        TextBlock[] texts = [_preFlopFoldPercent, _flopFoldPercent, _turnFoldPercent, _riverFoldPercent];
        foreach (var (i, share) in folds.Index())
        {
            texts[i].Text = _Percent(share);
            // Star widths split the bar in proportion: shares of 0.2, 0.4, 0.24 and 0.16 take that
            // much of it. Without folds the shares are all 0, so each column gets 1 and the bar
            // shows four equal parts.
            _foldBar.ColumnDefinitions[i].Width = new GridLength(options.foldHands == 0 ? 1 : share, GridUnitType.Star);
        }
    }

    /// <summary>
    /// Math.Round takes a half to the even number, so 0.625 gives 62%. Since each share is rounded
    /// alone, the four fold texts need not add up to 100: shares of a third each give 33, 33 and
    /// 33.
    /// </summary>
    static string _Percent(double share) => $"{Math.Round(share * 100):0}%";

    static string _Count(string term, double count) =>
        Term(term, ("0", $"{count:N0}"));
}
