using Quillmoor.Economy;
using Quillmoor.Lobby;

namespace Quillmoor.Table;

// Chips for a player who has too few for what he wants to do.
partial class PokerRejoinWindowCtrl
{
    const double SecondsBetweenLooks = 0.2;

    /// <summary>Offers the chips that are missing: those that wait for the player before those that cost him VIP tokens.</summary>
    /// <param name="chipsNeeded">What the player must have.</param>
    /// <param name="callback">Called after he has got chips or has tried to, with whether they are enough.</param>
    /// <param name="chooseTable">Leads from the table where he wanted a seat to the others.</param>
    public static void ShowBuyChipOption(long chipsNeeded, Action<bool> callback, Action? chooseTable = null)
    {
        var missing = chipsNeeded - User.instance.stats.cash;
        if (missing <= 0)
        {
            callback(true);
            return;
        }
        if (User.instance.atomic.showdownRewardCount > 0)
        {
            MainSteps.Run(life => _OfferPrize(missing, () => ShowBuyChipOption(chipsNeeded, callback, chooseTable), life));
            return;
        }
        if (_FindGift(missing) is { } gift)
        {
            MainSteps.Run(_ => _OfferFreeChips(gift, missing, () => callback(User.instance.stats.cash >= chipsNeeded)));
            return;
        }
        if (Items.instance.GetGroupItem("DEALS", "CHIP_REFILL") is not { } deal) return;
        var price = -(JsonFields.ToLong(deal.data["OB"]?["dbue"]?["sc"]) ?? 0);
        var perPack = Math.Max(1, JsonFields.ToLong((deal.data["OB"]?["dbup"] as JsonObject)?.FirstOrDefault().Value) ?? 1);
        var packs = (missing + perPack - 1) / perPack;
        Dictionary<string, string?> words = new()
        {
            ["VIPTokens"] = Items.instance.GetPropertyName("sc"),
            ["VIPTokensCount"] = $"{packs * price:N0}",
            ["chipCount"] = $"{perPack * packs:N0}",
            ["chips"] = Items.instance.GetPropertyName("c"),
        };
        if (User.instance.stats.specialCash >= packs * price)
        {
            var question = LocalizationHandler.GetLocaleWithParams("common/buy_chips_for_tokens", words);
            MainSteps.Run(async _ =>
            {
                (string Text, Action Do)? other = User.instance.stats.questRewardsCount > 0 ? (Term("profile_panel/badge_rewards"), () => UIController.ShowAchievementWindowNew())
                    : chooseTable is not null && CanPaySeat() ? (Term("lobby/cheaper_table"), chooseTable)
                    : null;
                string[] answers = [Term("common/cancel"), .. other is { Text: var text } ? [text] : Array.Empty<string>(), Term("market/buy")]; // the last one answers the question
                var answer = await UIController.Choose(Term("common/needs_refill"), question, answers);
                if (answer == answers.Length - 1) MarketDealItemCtrl.BuyInventoryItem(deal, packs, callback);
                else if (answer == 1) other?.Do();
            });
        }
        else
        {
            MainSteps.Run(life => AnyTimeBonus.Find() is { Amount: > 0 } bonus
                ? _OfferFreeChips(bonus, missing, () => callback(User.instance.stats.cash >= chipsNeeded))
                : UIController.OfferTokens(LocalizationHandler.GetLocaleWithParams("common/not_enough_token_for_chip", words), life));
        }
    }

    /// <summary>The chips that wait for him in the lobby, when they are enough.</summary>
    static AnyTimeBonus? _FindGift(long missing) => AnyTimeBonus.Find() is { } gift && gift.Amount >= missing ? gift : null;

    /// <summary>There is a table that is open to him, and where he can pay for a seat.</summary>
    /// <param name="gift">What he may have besides.</param>
    public static bool CanPaySeat(long gift = 0) => Items.instance.GetGroup("5_PLAYER")?.items.Any(table => table.pokerTableInfo?.minBuyIn <= User.instance.stats.cash + gift && TableLock.Of(table) is null) == true;

    /// <summary>Who has no tokens either needn't look for the chips that wait for him in the lobby.</summary>
    static async Task _OfferFreeChips(AnyTimeBonus bonus, long missing, Action whenCollected)
    {
        var message = $"{Term("lobby/anytime_bonus_text")}{Term("lobby/anytime_bonus_ready")}{Colon}{bonus.Amount:N0}";
        if (await UIController.Confirm(_Missing(missing), bonus.OrLater(message), Term("common/collect"))) AnyTimeBonus.Claim(whenCollected);
    }

    /// <summary>Who collects it there goes on to what he wanted; who only closes the list doesn't.</summary>
    static async Task _OfferPrize(long missing, Action whenCollected, CancellationToken life)
    {
        if (!await UIController.Confirm(_Missing(missing), Term("show_down/prize_waits"), Term("common/collect"))) return;
        var waiting = User.instance.atomic.showdownRewardCount;
        UIController.ShowShowDownRewardMetroWindow();
        var list = MetroOverlayManager.instance.GetActiveWindow();
        while (User.instance.atomic.showdownRewardCount >= waiting)
        {
            if (list?.IsWindowCloseCalled() != false) return;
            await GameClock.Main.Real.Wait(SecondsBetweenLooks, life);
        }
        list?.Close();
        whenCollected();
    }

    static string _Missing(long chips) => Term("lobby/more_chips_required", ("chipsDeficit", Util.FormatChips(chips)));
}
