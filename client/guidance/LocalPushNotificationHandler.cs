using System.Text.Json;
using Quillmoor.Guidance.Notices;

namespace Quillmoor.Guidance;

/// <summary>
/// Keeps what the player wants to be reminded of, over the end of the game, and tells him when it is due: on the desktop
/// where that shows notes, else inside the game.
/// </summary>
public sealed class LocalPushNotificationHandler
{
    const string Stored = "_local_Notifications";
    const long BufferEta = 5, SameTime = 2, SecondsBetweenPlans = 60, SoonDue = 70;
    const double SecondsBeforeTasks = 0.5;

    JsonObject _notifications = [];
    double _nextPlan;

    public LocalPushNotificationHandler() => instance = this;

    public static LocalPushNotificationHandler instance { get; private set; } = null!;

    public JsonObject GetNotifications() => _notifications;

    /// <summary>The player is known: from now on he is told what is due.</summary>
    public void Init()
    {
        _notifications = _Read(LocalStore.instance.GetUserData(Stored, ""));
        _nextPlan = 0;
        Main.instance?.Second.Listen(_OnTimerTick);
    }

    /// <summary>Remembers something, in place of what had the same key.</summary>
    public void ScheduleNotification(string key, string title, string message, long timeInSeconds, JsonObject? extraData = null)
    {
        if (!User.instance.settings.enablePushNotifications || timeInSeconds < 0) return;
        if (message.Length == 0)
        {
            Util.LogError("Error creating local push notification!");
            return;
        }
        var eta = timeInSeconds + (long)User.Now + BufferEta;
        var isKnown = _notifications[key] is JsonObject known
            && known.Text("message") == message
            && Math.Abs(known.Long("eta", 0) - eta) <= SameTime;
        if (isKnown) return;
        _notifications[key] = new JsonObject
        {
            ["key"] = key, ["eta"] = eta, ["title"] = title, ["message"] = message, ["extraData"] = extraData?.DeepClone(),
        };
        _Save();
    }

    public void CancelScheduledNotification(string key)
    {
        if (_notifications.Remove(key)) _Save();
    }

    /// <summary>Two notes for those who test the game, in half a minute and in a minute.</summary>
    public void RegisterDummyCallbackNotifications()
    {
        ScheduleNotification("DEV_ANYTIME_BONUS", "Dev Instant Bonus", "Your Instannt Bonus is waiting to be collected!", 30);
        ScheduleNotification("DEV_DS_COLLECT_READY", "Dev Daily Streak", "Your Daily Streak reward is ready to be collected!", 60);
    }

    /// <summary>Brings all reminders in line with how things stand: a sale may have ended, the clock may have jumped.</summary>
    public void Plan(IEnumerable<Reminder> reminders)
    {
        var wanted = reminders.ToDictionary(reminder => reminder.Key);
        foreach (var (key, record) in _notifications.ToArray())
        {
            // what is nearly due is no longer among those to come
            var isWanted = wanted.ContainsKey(key) || record.Long("eta", 0) <= User.Now + SoonDue;
            if (!isWanted || !User.instance.settings.enablePushNotifications) CancelScheduledNotification(key);
        }
        foreach (var reminder in wanted.Values) ScheduleNotification(reminder.Key, reminder.Title, reminder.Text, reminder.Delay);
    }

    /// <summary>Tells the player what is due. What was due while he was away is forgotten.</summary>
    public void CheckDue()
    {
        var now = (long)User.Now;
        foreach (var (key, record) in _notifications.ToArray())
        {
            if (record.Long("eta", 0) is var eta && now < eta) continue;
            CancelScheduledNotification(key);
            if (record is not JsonObject due || Tour.IsOn || !User.instance.settings.enablePushNotifications) continue;
            if (now - eta < BufferEta || due.ContainsKey("canShowDelayed")) MainSteps.Run(_ => _Tell(due));
        }
    }

    void _OnTimerTick()
    {
        if (instance != this) return;
        if (User.Now >= _nextPlan || _nextPlan - User.Now > SecondsBetweenPlans)
        {
            _nextPlan = User.Now + SecondsBetweenPlans;
            Plan(Reminder.FindAll());
        }
        CheckDue();
    }

    static async Task _Tell(JsonObject due)
    {
        var (title, text) = (due.Text("title", ""), RichText.Strip(due.Text("message", "")));
        var isShown = PlatformServices.Notifications is { } desktop
            && await desktop.Show(title, text, () => _OnOpened(due.Text("key", "")));
        if (isShown) return;
        UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemLocalNotification, new SlideInPanelItemLocalNotificationOptions(due));
    }

    /// <summary>The player has come by a note.</summary>
    static void _OnOpened(string key)
    {
        if (key is "DAILY_TASK" or "DAILY_TASK_REMINDER") UIController.ShowDailyTaskMetroWindow(SecondsBeforeTasks);
        Analytics.TrackLocalNotification("notification_open", key);
    }

    void _Save() => LocalStore.instance.SetUserData(Stored, _notifications.ToJsonString(), deferredCommit: true);

    static JsonObject _Read(string? text)
    {
        try
        {
            return JsonNode.Parse(string.IsNullOrEmpty(text) ? "{}" : text) as JsonObject ?? [];
        }
        catch (JsonException)
        {
            return []; // they are worked out anew anyway
        }
    }
}
