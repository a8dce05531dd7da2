using Quillmoor.Net;
using Quillmoor.Session;

namespace Quillmoor.Tests;

public sealed class SharedStateTests : IDisposable
{
    readonly Stage _stage = new();
    readonly ApiStub _api = new();
    readonly List<string> _heard = [];

    public SharedStateTests()
    {
        User.instance.userId = "1";
        UserStore.instance.AddUser(User.instance);
        SharedState.On("_test", (value, news) => _heard.Add($"{value} of {news.Path} {news.Parameters.GetValueOrDefault("day")}: {User.instance.stats.cash}"));
        SharedState.Applied += _Hear;
        SharedState.Applied += _Hear;
    }

    public void Dispose()
    {
        SharedState.Applied -= _Hear;
        _api.Dispose();
        _stage.Dispose();
    }

    [AvaloniaFact]
    public async Task Who_reads_his_part_of_a_reply_knows_the_call_and_finds_the_player_up_to_date()
    {
        _api.Answer("tasks/collect", """{"_test":"News","_ls":{"c":7},"_lupdates":{"1":{"_lui":{"n":"Mina"}}}}""");
        IO.Api("tasks/collect", new() { ["day"] = "3" });
        await _stage.Until(() => _heard.Count == 2);

        Assert.Equal(["News of tasks/collect 3: 7", "Mina has 7"], _heard);
    }

    [AvaloniaFact]
    public void What_a_whole_room_hears_is_not_about_this_player()
    {
        SharedState.TakeFromRoom((JsonObject)JsonNode.Parse("""{"_ls":{"c":5},"_lupdates":{"1":{"_lui":{"n":"Mina"}}}}""")!);

        Assert.Equal(["Mina has 0"], _heard);
    }

    void _Hear(News news)
    {
        if (news["_lui"] is not null) _heard.Add($"{User.instance.info.name} has {User.instance.stats.cash}");
    }
}
