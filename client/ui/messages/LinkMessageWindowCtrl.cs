/*
 * Shows a message window with a button that puts the message on the system clipboard and tells the
 * player so with a flier.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

public sealed record LinkMessageWindowOptions : MessageWindowOptions;

/// <summary>A message whose text can be selected and copied, for texts with a link.</summary>
public sealed class LinkMessageWindowCtrl : MessageWindowCtrl
{
    [Part] readonly Button? _copyLinkButton = null;

    protected override IViewTemplate<MessageWindowButtonCtrl> _DefaultButton => R.data.coreUtil.MessageWindowButton_Link;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The part is optional; without it there is nothing to show or wire.
        if (_copyLinkButton is null) return;
        _copyLinkButton.IsVisible = __Config.platform == "web" && __Config.IS_FB_INSTANT;
        _copyLinkButton.Click += (_, _) => OnClickCopyLink();
    }

    public void OnClickCopyLink()
    {
        // Without a message an empty text is copied, and the flier comes all the same.
        Util.CopyToSystemClipboard(Options?.message ?? "");
        UIController.Flier(Term("flier/link_copied"));
    }
}

public sealed class LinkMessageWindowButtonCtrl : MessageWindowButtonCtrl;
