/*
 * Ties each inventory view to the controller class that drives it, as static properties that other
 * code passes to windows, lists and widgets. The classes are partial, so these entries join those
 * declared elsewhere under R.data. Each property holds one template, created when its class is
 * initialised and returned on every read.
 */
using Quillmoor.Economy.Inventory;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>What players own.</summary>
        public static partial class inventory
        {
            public static ViewTemplate<InventoryWindowCtrl> InventoryWindow { get; } = new();
            /// <summary>
            /// The cell of the strip in InventoryWindowCtrl, which feeds it plain
            /// InventoryItemBaseOptions for outfits and tables alike.
            /// </summary>
            public static ViewTemplate<PurchaseInventoryItemCtrl> InventoryCell { get; } = new();
            public static ViewTemplate<DealerModeWindowCtrl> DealerModeWindow { get; } = new();
            /// <summary>
            /// This and the next two share one controller, so a change in RoomInventoryItemCtrl
            /// reaches all three views.
            /// </summary>
            public static ViewTemplate<RoomInventoryItemCtrl> DealerVariantInventoryItem { get; } = new();
            public static ViewTemplate<RoomInventoryItemCtrl> DealerCostumeInventoryItem { get; } = new();
            public static ViewTemplate<RoomInventoryItemCtrl> PokerTableInventoryItem { get; } = new();
            public static ViewTemplate<CollectableInventoryItemCtrl> InventoryWindowItem { get; } = new();
            public static ViewTemplate<UserInventoryPanelWidgetCtrl> UserInventoryPanelWidget { get; } = new();
            public static ViewTemplate<InventoryGroupWidgetCtrl> InventoryGroupWidget { get; } = new();
            public static ViewTemplate<UserInventoryGroupItemCtrl> UserInventoryGroupItem { get; } = new();
            /// <summary>
            /// InventoryGroupWidgetCtrl takes this one for "dc" and the next for any other kind.
            /// Both go to _Fill as IViewTemplate&lt;DataListItemCtrl&gt;, so their controller must
            /// remain a DataListItemCtrl.
            /// </summary>
            public static ViewTemplate<InventoryItemExtCtrl> UserInventoryItemDealer { get; } = new();
            public static ViewTemplate<InventoryItemExtCtrl> UserInventoryItemTable { get; } = new();
        }

        public static partial class tournament
        {
            public static ViewTemplate<TournamentInventoryItemCtrl> TournamentInventoryItem { get; } = new();
        }

        public static partial class leaderboard
        {
            public static ViewTemplate<LeaderboardInventoryItemCtrl> LeaderboardInventoryItem { get; } = new();
        }

        public static partial class profile
        {
            public static ViewTemplate<ShowcaseCtrl> Showcase { get; } = new();
            public static ViewTemplate<CollectableInventoryItemCtrl> ProfileSliderInventoryItem { get; } = new();
        }

        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelItemDealerUnLockCtrl> SlideInPanelItemDealerUnLock { get; } = new();
            public static ViewTemplate<SlideInPanelItemDealerUnLockCtrl> SlideInPanelItemNewTableUnLock { get; } = new();
        }
    }
}
