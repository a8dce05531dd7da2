namespace Quillmoor.Session;

// The places where the notices of progress (levels, unlocked items, achievements, tasks, milestones) come in.
public sealed partial class User
{
    partial void _CheckForAchievements();

    partial void _ShowLastSitNGoReward();

    partial void _InitUnlockFlyerItemList();

    partial void _SetTournamentMilestoneBaseline();

    partial void _ShowNewAchievements(JsonArray achievements);

    partial void _ShowNewBests(JsonObject response);

    partial void _CheckLevelUp();

    partial void _AddDailyTaskNotices(JsonObject progress);

    partial void _RemoveCollectedDailyTaskNotice(IOResponse reply);

    partial void _ClearDailyTaskNotices();

    partial void _ShowDailyTaskPanel(double delay);
}
