/*
 * Explains one promotion, lists a button for each of its pages, and has one main button that
 * either opens a window or claims the reward. MarketPromosWidgetCtrl.FindWindow decides which:
 * _SetOptions asks it for the label and OnClickClaimButton asks it again for the action, so both
 * follow the same rule. The page buttons lead out through a confirmation and claim nothing.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy.Promotions;

public sealed record MarketPromoItemWidgetOptions(Promotion Promotion) : WidgetItemOptions;

/// <summary>What a promotion asks for, the pages where the player finds it, and the button for his reward.</summary>
public sealed class MarketPromoItemWidgetCtrl : WidgetItemCtrl<MarketPromoItemWidgetOptions>
{
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly PileArt _pile = null!;
    [Part] readonly Control _reward = null!;
    [Part] readonly TextBlock _tokens = null!;
    [Part] readonly TextBlock _action = null!;
    [Part] readonly DataListCtrl _buttonsList = null!;
    [Part] readonly Button _claimButton = null!;

    public void OnClickClaimButton() => Run(async () =>
    {
        if (MarketPromosWidgetCtrl.FindWindow(Options!.Promotion) is { } open)
        {
            open();
            return;
        }
        // The button stays off while the claim is awaited, so a second click can't send another.
        _claimButton.IsEnabled = false;
        var end = await Offers.ClaimPromoVIPTokens(Options.Promotion.Offer);
        // The widget may be gone by the time the answer arrives, and then its controls are left
        // alone.
        if (IsDestroyed) return;
        _claimButton.IsEnabled = true;
        if (end == Offers.PromoClaim.LinksAccount) Close();
    });

    protected override void OnCreated() => _claimButton.Click += (_, _) => OnClickClaimButton();

    protected override void _SetOptions(MarketPromoItemWidgetOptions options)
    {
        var promotion = options.Promotion;
        _name.Text = LocalizationHandler.GetLocaleDynaConf(promotion.Offer, "n");
        // Line breaks are removed, not turned into spaces: "a", a break and "b" become "ab".
        _description.Text = LocalizationHandler.GetLocaleDynaConf(promotion.Offer, "d").ReplaceLineEndings("").Trim();
        _tokens.Text = promotion.Tokens;
        _pile.HoldsTokens = promotion.Tokens != "";
        // The first promotion in the list is picked without a press, so one that has a window can
        // land here too; its button then opens that window and the reward is hidden.
        var isClaimedHere = MarketPromosWidgetCtrl.FindWindow(promotion) is null;
        (_reward.IsVisible, _action.Text) = (isClaimedHere, Term(isClaimedHere ? "common/claim" : "common/open"));
        _buttonsList.RenderItems(new DataListOptions
        {
            itemsList = [.. promotion.Pages], componentTemplate = R.data.marketV1.MarketPromoItemWidgetButton,
        });
    }
}

/// <summary>Opens a page that a promotion leads to.</summary>
public sealed class MarketPromoItemWidgetButtonCtrl : DataListItemCtrl<PromotionPage>
{
    [Part] readonly Button _button = null!;
    [Part] readonly PathIcon _icon = null!;
    [Part] readonly TextBlock _text = null!;

    protected override void OnCreated() => _button.Click += (_, _) => Util.OpenURLConfirm(Item!.Url, Item.Name);

    protected override void _SetOptions(PromotionPage page)
    {
        _icon.Data = Icon.Draw(page.Icon);
        _text.Text = page.Name;
    }
}
