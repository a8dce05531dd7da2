/*
 * Runs the buttons of a comment row. _AttachActions wires them once when the row is created;
 * _ShowActions sets which of them the present entry offers and keeps that in _actions. Delete,
 * report and block pass through _Ask before they reach the server. A row can be given another
 * entry while a reply is awaited, so the handlers remember Entry first and compare it before they
 * redraw the row.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Social.Buddies;

namespace Quillmoor.Social;

// What can be done with a comment.
partial class CommentItemCtrl
{
    [Part] readonly Button _toggleFeedActionListButton = null!;
    [Part] readonly Control _feedActionListPanel = null!;
    [Part] readonly Button _pinButton = null!;
    [Part] readonly Button _unPinButton = null!;
    [Part] readonly Button _deleteButton = null!;
    [Part] readonly Button _useCodeButton = null!;
    [Part] readonly Button _blockButton = null!;
    [Part] readonly Button _reportButton = null!;
    [Part] readonly Button _viewButton = null!;

    FeedListWidgetCtrl? List => Up<FeedListWidgetCtrl>();

    /// <summary>
    /// Names the comment to the server by feed kind, feed id and key. Each read builds a new
    /// dictionary and needs an Entry.
    /// </summary>
    Dictionary<string, string?> Named => new() { ["type"] = _place.FeedType, ["touid"] = _place.FeedId, ["k"] = Entry!.Key };

    /// <summary>Folds the actions out or in.</summary>
    public void OnClickToggleFeedActionList()
    {
        // With no actions the panel would fold out empty.
        if (_actions == CommentActions.None) return;
        var isOpen = !_feedActionListPanel.IsVisible;
        _FoldOut(isOpen);
        if (isOpen) List?.OnFeedListItemSelected(Entry!);
    }

    public void HideToggleFeedActionList() => _FoldOut(false);

    void _FoldOut(bool isOpen)
    {
        _feedActionListPanel.IsVisible = isOpen;
        _bubble.Classes.Set("open", isOpen);
    }

    void _AttachActions()
    {
        _toggleFeedActionListButton.Click += (_, _) => OnClickToggleFeedActionList();
        _bubble.Tapped += (_, tap) =>
        {
            // _ShowVoice hides the toggle for voice messages, so a tap on the bubble opens the
            // actions there and is ignored for written ones.
            if (_toggleFeedActionListButton.IsVisible) return;

            // a voice message has no words to press, but a play button of its own
            var isOnButton = (tap.Source as Visual)?.FindAncestorOfType<Button>(includeSelf: true) is not null;
            // The search starts at the tapped part and goes up, so a tap on an icon inside a
            // button counts as the button's.
            if (!isOnButton) OnClickToggleFeedActionList();
        };
        _viewButton.Click += (_, _) => List?.Open(Entry!);
        _deleteButton.Click += (_, _) => Run(() => _Ask("confirm/delete_confirm", null, "common/delete_text", isLoss: true, _Delete));
        _reportButton.Click += (_, _) => Run(() =>
            _Ask("confirm/report_feed", "confirm/report_feed_confirm", "common/report_text", isLoss: false, _Report));
        _blockButton.Click += (_, _) => Run(() =>
        {
            var isOfClub = _place.FeedType == FeedTypes.ClanComments;
            var message = isOfClub ? "confirm/block_writing_club_wall" : "confirm/block_writing_profile_wall";
            return _Ask("confirm/block_user", message, "common/block_user", isLoss: true, _Block);
        });
        _pinButton.Click += (_, _) => Run(() => _Pin(true));
        _unPinButton.Click += (_, _) => Run(() => _Pin(false));
        _useCodeButton.Click += (_, _) => Run(_UseCode);
    }

    void _ShowActions(CommentActions actions)
    {
        // Kept because later steps take out one flag and pass the rest here again: Block and
        // Report without Block leaves Report.
        _actions = actions;
        _pinButton.IsVisible = actions.HasFlag(CommentActions.Pin);
        _unPinButton.IsVisible = actions.HasFlag(CommentActions.Unpin);
        _deleteButton.IsVisible = actions.HasFlag(CommentActions.Delete);
        _blockButton.IsVisible = actions.HasFlag(CommentActions.Block);
        _reportButton.IsVisible = actions.HasFlag(CommentActions.Report);
        _viewButton.IsVisible = actions.HasFlag(CommentActions.View);
        _useCodeButton.IsVisible = (actions & (CommentActions.AddBuddy | CommentActions.VisitClub)) != 0;
        var isBuddyCode = actions.HasFlag(CommentActions.AddBuddy);
        _useCodeButton.Content = Term(isBuddyCode ? "profile_panel/add_buddy_text" : "profile_panel/visit_club_text");
        if (actions == CommentActions.None) HideToggleFeedActionList();
    }

    /// <summary>
    /// Runs the action if the player agrees and the row still shows the entry that the question was
    /// about. The actions read Entry anew, so without that check a yes could hit another comment.
    /// </summary>
    async Task _Ask(string title, string? message, string button, bool isLoss, Func<Task> action)
    {
        var asked = Entry;
        // Fills {0} in the title and the message; escaped, because a name may hold markup.
        var name = ("0", RichText.Escape(Author?.info.name));
        var isWanted = await this.Confirm(Term(title, name), message is null ? "" : Term(message, name), Term(button), isLoss);
        if (isWanted && Entry == asked) await action();
    }

    async Task _Delete()
    {
        // Both are taken before the wait, since the row may show another entry or stand elsewhere
        // afterwards.
        var (entry, list) = (Entry!, List);
        if (await this.Ask("feed/delete_feed", Named) is null) return;
        // The list drops the entry even if this row has moved on; the redraw below is what depends
        // on the row.
        list?.RemoveFeedItem(entry);
        if (Entry != entry) return; // the row shows another one by now
        HideToggleFeedActionList();
        _ShowVoice(null);
        _ShowClan(null);
        _messagePrefixIcon.IsVisible = false;
        _ShowText($"🚫 {Term("common/deleted")}", isVeiled: true);
        // On one's own deleted comment nothing is left to do; on somebody else's the author can
        // still be blocked.
        _ShowActions(entry.Author == _place.Viewer ? CommentActions.None : CommentActions.Block);
    }

    async Task _Report()
    {
        var (entry, list) = (Entry!, List);
        // The list hears of the report once the server has taken it. A refusal leaves row and list
        // as they were.
        if (!(await this.Call("feed/report", new(Named) { ["f"] = entry.Author, ["report"] = "1" })).IsDone)
        {
            _Alert("alert/unable_to_report_msg");
            return;
        }
        UIController.Flier(Term("flier/message_reported"));
        list?.Report(entry);
    }

    async Task _Pin(bool isPinned)
    {
        var (entry, list) = (Entry!, List);
        var reply = await this.Call("feed/make_sticky", new(Named) { ["sticky"] = isPinned ? "1" : "0" });
        // The row doesn't redraw itself here; the new state goes to the list.
        if (reply.IsDone) list?.MakeSticky(entry, isPinned);
        else _Alert("alert/unable_to_pin_msg");
    }

    /// <summary>
    /// Returns before the server has answered, and the rest happens in the callback. The finished
    /// task is there to fit _Ask, which takes a Func&lt;Task&gt;.
    /// </summary>
    Task _Block()
    {
        var entry = Entry!;
        User.FeedBlockList.Of(_place.FeedType, _place.FeedId).BlockUser(entry.Author, (isDone, _) =>
        {
            if (!isDone) UIController.Flier(Term("flier/user_not_blocked"));
            // After a successful block the row may be gone or show another entry, and then there
            // is nothing to redraw.
            if (!isDone || IsDestroyed || Entry != entry) return;
            _ShowActions(_actions & ~CommentActions.Block);
            _ShowVoice(null);
            _ShowText($"🚫 {Term("flier/user_blocked")}", isVeiled: true);
        });
        return Task.CompletedTask;
    }

    async Task _UseCode()
    {
        if (_actions.HasFlag(CommentActions.VisitClub)) await _VisitClub();
        else _AddBuddy();
    }

    async Task _VisitClub()
    {
        var asked = Entry;
        // The code is read from the readable _text, not from the message as sent.
        var reply = await this.Call("clans/get_by_clan_code", new() { ["clcd"] = $"{Util.GetClanCodeFromMessage(_text)}" });
        // A club is opened if the reply is done and also holds a club id. Otherwise the visit
        // action is taken off the row.
        if (reply.IsDone && reply.json.Text("clid") is { } clan)
        {
            UIController.ShowClanWindowSingle(clan);
            return;
        }
        UIController.Flier(Term("flier/clubs_not_available"));
        if (Entry == asked) _ShowActions(_actions & ~CommentActions.VisitClub);
    }

    void _AddBuddy()
    {
        var entry = Entry!;
        BuddyList.RecruitMobCode($"{Util.GetMobCodeFromMessage(_text)}", reply =>
        {
            // A cancelled request ends in silence. A refused one is explained and keeps the
            // action, so the player can try again.
            if (!reply.IsDone && !reply.isCancelled) UIController.Alert("", BuddyList.DescribeRefusal(reply));
            if (reply.IsDone && !IsDestroyed && Entry == entry) _ShowActions(_actions & ~CommentActions.AddBuddy);
        });
    }

    /// <summary>
    /// Takes the key of a text, not the text itself.
    /// </summary>
    static void _Alert(string message) => UIController.Alert(Term("common/oops"), Term(message));
}
