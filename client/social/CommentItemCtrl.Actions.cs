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

    Dictionary<string, string?> Named => new() { ["type"] = _place.FeedType, ["touid"] = _place.FeedId, ["k"] = Entry!.Key };

    /// <summary>Folds the actions out or in.</summary>
    public void OnClickToggleFeedActionList()
    {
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
            // beside the play button of a voice message, which has no words to press
            if (!_toggleFeedActionListButton.IsVisible && (tap.Source as Visual)?.FindAncestorOfType<Button>(includeSelf: true) is null) OnClickToggleFeedActionList();
        };
        _viewButton.Click += (_, _) => List?.Open(Entry!);
        _deleteButton.Click += (_, _) => Run(() => _Ask("confirm/delete_confirm", null, "common/delete_text", isLoss: true, _Delete));
        _reportButton.Click += (_, _) => Run(() => _Ask("confirm/report_feed", "confirm/report_feed_confirm", "common/report_text", isLoss: false, _Report));
        _blockButton.Click += (_, _) => Run(() => _Ask("confirm/block_user",
            _place.FeedType == FeedTypes.ClanComments ? "confirm/block_writing_club_wall" : "confirm/block_writing_profile_wall", "common/block_user", isLoss: true, _Block));
        _pinButton.Click += (_, _) => Run(() => _Pin(true));
        _unPinButton.Click += (_, _) => Run(() => _Pin(false));
        _useCodeButton.Click += (_, _) => Run(_UseCode);
    }

    void _ShowActions(CommentActions actions)
    {
        _actions = actions;
        foreach (var (button, action) in new[]
        {
            (_pinButton, CommentActions.Pin), (_unPinButton, CommentActions.Unpin), (_deleteButton, CommentActions.Delete), (_blockButton, CommentActions.Block),
            (_reportButton, CommentActions.Report), (_viewButton, CommentActions.View), (_useCodeButton, CommentActions.AddBuddy | CommentActions.VisitClub),
        })
        {
            button.IsVisible = (actions & action) != 0;
        }
        _useCodeButton.Content = Term(actions.HasFlag(CommentActions.AddBuddy) ? "profile_panel/add_buddy_text" : "profile_panel/visit_club_text");
        if (actions == CommentActions.None) HideToggleFeedActionList();
    }

    async Task _Ask(string title, string? message, string button, bool isLoss, Func<Task> action)
    {
        var asked = Entry;
        var name = ("0", RichText.Escape(Author?.info.name));
        if (await this.Confirm(Term(title, name), message is null ? "" : Term(message, name), Term(button), isLoss) && Entry == asked) await action();
    }

    async Task _Delete()
    {
        var (entry, list) = (Entry!, List);
        if (await this.Ask("feed/delete_feed", Named) is null) return;
        list?.RemoveFeedItem(entry);
        if (Entry != entry) return; // the row shows another one by now
        HideToggleFeedActionList();
        _ShowVoice(null);
        _ShowClan(null);
        _messagePrefixIcon.IsVisible = false;
        _ShowText($"🚫 {Term("common/deleted")}", isVeiled: true);
        _ShowActions(entry.Author == _place.Viewer ? CommentActions.None : CommentActions.Block);
    }

    async Task _Report()
    {
        var (entry, list) = (Entry!, List);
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
        if ((await this.Call("feed/make_sticky", new(Named) { ["sticky"] = isPinned ? "1" : "0" })).IsDone) list?.MakeSticky(entry, isPinned);
        else _Alert("alert/unable_to_pin_msg");
    }

    Task _Block()
    {
        var entry = Entry!;
        var list = _place.FeedType == FeedTypes.ClanComments ? ClanStore.instance.GetOrAddClan(_place.FeedId).blocked : User.instance.blocked;
        list.BlockUser(entry.Author, (isDone, _) =>
        {
            if (!isDone) UIController.Flier(Term("flier/user_not_blocked"));
            if (!isDone || IsDestroyed || Entry != entry) return;
            _ShowActions(_actions & ~CommentActions.Block);
            _ShowVoice(null);
            _ShowText($"🚫 {Term("flier/user_blocked")}", isVeiled: true);
        });
        return Task.CompletedTask;
    }

    async Task _UseCode()
    {
        if (_actions.HasFlag(CommentActions.VisitClub))
        {
            var asked = Entry;
            if (await this.Call("clans/get_by_clan_code", new() { ["clcd"] = $"{Util.GetClanCodeFromMessage(_text)}" }) is { IsDone: true } reply && JsonFields.ToText(reply.json!["clid"]) is { } clan)
            {
                UIController.ShowClanWindowSingle(clan, "clan_" + clan);
                return;
            }
            UIController.Flier(Term("flier/clubs_not_available"));
            if (Entry == asked) _ShowActions(_actions & ~CommentActions.VisitClub);
            return;
        }
        var entry = Entry!;
        BuddyList.RecruitMobCode($"{Util.GetMobCodeFromMessage(_text)}", reply =>
        {
            if (!reply.IsDone && !reply.isCancelled) UIController.Alert("", BuddyList.DescribeRefusal(reply));
            if (reply.IsDone && !IsDestroyed && Entry == entry) _ShowActions(_actions & ~CommentActions.AddBuddy);
        });
    }

    static void _Alert(string message) => UIController.Alert(Term("common/oops"), Term(message));
}
