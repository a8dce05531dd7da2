using Quillmoor.Server.Poker;

namespace Quillmoor.Tests.Poker;

public sealed class HouseMindTests
{
    [Theory]
    [InlineData(2)]
    [InlineData(5)]
    [InlineData(9)]
    public void House_players_keep_the_rules_and_win_from_one_who_always_calls(int players)
    {
        var random = new Random(3);
        HouseMind[] minds = [.. Enumerable.Range(0, players).Select(i => new HouseMind("npc:" + (30001 + i), random))];
        var order = new BlindOrder();
        long won = 0;
        for (int i = 0; i < 600; i++)
        {
            int[] deck = [.. Enumerable.Range(1, Cards.Count)];
            random.Shuffle(deck);
            (int, long)[] stacks = [.. Enumerable.Range(0, players).Select(seat => (seat, 5000L))];
            var hand = new Hand(new HandRules(25, 50), stacks, order.Next([.. Enumerable.Range(0, players)], new HashSet<int>()), deck);
            while (hand.Result == null)
            {
                if (hand.ToAct < 0)
                {
                    hand.OpenRound();
                }
                else if (hand.ToAct == 0)
                {
                    hand.Act(0, MoveKind.Call);
                }
                else
                {
                    HouseMind.Decision decision = minds[hand.ToAct].Decide(hand, 25);
                    Assert.InRange(decision.Thinking.TotalSeconds, 0.5, 10);
                    Assert.NotNull(hand.Act(hand.ToAct, decision.Move, decision.Chips));
                }
            }

            won += 5000 - hand.Player(0)!.Chips;
        }

        Assert.True(won > 0, $"{won}");
    }
}
