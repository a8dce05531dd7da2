using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.VisualTree;
using Quillmoor.Economy.Market;

namespace Quillmoor.Tests;

public sealed class MarketRulesTests
{
    static readonly Items.ItemConf _item = new(1, "PACK", [], new(1, "GROUP", [], null));

    [Theory]
    [InlineData(10, 0.5, 0, 5)] // who has nothing may dream of ten
    [InlineData(10, 0.25, 30, 2)] // halves go to the even number
    [InlineData(10, 0.75, 30, 8)]
    [InlineData(10, 0.5, 10_000, 250)] // never more than 500
    [InlineData(10, 1, 10_000, 500)]
    [InlineData(10, 0, 10_000, 1)]
    [InlineData(3, 1, 299, 99)]
    [InlineData(1, 1, long.MaxValue, 500)]
    public void The_slider_picks_a_number_of_packs(long price, double share, long tokens, long packs) =>
        Assert.Equal(packs, new TokenDeal(_item, price, "c", 50_000, 0).PacksAt(share, tokens));

    [AvaloniaFact]
    public void An_arrow_key_picks_a_little_more()
    {
        using var stage = new Stage();
        var deal = Util.CreateInstance(R.data.marketV1.MarketDealItem, stage.Root);
        var slider = deal.GetVisualDescendants().OfType<Slider>().Single();
        slider.Focus();

        stage.Window.KeyPressQwerty(PhysicalKey.ArrowRight, RawInputModifiers.None);

        Assert.InRange(slider.Value, 0.51, 0.6);
    }

    [Theory]
    [InlineData(0, 50, 0, 0, 0, "0", "First 50")]
    [InlineData(1, 50, 0, 0, 0, "0", "")]
    [InlineData(0, 0, 0, 0, 0, "0", "")]
    [InlineData(1, 50, 101, 20, 0, "0", "Repeat 20")]
    [InlineData(1, 50, 101, 90, 0, "0", "Repeat 60")]
    [InlineData(1, 50, 100, 20, 0, "0", "")]
    [InlineData(1, 50, 0, 0, 200, "2.5", "Sale 300, League 25")]
    [InlineData(0, 50, 0, 0, 0, "0.01", "First 50, League 1")]
    public void A_pack_brings_more_for_good_reasons(
        long purchases, long first, long repeatUntil, long repeat, long saleUntil, string percent, string expected)
    {
        var pack = new TokenPack(_item, "pack", 9.99m, 1000, 0, 60, 300, false, false);
        var bonuses = pack.BonusesFor(new(100, purchases, first, repeatUntil, repeat, saleUntil, decimal.Parse(percent)));
        Assert.Equal(expected, string.Join(", ", bonuses.Select(bonus => $"{bonus.Kind} {bonus.Tokens}")));
    }

    [Theory]
    [InlineData("friday=1.5,saturday=2,sunday=2", "2027-01-08", "1.5", "2027-01-10")] // a friday
    [InlineData("friday=1.5,saturday=2,sunday=2", "2027-01-10", "2", "2027-01-10")]
    [InlineData("friday=1.5,saturday=2,sunday=2", "2027-01-11", "1", null)]
    [InlineData("friday,saturday=0,sunday=-2,monday=", "2027-01-08", "1", null)]
    [InlineData("saturday=0", "2027-01-09", "1", null)]
    [InlineData("monday=2,tuesday=2,wednesday=2,thursday=2,friday=2,saturday=2,sunday=2", "2027-01-08", "2", "2027-01-14")]
    [InlineData(null, "2027-01-08", "1", null)]
    public void Some_days_multiply_the_piggy_bank(string? days, string today, string factor, string? lastDay)
    {
        var now = (long)Util.GetTimeElapsed(DateTime.Parse(today)) + 5000;
        Assert.Equal(decimal.Parse(factor), new BonusDays(days).FactorAt(now));
        if (lastDay is not null) Assert.Equal((long)Util.GetTimeElapsed(DateTime.Parse(lastDay)) + 86_399, new BonusDays(days).EndAt(now));
    }

    [Theory]
    [InlineData("$4.00", "$4", "$14.97")]
    [InlineData("$4.99", "$4.99", "$14.97")]
    [InlineData("4,00 €", "4 €", "14,97 €")]
    [InlineData("1.234,00 €", "1.234 €", "14,97 €")]
    [InlineData("1.000,00 EUR", "1.000 EUR", "14,97 EUR")]
    [InlineData("15.000 IDR", "15.000 IDR", "14.97 IDR")]
    [InlineData("₹1,00,000.00", "₹1,00,000", "₹14.97")]
    [InlineData("Free", "Free", "14.97")]
    public void A_price_stays_true_when_it_is_shortened(string price, string shortened, string former) =>
        Assert.Equal((shortened, former), (PriceText.Shorten(price), PriceText.Like(price, price[0] == '$' ? "$14.97" : "14.97")));
}
