namespace Quillmoor.Rewards;

/// <summary>What higher leagues get on top of a reward.</summary>
static class LeagueBonus
{
    public static StatsCollectReward Of(JsonObject amounts)
    {
        var league = User.instance.info.tournamentLeagueItemConf is { } item ? LocalizationHandler.GetLocaleDynaConf(item, "n") : "";
        return new($"{league} {Term("common/bonus_label")}".TrimStart(), null, amounts);
    }
}
