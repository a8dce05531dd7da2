/*
 * Ties windows and widgets to their control classes through the type argument of ViewTemplate,
 * grouped by area. Each property keeps one template, created once, and UIController passes it on
 * with matching options when it opens a window.
 */
using Quillmoor.Economy;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class piggyBank
        {
            public static ViewTemplate<PiggyBankStatsWindowCtrl> PiggyBankStatsWindow { get; } = new();
            public static ViewTemplate<PiggyBankRewardWindowCtrl> PiggyBankRewardWindow { get; } = new();
        }

        public static partial class commonMarket
        {
            public static ViewTemplate<LimitedOfferWidgetCtrl> LimitedOfferWidget { get; } = new();
            public static ViewTemplate<LimitedOfferWindowCtrl> LimitedOfferWindow { get; } = new();
            public static ViewTemplate<LevelUpOfferWidgetCtrl> LevelUpOfferWidget { get; } = new();
            public static ViewTemplate<LevelUpOfferWindowCtrl> LevelUpOfferWindow { get; } = new();
        }

        public static partial class popups
        {
            /// <summary>
            /// Opened by UIController.ShowFirstPurchaseOfferWindow, which doesn't itself check
            /// whether the player has bought before.
            /// </summary>
            public static ViewTemplate<FirstPurchaseOfferWindowCtrl> FirstPurchaseOfferWindow { get; } = new();
        }
    }
}
