namespace Quillmoor.Net;

/// <summary>Tells that a call to the server is being repeated.</summary>
public sealed class IORequestRetryWindowCtrl : ConnectivityBannerCtrl
{
    /// <summary>The open banner.</summary>
    public static IORequestRetryWindowCtrl? instance { get; private set; }

    protected override int Importance => 1;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        instance = this;
    }

    /// <summary>Downloads are repeated without a word.</summary>
    public void ShowMessage(IORequestOptions options)
    {
        if (options.ApiPath == null) return;
        Message.Text = $"Auto Reconnect... {options.autoReconnectCount}/{IO.MAX_AUTO_RETRY}";
        ShowBanner();
    }

    public void HideIfShown(IOResponse ioResponse)
    {
        if (ioResponse.orgOptions.ApiPath != null) HideBanner();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (instance == this) instance = null;
    }
}
