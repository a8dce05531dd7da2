using Quillmoor.Guidance;
using Quillmoor.Rewards.Streaks;
using Quillmoor.Session;

namespace Quillmoor.Tests.Guidance;

public class ReminderPlanTests
{
    [AvaloniaFact]
    public async Task A_player_is_reminded_of_his_next_reward_and_of_tomorrows_tasks()
    {
        await using var player = await GamePlayer.ComeAsync(); // he has been on both ladders today
        var reminders = Reminder.FindAll().ToDictionary(reminder => reminder.Key);
        Assert.Equal(Streak.Monthly.SecondsLeft, reminders["DS_COLLECT_READY"].Delay);
        Assert.DoesNotContain("DS_COLLECT_READY_WEEK", reminders.Keys); // it would say the same at the same time
        Assert.InRange(reminders["DAILY_TASK_REMINDER"].Delay, 12 * 3600, 36 * 3600);
        Assert.DoesNotContain(reminders.Values, reminder => reminder.Title == "" || reminder.Text == "" || reminder.Text.Contains('{'));

        User.instance.offers.list[Items.instance.GetGroupItem(Streak.Daily.Group, Streak.Daily.FirstDay)!.itemId] -= 2 * 3600;
        Assert.Equal(Streak.Daily.SecondsLeft, Reminder.FindAll().Single(reminder => reminder.Key == "DS_COLLECT_READY_WEEK").Delay);
    }
}
