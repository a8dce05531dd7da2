namespace Quillmoor.Tests.Poker;

public sealed class DealtCardsTests : ServerTests
{
    [Fact]
    public async Task No_single_hand_of_two_people_can_be_read_from_the_running_day()
    {
        using var player = await TestPlayer.SignInAsync(_server);
        var today = $"{(long)_server.Now / 86_400}";
        async Task<long> CountAsync(bool isAmongPeople)
        {
            _server.Run(() => _server.Rooms.Dealt.Count(Deal.Hand([1000, 1000]).Play("0 fold"), isAmongPeople));
            var record = (await player.CallAsync("apprecords/get", ("day", today)))["apprecord"]!;
            return record["card"]?.AsObject().Sum(card => (long)card.Value!) ?? 0;
        }

        List<long> seen = [];
        foreach (var isAmongPeople in new[] { false, true, true, true, true, true, false }) seen.Add(await CountAsync(isAmongPeople));
        Assert.Equal([4, 4, 4, 4, 4, 24, 28], seen);
    }
}
