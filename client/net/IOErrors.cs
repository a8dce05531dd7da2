/*
 * Turns the refusal code of a server reply into what the player sees. ShowError looks the code up
 * in two tables, first the codes that are their own term, then those with another term; what is
 * left goes to _ShowSpecial, where the reason, a number, a waiting time or the state of the table
 * decides. Most branches end in _ShowAlert, which shows the text and hands it back to the caller.
 * Questions and purchase offers run on through MainSteps after the method has returned an empty
 * text.
 */
namespace Quillmoor.Net;

/// <summary>Tells the player why the server refused. When no answer has come, he knows that already.</summary>
public static class IOErrors
{
    // codes whose text is "alert/" and the code itself
    static readonly HashSet<string> _plainCodes =
    [
        "avf_lrq", "avf_tbdr_rq", "avf_tbr_rq", "blkself", "clalaw", "clalm", "clavsm", "clinnf", "clinvblk", "clinve", "clinvn",
        "clinvtg", "clmaxmc", "clnex", "clnf", "clnoaf", "clns", "cloucle", "clshm", "clwinnf", "clyrnk", "dbrql", "fl", "idup", "ign",
        "inbi", "invav", "invn", "invncl", "invtg", "lptinvccr_exists", "noormf", "normid", "ns", "nscl", "pinvrmnf", "psthstuid",
        "pstlptinvccr", "pstlptinvccrnf", "pstsitngoa", "rdne", "rmjn_invcd", "rmjn_lrq", "shdw_alm", "shdw_jc", "shdw_mp", "shdw_rt",
        "sidnf", "udel_rmid", "usne",
    ];

    /// <summary>
    /// Several codes may share one text: "si_rmid", "si_sid" and "si_sng" all end at
    /// "alert/sitin_blocked". The value is the term without "alert/", which _Alert puts in front.
    /// </summary>
    static readonly Dictionary<string, string> _otherTerms = new()
    {
        ["c_rq"] = "min_chips_joinclub",
        ["cldb"] = "cldb_alert",
        ["fdexists"] = "msg_already_posted",
        ["lg_rq"] = "min_league_joinclub",
        ["rmcl"] = "club_closed",
        ["rmfull"] = "room_already_full",
        ["si_rmid"] = "sitin_blocked",
        ["si_sid"] = "sitin_blocked",
        ["si_sng"] = "sitin_blocked",
        ["so_blk"] = "sitout_blocked",
        ["so_ko"] = "sitout_blocked",
        ["so_rmid"] = "sitout_blocked",
        ["so_sid"] = "sitout_blocked",
        ["so_sng"] = "sitout_blocked",
        ["udel_clid"] = "error_account_deletion_club",
    };

    /// <returns>The text of the alert that was shown; empty when the player was asked something or nothing was shown.</returns>
    public static string ShowError(IOResponse ioResponse)
    {
        // Without a parsed reply no alert opens; the caller only gets this fixed text.
        if (ioResponse.json is not { } json) return "Invalid Response";
        // A reply without a code goes on as an empty string, is found in neither table and ends in
        // the default branch below.
        var code = ioResponse.Error ?? "";
        if (_plainCodes.Contains(code)) return _Alert(code);
        if (_otherTerms.TryGetValue(code, out var term)) return _Alert(term);
        return _ShowSpecial(code, json.Text("err_reason"), json);
    }

    static string _ShowSpecial(string code, string? reason, JsonObject json)
    {
        var isAboutOther = reason == "other"; // another player, not the one who has asked
        switch (code)
        {
            case "blk":
                // With no table open the comparison is null against true, so the reload happens
                // then too; only a seated player is spared it.
                if (reason == "1" && OpenTable.instance?.IsSeated != true) Util.ReloadApplication();
                return _Alert(code);
            case "blku":
                return _Alert(reason == "clan_comments" ? code : "blku_else");
            case "clnasa":
                // Any reason but "other", a missing one included, picks the "_else" text.
                return _Alert(isAboutOther ? code : "clnasa_else");
            case "clji":
                return _Alert(isAboutOther ? code : "clji_else", _GetTimeLeft(json));
            case "cljll":
                return _Alert(isAboutOther ? code : "cljll_else", _GetConfig("CLMML", 3600));
            case "clmamz":
                return _Alert(isAboutOther ? code : "clmamz_else", _GetConfig("CLMINAMC", 3600));
            case "clmbl":
                return _Alert(code, _GetConfig("CLMBL", 0));
            case "clminsz":
                return _Alert(code, _GetConfig("CLMINMC", 3600));
            case "pvtcr_PVTTCML":
                return _Alert(code, _GetConfig("PVTTCML", 0));
            case "clwwai":
                // The time is appended here and not filled into the text. When the reply has no
                // "errtl", TrimEnd takes away the blank that would be left over.
                return _ShowAlert($"{Term("alert/clwwai")} {_GetTimeLeft(json)}".TrimEnd());
            case "dbue":
                _OfferPurchase(json.Text("errp"));
                return "";
            case "sc":
                _OfferPurchase("sc");
                return "";
            case "shdw_na":
                MainSteps.Run(async _ =>
                {
                    await UIController.Choose(Term("common/oops"), Term("alert/shdw_na"), [Term("common/ok_text")]);
                    // The table is looked up only after the player has answered, since it may have
                    // been closed meanwhile.
                    OpenTable.instance?.LeaveToLobby();
                });
                return "";
            case "insig":
                return ""; // the end of the session has a question of its own
            case "mntc":
                UIController.Flier(Term("flier/server_under_maintenance"));
                return "";
            default:
                Util.LogWarning("IO Error Case Not Handled : " + code);
                // A code that nobody knows still gets a general alert if the status is "f";
                // otherwise only the log hears of it.
                return json.Text("status") == IOResponse.ApiStatus.Failure ? _Alert("unknown_error_alert") : "";
        }
    }

    static string _Alert(string term) => _ShowAlert(Term("alert/" + term));

    static string _Alert(string term, string value) =>
        _ShowAlert(Term("alert/" + term, ("0", value)));

    static string _ShowAlert(string text)
    {
        UIController.Alert(Term("common/oops"), text);
        return text;
    }

    /// <summary>
    /// Whole number with the group separators of the current culture: 3600 becomes "3,600" in an
    /// English one.
    /// </summary>
    static string _GetConfig(string key, int def) =>
        Items.instance.GetGameConfig(key, def).ToString("n0");

    static string _GetTimeLeft(JsonObject json) =>
        json.Long("errtl") is { } seconds ? Util.FormatTimeRemaining(seconds) : "";

    static void _OfferPurchase(string? currency)
    {
        // After this offer "sc" leaves at the next line, as do null and any currency but "c", for
        // which nothing is shown.
        if (currency == "sc") MainSteps.Run(life => UIController.OfferTokens(Term("confirm/not_enough_vip_token"), life));
        if (currency != "c") return;
        MainSteps.Run(async _ =>
        {
            var isWanted = await UIController.Confirm(
                Term("common/too_bad"), Term("confirm/not_enough_chips_buy"), Term("confirm/get_chips"));
            if (!isWanted) return;

            // over the window in which something was too dear
            UIController.ShowMarketWindow(Util.IsPlatformStorePurchasable() ? "purchase" : "deals", noQueue: true);
        });
    }
}
