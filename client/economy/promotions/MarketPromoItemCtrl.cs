/*
 * Draws one promotion as a toggle tile and passes a press up to the enclosing
 * MarketPromosWidgetCtrl, whose Picked decides which tile looks checked.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Economy.Promotions;

/// <summary>Something to do for a reward.</summary>
public sealed class MarketPromoItemCtrl : DataListItemCtrl<Promotion>
{
    [Part] readonly ToggleButton _button = null!;
    [Part] readonly PathIcon _thumb = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly TextBlock _note = null!;

    public void OnClickPromoItemButton()
    {
        if (Item is { } promotion) Up<MarketPromosWidgetCtrl>()?.Open(promotion);
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickPromoItemButton();

    protected override void _SetOptions(Promotion promotion)
    {
        // A click makes the toggle flip itself, so the checked state is set again from Picked at
        // each refresh; Open refreshes the tiles for that.
        _button.IsChecked = Up<MarketPromosWidgetCtrl>()?.Picked == promotion;
        _thumb.Data = promotion.Icon;
        _description.Text = LocalizationHandler.GetLocaleDynaConf(promotion.Offer, "n");
        // A note takes the place of the amount: VIDEO_REWARD shows its text even if Tokens is "5".
        var note = promotion.Offer.name switch
        {
            Promotion.Code => Term("market/surprise"),
            "VIDEO_REWARD" or "VIDEO_REWARD_REGAIN" => Term("lobby/anytime_bonus_text"),
            _ => "",
        };
        (_note.Text, _note.IsVisible) = (note, note != "");
        (_tokens.Text, _tokens.IsVisible) = (promotion.Tokens, note == "" && promotion.Tokens != "");
    }
}
