/*
 * Draws one feed entry as a row: author, time, text, and a voice message or a club where there is
 * one. For each entry _SetOptions makes the text readable, lets CommentRules.Of decide on
 * visibility, veil and actions, and hands the results to the _Show methods. _place has to be set
 * first, because those methods and the actions read it. As rows are reused, the _Show methods also
 * undo what the former entry left behind.
 */
using Avalonia.Controls;

namespace Quillmoor.Social;

/// <summary>What somebody wrote in a feed, with all that can be done with it.</summary>
public sealed partial class CommentItemCtrl : DataListItemCtrl<FeedEntry>, IFeedRow
{
    const int LongestText = 1000;

    [Part] readonly TextBlock _message = null!;
    [Part] readonly ProfileButtonCtrl _profileButton = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _time = null!;
    [Part] readonly Control _messagePrefixIcon = null!;
    [Part] readonly Border _bubble = null!;
    [Part] readonly Panel? _extraComponentsContainer = null;
    [Part] readonly Panel? _voiceMessageContainer = null;

    CommentPlace _place = null!;
    CommentActions _actions;
    /// <summary>
    /// Stays the entry's own text under a veil too; the codes for buddies and clubs are read from
    /// it.
    /// </summary>
    string _text = "";

    public FeedEntry? Entry => Item;

    /// <summary>It was said at the table where the player is.</summary>
    bool _IsAtTable => _place.FeedType == FeedTypes.PlayerChat;

    /// <summary>
    /// Looked up at each read, and null while the store doesn't know the author.
    /// </summary>
    UserBase? Author => UserStore.instance.GetUser(Entry?.Author);

    FeedListWidgetOptions? ListOptions => GetOptions()?.extraParams as FeedListWidgetOptions;

    /// <summary>
    /// What somebody wrote, as the player may read it: ready lines in his language, and no signs that turn the letters around them.
    /// </summary>
    /// <param name="message">As it was sent.</param>
    /// <param name="longest">So many letters are shown.</param>
    /// <param name="readyLine">The set and number of a ready line, or "".</param>
    public static string ReadableText(string message, int longest = LongestText, string readyLine = "")
    {
        var written = ReadyLines.Translate(Util.DecodeEncodedNonAsciiCharacters(message) ?? "", readyLine);
        // Goes by whole code points, so surrogate pairs stay together. Half a pair comes out of
        // EnumerateRunes as U+FFFD and is dropped along with the turning signs. The ends of the
        // ranges belong to them: U+202A and U+202E both go.
        var letters = written.EnumerateRunes().Where(letter =>
            letter.Value is not (>= 0x202A and <= 0x202E or >= 0x2066 and <= 0x2069 or 0xFFFD or 0x200E or 0x200F));
        // The filter gets the words without hidden signs in them. Trimming before the cut keeps
        // blanks at the start from using up the length; trimming again removes a blank on which
        // the cut may end.
        return Util.ShortString(Util.FilterLanguage(string.Concat(letters).Trim()), longest)!.Trim();
    }

    public void ShowTime() => _time.Text = Util.TimeAgo(Entry!.Time);

    protected override void OnCreated() => _AttachActions();

    protected override void _SetOptions(FeedEntry entry)
    {
        _place = CommentPlace.Of(ListOptions?.feedType ?? "", ListOptions?.feedID ?? "");
        _text = ReadableText(entry.Message, readyLine: entry.ReadyLine);
        var isBlocked = User.instance.blocked.IsUserBlocked(entry.Author);
        // The entry's own code wins. At 0 the author's is taken, and for an unknown author it
        // stays 0.
        var authorsCode = entry.AuthorsCode > 0 ? entry.AuthorsCode : Author?.info.mobCode ?? 0;
        var state = CommentRules.Of(entry, _text, _place, Author?.info.deleted == true, isBlocked, authorsCode);
        var isVeiled = state.Veil != CommentVeil.None;
        IsVisible = state.IsShown;
        _ShowAuthor(entry);
        _ShowText(_VeilText(state.Veil) ?? _text, isVeiled);
        // A panel left open by the former entry would otherwise show this one's actions unasked.
        HideToggleFeedActionList();
        _ShowActions(state.Actions);
        // The veil has to cover voice and club too, or a hidden comment could still be played.
        _ShowVoice(isVeiled ? null : entry);
        _ShowClan(!isVeiled && _place.FeedId == _place.ClubHangout ? ClanStore.instance.GetClan(entry.ClanId) : null);
    }

