using System.Globalization;
using Avalonia.Controls;

namespace Quillmoor.Social;

/// <summary>A post from the game's own page on a social network. A press on it opens it there.</summary>
public sealed class FacebookPostItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    [Part] readonly Button _button = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly ImageItemCtrl _image = null!;
    [Part] readonly TextBlock _message = null!;

    JsonObject _Post => Item?.Facts ?? [];

    /// <summary>The words of a post with plain line breaks.</summary>
    public static string ReadMessage(string? message) =>
        (Util.DecodeEncodedNonAsciiCharacters(message ?? "") ?? "").Replace(@"\r", "").Replace("\r", "");

    public void ShowTime()
    {
        var created = _Post.Text("created_time", "");
        var isKnown = DateTimeOffset.TryParse(created, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal, out var time);
        _time.Text = isKnown ? Util.TimeAgo(Util.GetTimeElapsed(time.UtcDateTime)) : "";
    }

    /// <summary>Only pages of the web are opened: what a post names could be anything.</summary>
    public void OnClickImage()
    {
        if (!Uri.TryCreate(_Post.Text("permalink_url", ""), UriKind.Absolute, out var address)) return;
        if (address.Scheme is "http" or "https") Util.OpenURLConfirm(address.AbsoluteUri, "Facebook Post");
    }

    protected override void OnCreated()
    {
        _button.Click += (_, _) => OnClickImage();
        _image.autoResizeHeightToTextureAspect = true; // a late picture for a former post changes nothing
    }

    protected override void _SetOptions(FeedEntry entry)
    {
        ShowTime();
        var picture = _Post.Text("full_picture", "");
        _image.IsVisible = picture is { Length: > 0 };
        _image.SetUrl(picture);
        RichText.Show(_message, RichText.Escape(ReadMessage(_Post.Text("message", ""))));
    }
}
