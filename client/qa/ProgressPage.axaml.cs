/*
 * Shows bars and rings at fixed places, and buttons that animate them and a purse.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Progress and amounts", Order = 6)]
public partial class ProgressPage : UserControl
{
    const long Stake = 1_250_000;

    public ProgressPage()
    {
        InitializeComponent();
        ProgressCtrl[] all = [Bar, MoneyBar, ColourBar, Ring, MoneyRing, ColourRing];
        // Zip pairs by position and stops at the shorter list, so a new control needs its own
        // number.
        foreach (var (progress, place) in all.Zip([0.64, 0.38, 0.8, 0.7, 0.55, 0.4])) progress.progress = place;
        Run.Click += (_, _) => _Animate(all, 1);
        Back.Click += (_, _) => _Animate(all, 0);

        Purse.SetValue(2_480_500);
        Win.Click += (_, _) => Purse.AnimateValue(Purse.Value + Stake);
        // From 1,230,500 a loss would lead to -19,500, so the purse stops at 0.
        Lose.Click += (_, _) => Purse.AnimateValue(Math.Max(0, Purse.Value - Stake));
    }

    static void _Animate(ProgressCtrl[] all, double to)
    {
        foreach (var progress in all) progress.AnimateProgress(to, 2);
    }
}
