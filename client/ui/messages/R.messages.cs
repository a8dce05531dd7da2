/*
 * Keeps the templates from which message windows, their buttons, notices and the tooltip are made,
 * each typed by the control it yields. Static initialisers create them once, so a property returns
 * the same object at each read. Two properties may share a control type, as MessageWindow and
 * MessageWindow_Metro do, yet hold separate templates.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static partial class coreUtil
        {
            public static ViewTemplate<SlideInPanelCtrl> SlideInPanel { get; } = new();
            public static ViewTemplate<DealerConfirmButtonCtrl> DealerConfirmButton { get; } = new();
            public static ViewTemplate<DealerConfirmPanelCtrl> DealerConfirmPanel { get; } = new();
            public static ViewTemplate<DealerMessagePanelCtrl> DealerMessagePanel { get; } = new();
            public static ViewTemplate<DealerMessageWindowCtrl> DealerMessageWindow { get; } = new();
            public static ViewTemplate<MessageWindowCtrl> MessageWindow { get; } = new();
            public static ViewTemplate<MessageWindowButtonCtrl> MessageWindowButton { get; } = new();
            /// <summary>
            /// Its control derives from MessageWindowButtonCtrl, so LinkMessageWindowCtrl can
            /// return it as the default button.
            /// </summary>
            public static ViewTemplate<LinkMessageWindowButtonCtrl> MessageWindowButton_Link { get; } = new();
            /// <summary>
            /// MessageWindowCtrl falls back on this one when its options bring no buttonTemplate.
            /// </summary>
            public static ViewTemplate<MessageWindowButtonCtrl> MessageWindowButton_Metro { get; } = new();
            public static ViewTemplate<LinkMessageWindowCtrl> MessageWindow_Link { get; } = new();
            public static ViewTemplate<MessageWindowCtrl> MessageWindow_Metro { get; } = new();
            public static ViewTemplate<PromoGirlMessageWindowCtrl> PromoGirlMessageWindow { get; } = new();
            public static ViewTemplate<TooltipCtrl> Tooltip { get; } = new();
        }

        public static partial class coreComponents
        {
            public static ViewTemplate<FlierCtrl> Flier { get; } = new();
        }
    }
}