    /// <summary>A voice message stands in place of the words.</summary>
    void _ShowVoice(FeedEntry? entry)
    {
        // False for a null entry as well as for a null or empty VoiceId.
        var isVoice = entry is { VoiceId.Length: > 0 };
        _toggleFeedActionListButton.IsVisible = !isVoice;
        if (_voiceMessageContainer is null) return;
        _voiceMessageContainer.IsVisible = isVoice;
        if (!isVoice) return;
        // The player left by a former voice message is used again; one is created if there is
        // none.
        var voice = _voiceMessageContainer.Children.OfType<CommentItemVoiceCtrl>().FirstOrDefault()
            ?? Util.CreateInstance(R.data.feed.CommentItemVoice, _voiceMessageContainer);
        voice.SetOptions(new CommentItemVoiceOptions(entry!.VoiceId, entry.VoiceSeconds, _place.FeedType)
        {
            isGlobalVoiceChat = _place.IsClanFeed || _IsAtTable,
        });
    }

    /// <summary>The club to which a post of the hangout invites.</summary>
    void _ShowClan(ClanBase? clan)
    {
        if (_extraComponentsContainer is null) return;
        Util.DestroyChildren(_extraComponentsContainer);
        _extraComponentsContainer.IsVisible = clan is not null;
        if (clan is null) return;
        Util.CreateInstance(R.data.feed.CommentItemClanInfo, _extraComponentsContainer)
            .SetOptions(new CommentItemClanInfoOptions { clan = clan });
    }

    /// <summary>
    /// Null means that there is no veil text, and _SetOptions then shows the entry's own.
    /// </summary>
    static string? _VeilText(CommentVeil veil) => veil switch
    {
        CommentVeil.AuthorGone => Term("common/author_gone"),
        CommentVeil.AuthorBlocked => Term("common/author_blocked"),
        CommentVeil.ReportedHere => Term("common/hidden_by_player"),
        CommentVeil.ReportedByClub => Term("common/hidden_by_club"),
        CommentVeil.ReportedByMany => Term("common/hidden_by_many"),
        CommentVeil.ReportedByViewer => Term("clubs/event_msg_repored_by_you"),
        _ => null,
    };

    void _ShowAuthor(FeedEntry entry)
    {
        var isOwn = entry.Author == _place.Viewer;
        Classes.Set("own", isOwn);
        _bubble.Classes.Set("own", isOwn);
        // An unknown author who bears the feed's own id counts as the game. Other unknown authors
        // keep picture and name, with the text for unknown.
        var isFromGame = Author is null && entry.Author == _place.FeedId; // which has nobody to show
        _profileButton.IsVisible = _name.IsVisible = !isOwn && !isFromGame;
        _profileButton.SetUser(Author);
        _profileButton.ConfirmProfileVisit = ListOptions?.hideParentWindowOnProfileClick == true;
        _profileButton.IsAtTable = _IsAtTable;
        RichText.Show(_name, RichText.Escape(Author?.info.nameWithFlag ?? Term("common/unknown")));
        ShowTime();
        // On a pinned entry the icon stands in place of the time.
        _time.IsVisible = !entry.IsPinned;
        _messagePrefixIcon.IsVisible = entry.IsPinned;
    }

    void _ShowText(string text, bool isVeiled = false)
    {
        RichText.ShowWritten(_message, text);
        Classes.Set("veiled", isVeiled);
        _bubble.Classes.Set("gone", isVeiled);
        // The line that _Delete shows begins with an emoji of its own, so veiled texts are left
        // out here.
        Classes.Set("emoji", !isVeiled && TextPictures.FindEmoji(text) is not null);
    }
}
