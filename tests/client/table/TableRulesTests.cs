using Quillmoor.Table;

namespace Quillmoor.Tests.Table;

public class TableRulesTests
{
    static PokerRoom.PlayerOptions _Options(long most, long call = 0, long raised = 0, string action = "cl") => new()
    {
        action = action, maxRaiseAmount = most, callAmount = call, biggestRaiseDelta = raised,
    };

    [Theory]
    [InlineData(6, 4, "2 3 4 5 0 1")]
    [InlineData(5, 2, "6 7 0 2 3")]
    [InlineData(9, -1, "0 1 2 3 4 5 6 7 8")]
    public void The_viewer_sits_in_front_and_the_others_follow_clockwise(int count, int viewer, string positions)
    {
        var map = new SeatMap(count, viewer);
        Assert.Equal(positions, string.Join(' ', Enumerable.Range(0, count).Select(map.PositionOf)));
    }

    [Theory]
    [InlineData(100, 10_000, 0.5, 5050)]
    [InlineData(100, 10_000, 0.95, 10_000)]
    [InlineData(100, 130, 0.5, 130)]
    [InlineData(150, 150, 0, 150)]
    [InlineData(1_000_000_000, 9_999_999_999, 0, 1_000_000_000)]
    public void The_slider_moves_in_small_blinds_and_ends_all_in(long minimum, long maximum, double slider, long amount) =>
        Assert.Equal(amount, new RaiseLimits(minimum, maximum, Step: 50).AmountAt(slider));

    [Theory]
    [InlineData(10_000, 0, 0, 10_000, "500 1000")]
    [InlineData(250, 0, 0, 5000, "200 250")]
    [InlineData(5000, 300, 200, 1200, "700 1100")]
    [InlineData(150, 0, 0, 120, "150")] // twice the blind is more than he has
    [InlineData(1000, 300, 0, 800, "500 800")] // a raise of nothing would be a call
    public void Quick_raises_never_ask_for_more_than_the_player_has(long most, long call, long raised, long others, string amounts) =>
        Assert.Equal(amounts, string.Join(' ', QuickRaise.For(_Options(most, call, raised), bigBlind: 100, others).Select(raise => raise.Amount)));

    [Theory]
    [InlineData("cl", 500, 200, true)]
    [InlineData("cl", 200, 200, false)] // the others are all-in, or a short all-in has not opened the betting again
    [InlineData("ch", 500, 0, true)]
    [InlineData("ali", 500, 0, false)]
    public void A_raise_is_offered_only_where_it_is_allowed(string action, long most, long call, bool isAllowed) =>
        Assert.Equal(isAllowed, RaiseLimits.MayRaise(_Options(most, call, action: action)));

    [AvaloniaFact]
    public void The_slider_begins_anew_with_each_turn()
    {
        using var stage = new Stage();
        var slider = Util.CreateInstance(R.data.poker.PokerRaiseSlider, stage.Root);
        slider.SetOptions(new PokerRaiseSliderOptions(new RaiseLimits(100, 5000, 50), Pot: 300));
        slider.SetRaiseValue(4000);
        slider.SetOptions(new PokerRaiseSliderOptions(new RaiseLimits(200, 5000, 50), Pot: 300));
        Assert.Equal(200, slider.RaiseValue);
    }

    [Theory]
    [InlineData(1000, 10_000, 50, 0.5, 5500)]
    [InlineData(1000, 10_000, 50, 0.33, 3950)]
    [InlineData(1020, 10_000, 50, 0, 1020)]
    [InlineData(500, 500, 0, double.NaN, 500)]
    [InlineData(550_000_000, 5_550_000_000, 50_000_000, 1, 5_550_000_000)]
    public void A_buy_in_is_a_number_of_small_blinds_within_the_limits(long minimum, long maximum, long smallBlind, double slider, long amount) =>
        Assert.Equal(amount, new BuyInRules(minimum, maximum, smallBlind).AmountAt(slider));

    [Fact]
    public void A_private_table_takes_buddy_chips_first() => Assert.Equal((2000, 1000, 2000), BuyInRules.Pay(5000, buddyChips: 2000, chips: 1000));

    [Theory]
    [InlineData("PAIR", "13 26 1 2 3", "13 26")]
    [InlineData("TWO_PAIR", "1 14 2 15 3", "1 14 2 15")]
    [InlineData("HIGH_CARD", "1 13 3 4 5", "13")]
    [InlineData("FLUSH", "1 2 3 4 6", "1 2 3 4 6")]
    public void Only_the_cards_that_make_the_hand_are_lit(string hand, string cards, string lit) =>
        Assert.Equal(lit, string.Join(' ', WinningCards.Of([.. cards.Split(' ').Select(int.Parse)], hand)));
}
