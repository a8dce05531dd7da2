namespace Quillmoor.Rewards;

/// <summary>What higher leagues get on top of a reward.</summary>
static class LeagueBonus
{
    public static StatsCollectReward Of(JsonObject amounts) => new($"{User.instance.info.tournamentLeagueItemConf?.locale.name} {Term("common/bonus_label")}".TrimStart(), null, amounts);
}
