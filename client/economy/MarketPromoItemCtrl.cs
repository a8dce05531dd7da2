/*
 * Shows one promotion of the market list with its icon, name and reward, and decides what a click
 * on it opens. Both _SetOptions and the click handler go by the item's name; PROMO_CODE is the
 * special one, shown as checked and with the surprise text in place of a token amount. The handler
 * reads _promotion, which _SetOptions stores.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Material.Icons;

namespace Quillmoor.Economy;

/// <summary>Something to do for a reward.</summary>
public sealed class MarketPromoItemCtrl : DataListItemCtrl<Items.ItemConf>
{
    [Part] readonly ToggleButton _button = null!;
    [Part] readonly PathIcon _thumb = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly TextBlock _surprise = null!;

    Items.ItemConf? _promotion;

    public void OnClickPromoItemButton()
    {
        // A ToggleButton flips its own state when clicked, so the state is set again here: checked
        // for the promo code, unchecked for the others, however often they are clicked.
        _button.IsChecked = _promotion?.name == "PROMO_CODE"; // it lies open beside the list
        switch (_promotion?.name)
        {
            case "PROMO_CODE": break;
            case "REFER_FRIEND": UIController.ShowBuddiesWindow("invite"); break;
            case "RATE_GAME_WEB" or "RATE_GAME_ANDROID" or "RATE_GAME_IOS" or "RATE_FEEDBACK":
                Analytics.TrackCustom("feedback_window", new() { ["action"] = "market_window_button_click" }, includeABTests: true, includeUserdata: true);
                UIController.ShowRatingFeedbackWindow(noQueue: true);
                break;
            case "PROMO_INSTAGRAM" or "PROMO_DISCORD": UIController.NotBuilt("ShowAppPromoPupupWindow"); break;
            default: UIController.NotBuilt("MarketPromoItemWidget"); break;
        }
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickPromoItemButton();

    protected override void _SetOptions(Items.ItemConf promotion)
    {
        _promotion = promotion;
        var isCode = promotion.name == "PROMO_CODE";
        _button.IsChecked = isCode;
        _thumb.Data = Icon.Draw(promotion.name switch
        {
            "PROMO_CODE" => MaterialIconKind.TicketPercent,
            "PROMO_INSTAGRAM" or "PROMO_DISCORD" => MaterialIconKind.Forum,
            "INSTALL_MOBILE" or "INSTALL_STEAM" => MaterialIconKind.Cellphone,
            "PLAY_IVL" or "PLAY_GRH" => MaterialIconKind.Sword,
            _ => MaterialIconKind.Star,
        });
        _description.Text = LocalizationHandler.GetLocaleDynaConf(promotion, "n");
        _tokens.Text = promotion.data["OC"]?["dbup"].Text("sc") ?? "";
        // An item without an amount in its data gives an empty text, and then the field is hidden
        // rather than left blank.
        _tokens.IsVisible = !isCode && _tokens.Text != "";
        _surprise.IsVisible = isCode;
    }
}
