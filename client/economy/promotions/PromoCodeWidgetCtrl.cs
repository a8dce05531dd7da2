/*
 * Sends a promo code to the server and shows what comes back. A typed code goes from
 * OnClickSubmitButton to TriggerCollectPromoCode and on to _Send; a caller of
 * TriggerCollectPromoCode can ask for a dealer window in between, whose button then does the
 * sending. _Send reports to its callback, which for the text box turns the submit button on again.
 * The name and description come from the PROMO_CODE entry in the catalogue, looked up anew at each
 * use.
 */
using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Economy.Promotions;

public sealed record PromoCodeWidgetOptions : WidgetItemOptions;

/// <summary>Turns a code into its reward.</summary>
public sealed class PromoCodeWidgetCtrl : WidgetItemCtrl<PromoCodeWidgetOptions>
{
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly TextBox _messageBox = null!;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly Button _likeButton = null!;

    static Items.ItemConf? _Offer => Items.instance.GetGroupItem("FEEDBACK_REWARDS", "PROMO_CODE");

    /// <summary>Redeems a code.</summary>
    /// <param name="promoCode">As it was typed.</param>
    /// <param name="callback">Gets the reply, once the player has seen his reward. Not called without a code: nothing is sent then.</param>
    /// <param name="showConfirmWindow">For a code from a link: the dealer shows it first, and the player may refuse.</param>
    public static void TriggerCollectPromoCode(string? promoCode, Action<IOResponse>? callback, bool showConfirmWindow)
    {
        if (!showConfirmWindow)
        {
            _Send(promoCode, callback);
            return;
        }
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            showCloseButton = true, closableOnExitButton = true,
            buttonClickCallback = window =>
            {
                // A second press after the window was told to close stops here, so the code is
                // sent once.
                if (window.IsWindowCloseCalled()) return;
                window.Close();
                _Send(promoCode, callback);
            },
        }, new DealerMessagePanelOptions
        {
            message = $"<size=24><b>{_Title}</b></size>\n<size=30><b>{RichText.Escape(Util.ShortString(promoCode))}</b></size>",
            buttonText = Term("common/claim"),
        }, "window");
    }

    public void OnClickSubmitButton()
    {
        if (!_submitButton.IsEnabled) return; // Enter was pressed twice
        // An empty code has to be caught before the button is turned off: _Send doesn't call back
        // for one, and the button would stay off.
        if (string.IsNullOrEmpty(_messageBox.Text))
        {
            UIController.Alert(Term("alert/promo_code_alert"), Term("alert/enter_valid_promo_code"));
            return;
        }
        _submitButton.IsEnabled = false;
        TriggerCollectPromoCode(_messageBox.Text, reply =>
        {
            if (IsDestroyed) return;
            _submitButton.IsEnabled = true;
            // A refused code stays in the box, where the player can correct it.
            if (reply.IsDone) _messageBox.Text = "";
            _messageBox.Focus();
        }, showConfirmWindow: false);
    }

    /// <summary>Leads to the page where codes are given away.</summary>
    public void OnClickLikeButton() => Util.OpenURLConfirm(__Config.fbPageUrl, "Official Facebook Page");

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) => OnClickSubmitButton();
        _likeButton.Click += (_, _) => OnClickLikeButton();
        _messageBox.KeyDown += (_, e) =>
        {
            if (e.Key == Key.Enter) OnClickSubmitButton();
        };
    }

    protected override void _SetOptions(PromoCodeWidgetOptions options)
    {
        _name.Text = _Title;
        _likeButton.IsVisible = __Config.fbPageUrl != "";
        _description.Text = _Offer is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "d") : "";
    }

    /// <summary>
    /// Also heads the dealer window and the reward; without a catalogue entry a general term is
    /// used.
    /// </summary>
    static string _Title => _Offer is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "n") : Term("alert/promo_code_alert");

    static void _Send(string? promoCode, Action<IOResponse>? callback)
    {
        if (string.IsNullOrEmpty(promoCode))
        {
            UIController.Flier(Term("flier/need_a_valid_promo_code"));
            return;
        }
        IO.Api("offers/trigger_promo_code", new() { ["pcd"] = promoCode }, reply =>
        {
            // With a gain in the reply, the callback waits until the reward window reports back;
            // without one it is called right away, after a message if there is an error.
            if (reply.IsDone && reply.json?["_prmcd"]?["dbup"] is JsonObject gain)
            {
                var reward = new StatsCollectReward(_Title, null, gain);
                UIController.ShowStatsCollectWindow(reward, () => callback?.Invoke(reply));
                return;
            }
            if (reply.Error is { Length: > 0 } error) UIController.Flier(_Describe(error, reply.json!));
            callback?.Invoke(reply);
        }, User.Signed);
    }

    /// <summary>
    /// Only "expired" uses the reply, for the time in errte; an error not listed here, such as
    /// "abc", ends as promo_code_not_exist.
    /// </summary>
    static string _Describe(string error, JsonObject reply) => error switch
    {
        "inv" => Term("flier/promo_code_invalid"),
        "claimed" => Term("flier/promo_code_claimed"),
        "expired" => Term("flier/promo_code_expired", ("0", Util.TimeAgo(reply.Long("errte", 0)))),
        _ => Term("flier/promo_code_not_exist"),
    };
}
