namespace Quillmoor.Net;

/// <summary>Tells that a call to the server is being repeated.</summary>
public sealed class IORequestRetryWindowCtrl : ConnectivityBannerCtrl
{
    /// <summary>The open banner.</summary>
    public static IORequestRetryWindowCtrl? instance => Shown<IORequestRetryWindowCtrl>();

    protected override int Importance => 1;

    /// <summary>Downloads are repeated without a word.</summary>
    public void ShowMessage(IORequestOptions options)
    {
        if (options.ApiPath == null) return;
        Message.Text = Term("common/net_retry", ("count", options.autoReconnectCount), ("most", IO.MAX_AUTO_RETRY));
        ShowBanner();
    }

    public void HideIfShown(IOResponse ioResponse)
    {
        if (ioResponse.orgOptions.ApiPath != null) HideBanner();
    }
}
