namespace Quillmoor.Economy;

// Rewards for what the player has done elsewhere.
partial class Offers
{
    /// <summary>How a claim has ended.</summary>
    public enum PromoClaim
    {
        /// <summary>The player has got his reward and has seen it.</summary>
        Done,

        /// <summary>It was refused, and he knows why.</summary>
        Refused,

        /// <summary>He goes to add the sign-in that the reward asks for.</summary>
        LinksAccount,
    }

    /// <summary>Claims a promotion, and shows its reward or why there is none.</summary>
    public static async Task<PromoClaim> ClaimPromoVIPTokens(Items.ItemConf offer)
    {
        var answer = new TaskCompletionSource<JsonObject?>();
        Claim(offer.itemId, answer.SetResult);
        var reply = await answer.Task;
        if (reply.Text("status") == IOResponse.ApiStatus.Success)
        {
            if (reply!["_ofcl"]?["dbup"] is JsonObject { Count: > 0 } gain)
            {
                var name = LocalizationHandler.GetLocaleDynaConf(offer, "n");
                var isSeen = new TaskCompletionSource();
                UIController.ShowStatsCollectWindow(new StatsCollectReward(name, null, gain), isSeen.SetResult);
                await isSeen.Task;
            }
            return PromoClaim.Done;
        }
        if (reply is null) return PromoClaim.Refused; // he gave up after an error
        if (reply.Text("err") == "lmar" && reply.Text("err_reason") != "fbtoken")
        {
            var (title, reason) = (Term("confirm/link_social_ac_rq"), Term("confirm/link_social_ac_rq_reward"));
            if (!await UIController.Confirm(title, reason, Term("confirm/link_account"))) return PromoClaim.Refused;
            UIController.ShowAddLoginPupupWindow(noQueue: true);
            return PromoClaim.LinksAccount;
        }
        UIController.Flier(Term(_Refusal(reply)));
        return PromoClaim.Refused;
    }

    static string _Refusal(JsonObject reply) =>
        (reply.Text("err_reason"), reply.Text("err"), reply.Text("errin")) switch
        {
            ("fbtoken", _, _) => "flier/fb_session_invalid_login",
            (_, "inv", "claimed") => "flier/altready_claimed_offer",
            (_, "inv", "dbue") => "flier/cannot_claim_this_offer",
            (_, "inv", ("ismp" or "isst" or "ivl" or "grh") and var missing) => $"flier/{missing}",
            (_, "nf", _) => "flier/nf",
            _ => "common/unknown_error_text",
        };
}
