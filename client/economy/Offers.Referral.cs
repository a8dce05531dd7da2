namespace Quillmoor.Economy;

// The reward for a newcomer whom a friend has brought into the game.
partial class Offers
{
    static string? _lastRefererBuddyCode;

    /// <summary>Each player may name one friend who has brought him here.</summary>
    public static bool IsReferralOpen => User.instance.info.referralId == "";

    /// <summary>The dealer hands a newcomer the reward for following a friend's invitation. Each code is claimed once.</summary>
    /// <param name="buddyCode">The friend's code.</param>
    /// <param name="callback">Called when the reward has been seen, or there was none.</param>
    public static void TriggerRefererReward(string buddyCode, Action? callback = null)
    {
        if (buddyCode == _lastRefererBuddyCode || Items.instance.GetLanguageItem("REFER_FRIEND_COLLECT") is not { } text) return;
        var code = Util.FormatMobCode(JsonFields.ToLong(JsonValue.Create(buddyCode)) ?? 0).Replace(' ', '\u00A0');
        var message = LocalizationHandler.GetLocaleDynaConf(text, "v", new Dictionary<string, string?> { ["0"] = code });
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            showCloseButton = true, closableOnExitButton = true,
            buttonClickCallback = window => _TakeRefererReward(window, buddyCode, callback),
        }, new DealerMessagePanelOptions { message = message.Replace("\\n", "\n"), buttonText = Term("common/collect") }, "tutorial");
    }

    static void _TakeRefererReward(ClosableWindowCtrl window, string buddyCode, Action? callback)
    {
        if (buddyCode == _lastRefererBuddyCode)
        {
            window.Close(); // the same gift was offered twice
            return;
        }
        _lastRefererBuddyCode = buddyCode;
        ClaimReferReward(buddyCode, reply =>
        {
            window.Close();
            if (reply.Text("status") != IOResponse.ApiStatus.Success) _lastRefererBuddyCode = null; // he may try again
            if (reply?["_rfrr"]?["dbup"] is not JsonObject gain)
            {
                callback?.Invoke();
                return;
            }
            var title = Term("leaderboard/leaderboard_referal_reward_label");
            if (UserStore.instance.GetUser(reply.Text("uido")) is { } friend)
                title += $"\n{Term("leaderboard/invited_by_reward", ("name", RichText.Escape(friend.info.name)))}";
            UIController.ShowStatsCollectWindow(new StatsCollectReward(title, null, gain), callback);
        });
    }

    /// <summary>Claims it. The callback gets the reply, whatever it says.</summary>
    public static void ClaimReferReward(string buddyCode, Action<JsonObject?> callback) =>
        _Ask("offers/trigger_referer_reward", new() { ["mcd"] = buddyCode }, callback);
}
