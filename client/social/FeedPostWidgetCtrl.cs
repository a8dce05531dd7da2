/*
 * Posts what the player writes to a feed, and keeps the unsent text as a draft in SessionStore.
 * _SetOptions reads the draft back, and each change of the text saves it through _OnWritten. The
 * post button, Enter and the quick posts all go through PostMessage, which turns away blank text
 * and a second post while one is under way. _PostMessage then checks for repeats, asks the server,
 * clears the line and adds the entry to the list in the same window. The parts declared nullable
 * may be missing from a template, and their features are then left out.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Quillmoor.Social.Buddies;

namespace Quillmoor.Social;

public sealed record FeedPostWidgetOptions : MetroWidgetItemOptions
{
    /// <summary>Tells everybody who looks on at once.</summary>
    public bool socketPush { get; init; }
    /// <summary>One of <see cref="FeedTypes"/>.</summary>
    public string feedType { get; init; } = "";
    public string feedId { get; init; } = "";
    /// <summary>Whether emojis can be picked.</summary>
    public bool showEmojiHelper { get; init; }
    /// <summary>Whether he can say something in place of writing it.</summary>
    public bool hasVoice { get; init; }
    /// <summary>What the empty line says.</summary>
    public string? placeholder { get; init; }
    /// <summary>
    /// Called after the server has answered a text post; a voice message only closes its panel.
    /// </summary>
    public Action? callbackOnMessageSent { get; init; }
    /// <summary>How the player likes the game, when he writes that: "great", "good" or "not_good".</summary>
    public string? feedbackType { get; init; }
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
    [Part] readonly Button? _voiceButton = null;
    [Part] readonly Panel? _voicePlace = null;
    [Part] readonly Control? _quickPosts = null;
    [Part] readonly Button? _postCodeButton = null;
    [Part] readonly Button? _postGangCodeButton = null;
    [Part] readonly Button? _manageBlocksButton = null;
    [Part] readonly Control? _previewContainer = null;
    [Part] readonly TextBlock? _previewText = null;

    /// <summary>
    /// Needs Options to be set. Widgets for the same feed share one draft.
    /// </summary>
    string DraftKey => $"{Options!.feedType}_{Options.feedId}";

    public void AppendEmoji(string emoji) => EmojisWidgetCtrl.Insert(_messageBox, emoji);

    public void OnClickPostButton() => PostMessage(_messageBox.Text ?? "", isCustomMessage: true);

    /// <summary>Whoever reads it can add the player to his buddies.</summary>
    public void OnClickPostCodeButton() => PostMessage(BuddyCode.Invitation, isCustomMessage: true);

    /// <summary>Whoever reads it can visit the player's club.</summary>
    public void OnClickPostGangCodeButton()
    {
        if (User.instance.info.clan is not { } clan) return;
        var message = Term("clubs/join_my_club", ("emoji", "\U0001F918"), ("code", Util.FormatClanCode(clan.info.clanCode)));
        PostMessage(message, isCustomMessage: true);
    }

    /// <summary>Posts a message. One that the server refuses stays in the line.</summary>
    public void PostMessage(string message, bool isCustomMessage)
    {
        // The submit button doubles as the busy mark: while it is disabled, a message is dropped
        // without a word, and text typed in the line stays there.
        if (string.IsNullOrWhiteSpace(message) && Options?.feedbackType is not null)
            UIController.Alert(Term("common/error_text"), Term("alert/write_feedback_claim"));
        else if (string.IsNullOrWhiteSpace(message)) _messageBox.Focus();
        else if (_submitButton.IsEnabled) Run(() => _PostMessage(message.Trim(), isCustomMessage)); // the last one has arrived
    }

    /// <summary>The player can write at once, or go on where he was.</summary>
    public void FocusMessage()
    {
        _messageBox.CaretIndex = _messageBox.Text?.Length ?? 0;
        Run(_BeginToWrite);
    }

    protected override void OnCreated()
    {
        _submitButton.Click += (_, _) => OnClickPostButton();
        _showEmojisButton?.Click += (_, _) => _ShowEmojis(_emojiContainer?.IsVisible == false);
        _voiceButton?.Click += (_, _) => _ShowVoice(_voicePlace?.IsVisible == false);
        _postCodeButton?.Click += (_, _) => OnClickPostCodeButton();
        _postGangCodeButton?.Click += (_, _) => OnClickPostGangCodeButton();
        _manageBlocksButton?.Click += (_, _) => UIController.ShowManageBlocksWindow(Options!.feedType, Options.feedId);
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
        // A changed text raises TextChanged, so _OnWritten also runs for a loaded draft and brings
        // its preview up to date.
        _messageBox.Text = SessionStore.instance.GetData(DraftKey);
        _showEmojisButton?.IsVisible = options.showEmojiHelper;
        _ShowEmojis(false);
        _voiceButton?.IsVisible = options.hasVoice;
        _ShowVoice(false);
        var place = CommentPlace.Of(options.feedType, options.feedId);
        _ShowQuickPosts(place);
        if (place.FeedId == place.WorldChat) FocusMessage();
    }

    async Task _BeginToWrite()
    {
        await NextFrame();
        await Appears(() => TopLevel.GetTopLevel(this)?.FocusManager?.GetFocusedElement() is TextBox || _messageBox.Focus());
    }

    void _ShowVoice(bool isShown)
    {
        if (_voicePlace is null) return;
        _voicePlace.IsVisible = isShown;
        if (!isShown) return;
        // An existing voice widget is used again, so a finished recording survives closing the
        // panel. One still running does not: the widget discards it once it is hidden.
        var voice = _voicePlace.Children.OfType<FeedPostVoiceWidgetCtrl>().FirstOrDefault()
            ?? Util.CreateInstance(R.data.poker.FeedPostVoiceWidget_Line, _voicePlace);
        voice.SetOptions(new FeedPostVoiceWidgetOptions(() => _ShowVoice(false)) { feedType = Options!.feedType, feedId = Options.feedId });
    }

    /// <summary>Codes stand on the walls of players; who may not write there is up to who the wall belongs to.</summary>
    void _ShowQuickPosts(CommentPlace place)
    {
        if (_quickPosts is null || _postCodeButton is null || _postGangCodeButton is null || _manageBlocksButton is null) return;
        _postCodeButton.IsVisible = place.IsWall && place.FeedId != place.DevWall && place.FeedId != place.WorldChat;
        _postGangCodeButton.IsVisible = _postCodeButton.IsVisible && User.instance.info.clan is not null;
        // The && binds tighter than the ||: blocks can be managed on the player's own wall, or in
        // club comments by an admin who is in that club.
        _manageBlocksButton.IsVisible = place.IsOwnWall || place.FeedType == FeedTypes.ClanComments && place.IsInClan && place.IsClanAdmin;
        _quickPosts.IsVisible = _postCodeButton.IsVisible || _manageBlocksButton.IsVisible;
    }

    void _OnWritten(string text)
    {
        // Emptying the line after a post comes through here as well, and so empties the draft.
        SessionStore.instance.SaveData(DraftKey, text);
        // A MaxLength of 0 means no limit. The box lets nobody type past the limit, so the notice
        // comes on reaching it: with 200, at the 200th character.
        if (_messageBox.MaxLength > 0 && text.Length >= _messageBox.MaxLength) UIController.Flier(Term("flier/character_limit"));
        if (_previewContainer is null || _previewText is null) return;
        // Runes and not chars, because many emojis, such as U+1F918, take two chars, and neither
        // half could be looked up alone.
        _previewContainer.IsVisible = text.EnumerateRunes().Any(rune => TextPictures.FindEmoji(rune.ToString()) is not null);
        if (_previewContainer.IsVisible) RichText.ShowWritten(_previewText, text);
    }

    async Task _PostMessage(string message, bool isCustomMessage)
    {
        // Both are read before the server is asked; the player may write on meanwhile, and
        // comparing with the old text shows whether he has.
        var (options, written) = (Options!, _messageBox.Text);
        var list = Up<ClosableWindowCtrl>()?.Down<FeedListWidgetCtrl>();
        if (_IsSpam(list, message))
        {
            _messageBox.Text = "";
            UIController.Alert(Term("common/oops"), Term("alert/msg_already_posted"));
            return;
        }
        var post = FeedPost.Of(options.feedType, options.feedId, message, isCustomMessage, options.socketPush);
        if (options.feedbackType is { Length: > 0 } rating) post["s"] = rating;
        // Blocks Enter and the quick posts too, since PostMessage looks at it. The finally gives
        // the button back when the request throws.
        _submitButton.IsEnabled = false;
        JsonObject? reply;
        try
        {
            reply = await this.Ask("feed/add_feed", post);
        }
        finally
        {
            _submitButton.IsEnabled = true;
        }
        if (reply is null) return;
        // Clears only what was sent: " hi " was posted as "hi" and goes, while a draft "hello"
        // stays when a buddy code was posted.
        if (_messageBox.Text == written && written?.Trim() == message) _messageBox.Text = ""; // or else he is writing something else
        _ShowEmojis(false);
        list?.AddNewFeedItem(FeedEntry.Read(reply["nfo"]));
        options.callbackOnMessageSent?.Invoke();
    }

    /// <summary>The same words again, right after the first ones or for the fourth time.</summary>
    static bool _IsSpam(FeedListWidgetCtrl? list, string text)
    {
        var entries = list?.GetFeedItems() ?? [];
        // The stored message is decoded before the comparison, which is exact: "Hi" and "hi"
        // differ. Messages of others do not count.
        bool IsSame(FeedEntry entry) => entry.Author == User.instance.userId && Util.DecodeEncodedNonAsciiCharacters(entry.Message) == text;
        // A match in the first entry alone is enough; otherwise it takes three, as 3 > 2. Without
        // a list nothing counts as spam.
        return entries.Count > 0 && IsSame(entries[0]) || entries.Count(IsSame) > MostAlike;
    }

    void _ShowEmojis(bool isShown)
    {
        if (_emojiContainer is null) return;
        _emojiContainer.IsVisible = isShown;
        if (isShown) _emojis?.SetOptions(new EmojisWidgetOptions());
    }
}
