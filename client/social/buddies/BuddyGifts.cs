using Quillmoor.Table.Felt;

namespace Quillmoor.Social.Buddies;

/// <summary>The free chips that a player may send to all his buddies once a day.</summary>
public static class BuddyGifts
{
    const int WinsBeforeReminder = 2;

    /// <summary>Seconds until the next ones; 0 when they can be sent.</summary>
    public static double SecondsLeft => Math.Max(0, NextAfter(User.instance.info.lastGiftTime, _Interval) - Math.Floor(User.Now));

    static int _Interval => Items.instance.GetGameConfig("MGFSIN", 0);

    /// <summary>The first second in which gifts can be sent again.</summary>
    public static long NextAfter(long last, long interval) => last + interval + 1;

    /// <summary>Called at each start of the game.</summary>
    public static void Init()
    {
        InGamePushes.On("mobgft", push =>
        {
            if (UserStore.instance.GetUser(push.SenderId) is not { } buddy) return;
            var gift = Util.SerializeRewards(push.Notification["dbup"] as JsonObject);
            var message = RichText.Strip(Term("buddy/mobgft", ("0", RichText.Escape(buddy.info.name)), ("1", gift)));
            UIController.ShowSlideInPushMessage(message, onlyIfFree: true); // who has sent some to all gets many back
        });
    }

    /// <summary>"Send free chips to all your buddies, every 24 hours".</summary>
    public static string Describe(string term)
    {
        var hours = _Interval / 3600;
        return Term(term, ("0", hours), ("hoursInterval", hours), ("1", Items.instance.GetGameConfig("MGFDRC", 0)));
    }

    /// <summary>Sends them, and tells the player how it went.</summary>
    /// <returns>False after a refusal.</returns>
    public static async Task<bool> SendAsync()
    {
        var reply = await IO.Call("mobgifts/send_to_all");
        if (reply.IsDone) UIController.Flier(Term("flier/gifts_sent_to_buddies", ("count", $"{User.instance.stats.mobCount:N0}")));
        else if (!reply.isCancelled) UIController.Alert("", _DescribeRefusal(reply));
        return reply.IsDone;
    }

    /// <summary>The dealer reminds a player who is in luck.</summary>
    public static void CheckDailyGiftsTimer()
    {
        if (WinnersLoop.sessionWinCount < WinsBeforeReminder || User.instance.stats.mobCount < 1 || SecondsLeft > 0) return;
        var offer = new DealerMessagePanelOptions
        {
            message = Describe("buddy/mob_gift_buddies_msg"), buttonText = Term("buddy/snd_to_all"),
        };
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            showCloseButton = true, closableOnExitButton = true,
            buttonClickCallback = window => GameClock.Main.Run(async () =>
            {
                if (await SendAsync()) window.Close();
            }),
        }, offer, "window");
    }

    static string _DescribeRefusal(IOResponse reply) => reply.Error switch
    {
        "NEMC" => Term("alert/nemc"),
        "MGFSIN" when reply.json.Long("errtl") is { } seconds =>
            $"{Term("alert/send_gift_again_in")} {Util.FormatTimeRemaining(seconds)}",
        "MGFSIN" => Term("alert/try_again_later"),
        _ => Term("common/unknown_error_text"),
    };
}
