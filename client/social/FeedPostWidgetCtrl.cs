using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Social;

public sealed record FeedPostWidgetOptions : MetroWidgetItemOptions
{
    /// <summary>Tells everybody who looks on at once.</summary>
    public bool socketPush { get; init; }
    /// <summary>One of <see cref="FeedTypes"/>.</summary>
    public string feedType { get; init; } = "";
    public string feedId { get; init; } = "";
    /// <summary>Stands in the line at first.</summary>
    public string? autoFillMessage { get; init; }
    /// <summary>Stands before every message, such as "@Mina: ".</summary>
    public string? messagePrefix { get; init; }
    /// <summary>Whether emojis can be picked.</summary>
    public bool showEmojiHelper { get; init; }
    /// <summary>What the empty line says.</summary>
    public string? placeholder { get; init; }
    public Action? callbackOnMessageSent { get; init; }
}

/// <summary>The line to write into a feed. What was begun is there again when the window is opened the next time.</summary>
public sealed class FeedPostWidgetCtrl : MetroWidgetItemCtrl<FeedPostWidgetOptions>, IEmojiInput
{
    const int MostAlike = 2;

    [Part] readonly TextBox _messageBox = null!;
    [Part] readonly Button _submitButton = null!;
    [Part] readonly Button? _showEmojisButton = null;
    [Part] readonly Control? _emojiContainer = null;
    [Part] readonly EmojisWidgetCtrl? _emojis = null;
    [Part] readonly Control? _previewContainer = null;
    [Part] readonly TextBlock? _previewText = null;

    string DraftKey => $"{Options!.feedType}_{Options.feedId}{Options.messagePrefix}";

    public void AppendEmoji(string emoji) => EmojisWidgetCtrl.Insert(_messageBox, emoji);

    public void OnClickPostButton()
    {
        if (_submitButton.IsEnabled) PostMessage(_messageBox.Text ?? "", isCustomMessage: true);
    }

    /// <summary>Posts a message. One that the server refuses stays in the line.</summary>
    public void PostMessage(string message, bool isCustomMessage)
    {
        if (string.IsNullOrWhiteSpace(message)) _messageBox.Focus();
        else Run(() => _PostMessage(message.Trim(), isCustomMessage));
    }

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) => OnClickPostButton();
        if (_showEmojisButton is not null) _showEmojisButton.Click += (_, _) => _ShowEmojis(_emojiContainer?.IsVisible == false);
        _messageBox.TextChanged += (_, _) => _OnWritten(_messageBox.Text ?? "");
        _messageBox.KeyDown += (_, key) =>
        {
            if (key.Key != Key.Enter) return;
            key.Handled = true;
            OnClickPostButton();
        };
    }

    protected override void _SetOptions(FeedPostWidgetOptions options)
    {
        _messageBox.PlaceholderText = options.placeholder;
        _messageBox.Text = options.autoFillMessage ?? SessionStore.instance.GetData(DraftKey);
        if (_showEmojisButton is not null) _showEmojisButton.IsVisible = options.showEmojiHelper;
        _ShowEmojis(false);
    }

    void _OnWritten(string text)
    {
        SessionStore.instance.SaveData(DraftKey, text);
        if (_previewContainer is null || _previewText is null) return;
        _previewContainer.IsVisible = text.EnumerateRunes().Any(rune => TextPictures.FindEmoji(rune.ToString()) is not null);
        if (_previewContainer.IsVisible) RichText.Show(_previewText, RichText.Escape(text));
    }

    async Task _PostMessage(string message, bool isCustomMessage)
    {
        var (options, written) = (Options!, _messageBox.Text);
        var list = Up<ClosableWindowCtrl>()?.Down<FeedListWidgetCtrl>();
        var text = options.messagePrefix + message;
        if (_IsSpam(list, text))
        {
            UIController.Alert(Term("common/oops"), Term("alert/msg_already_posted"));
            return;
        }
        _submitButton.IsEnabled = false;
        JsonObject? reply;
        try
        {
            reply = await this.Ask("feed/add_feed", FeedPost.Of(options.feedType, options.feedId, text, isCustomMessage, options.socketPush));
        }
        finally
        {
            _submitButton.IsEnabled = true;
        }
        if (reply is null) return;
        if (_messageBox.Text == written) _messageBox.Text = ""; // or else he is writing the next one
        _ShowEmojis(false);
        list?.AddNewFeedItem(FeedEntry.Read(reply["nfo"]));
        options.callbackOnMessageSent?.Invoke();
    }

    /// <summary>The same words again, right after the first ones or for the fourth time.</summary>
    static bool _IsSpam(FeedListWidgetCtrl? list, string text)
    {
        var entries = list?.GetFeedItems() ?? [];
        bool IsSame(FeedEntry entry) => entry.Author == User.instance.userId && Util.DecodeEncodedNonAsciiCharacters(entry.Message) == text;
        return entries.Count > 0 && IsSame(entries[0]) || entries.Count(IsSame) > MostAlike;
    }

    void _ShowEmojis(bool isShown)
    {
        if (_emojiContainer is null) return;
        _emojiContainer.IsVisible = isShown;
        if (isShown) _emojis?.SetOptions(new EmojisWidgetOptions());
    }
}
