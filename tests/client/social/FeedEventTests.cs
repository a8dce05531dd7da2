using Quillmoor.Session;
using Quillmoor.Social;

namespace Quillmoor.Tests;

public class FeedEventTests
{
    [AvaloniaTheory]
    [InlineData("""{"t":"lu","l":12}""", "<b>Mina reached level 12")]
    [InlineData("""{"t":"lu"}""", "<b>Mina reached a new level")]
    [InlineData("""{"t":"cmt","m":"Hi%20%3Cb%3Ethere"}""", "<b>Mina wrote on your wall: Hi <b>there")]
    [InlineData("""{"t":"prrpg","wt":"<i>"}""", "<b>Mina watched your replay: <i>")]
    [InlineData("""{"t":"rpgl","tbid":"0","winners":{"mina":{"c":12000},"me":{"c":"7"},"x":5}}""", "<b>Mina won 12,000 at  You won 7 at ")]
    [InlineData("""{"t":"rpgl"}""", "Nobody won")]
    [InlineData("""{"t":"clko","ou":"me","clid":"c"}""", "<b>Mina removed You from Night <i>Herons")]
    [InlineData("""{"t":"clmj","clid":"gone","n":"Old <i>Crows"}""", "<b>Mina joined Old <i>Crows")]
    [InlineData("""{"t":"sitngorw","tbid":"0","sitngo_rewards":{"0":{"uid":"me","r":2,"c":1500}}}""", "You won 1,500 chips for rank 2 at . ")]
    [InlineData("""{"t":"cllvup","clid":"c","cllv":5}""", "Night <i>Herons reached level 5")]
    [InlineData("""{"t":"unheard of"}""", "")]
    [InlineData("""{}""", "")]
    public void An_event_reads_like_a_sentence(string facts, string text)
    {
        using var client = new FreshClient();
        User.instance.userId = "me";
        UserStore.instance.ProcessSharedUserData((JsonArray)JsonNode.Parse("""[{"uid":"mina","info":{"n":"<b>Mina"}}]""")!);

        Clans.ClanStore.instance.ProcessSharedClanData((JsonArray)JsonNode.Parse("""[{"clid":"c","info":{"n":"Night <i>Herons"}}]""")!, isFullData: false);

        var line = new FeedEvent(new FeedEntry { Key = "1", Author = "mina", Facts = (JsonObject)JsonNode.Parse(facts)! }, FeedTypes.MiscEvents).Line;

        Assert.Equal(text, Ui.RichText.Strip(line?.Text));
    }

    [AvaloniaFact]
    public void A_reward_may_lack_everything_but_its_code()
    {
        using var client = new FreshClient();
        Assert.All(FeedReward.Codes, code => Assert.NotEqual("", FeedReward.Of(new FeedEntry { Key = "1", Facts = new JsonObject { ["t"] = code, ["dbup"] = 7 } }).Text));
        Assert.Equal("", FeedReward.Of(new FeedEntry { Key = "1" }).Text);
    }

    [AvaloniaFact]
    public void An_event_may_lack_everything_but_its_code()
    {
        using var client = new FreshClient();
        Assert.All(FeedEvent.Codes, code =>
            Assert.NotNull(new FeedEvent(new FeedEntry { Key = "1", Facts = new JsonObject { ["t"] = code, ["winners"] = 5, ["dbup"] = "x", ["bh"] = new JsonArray() } }, "").Line));
    }
}
