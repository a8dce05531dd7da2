/*
 * Lets the player search friends outside the game, pick some and invite them; subclasses say where
 * the friends come from and how invitations are sent. _SetOptions starts _Load, which feeds
 * friends in through _Add, possibly in several pages. A press on a row comes back through
 * OnFBAppInviteItemSelectChange, which keeps the item's flag and _selected in step. Submitting
 * sets _isSending, which freezes the choice and the messages about loading until the window
 * closes.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Invites;

/// <summary>Friends outside the game. The player picks those whom he invites; without a choice he invites all.</summary>
public abstract class AppInviteWindowCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    /// <summary>
    /// Limits the rows drawn, not the friends held: with 120 friends loaded and no choice made, 50
    /// are shown and all 120 are invited.
    /// </summary>
    const int MostRows = 50;

    [Part] readonly TextBlock _subTitle = null!;
    [Part] readonly TextBox _searchEntry = null!;
    [Part] readonly Button _clearSearchButton = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _nobodyFound = null!;
    [Part] readonly TextBlock _infoMessage = null!;
    [Part] readonly Button _clearAllButton = null!;
    [Part] readonly Button _submitButton = null!;

    readonly List<FBAppInviteItemOptions> _friends = [];
    /// <summary>
    /// Holds exactly the items whose isSelected is true, so both must change together. The rows
    /// draw from the flag; the sending and the counts use this list.
    /// </summary>
    readonly List<FBAppInviteItemOptions> _selected = [];
    bool _isSending;

    /// <summary>Where these friends are.</summary>
    protected abstract string _Provider { get; }

    /// <summary>What stands above them; "\n" is a new line.</summary>
    protected abstract string _Description { get; }

    public void OnClickSubmitButton() => Run(async () =>
    {
        // A second press would send the invitations twice. The flag is not set back, since the
        // window closes after the sending.
        if (_isSending) return;
        _isSending = true;
        _submitButton.IsEnabled = _clearAllButton.IsEnabled = false;
        Analytics.TrackViralityEvent(Name!, _selected.Count > 0 ? "invite_selected" : "invite_all");
        var invited = _selected.Count > 0 ? _selected : _friends;
        // The ids are copied into a new list, so pages that arrive during the sending do not join
        // it. WaitAsync ends only the waiting when Life ends; the task that sends is not stopped
        // by it.
        var isSent = await _Send([.. invited.Select(item => item.friend.Id)]).WaitAsync(Life);
        if (isSent) UIController.Flier(Term("privatetable/invited_text"));
        Close();
    });

    public void OnFBAppInviteItemSelectChange(FBAppInviteItemOptions item)
    {
        if (_isSending) return;
        item.isSelected = !item.isSelected;
        if (item.isSelected) _selected.Add(item);
        else _selected.Remove(item);
        _UpdateComponentStates();
    }

    /// <summary>Gets the friends and adds them.</summary>
    protected abstract Task _Load();

    /// <returns>False when he has stopped it, or it failed.</returns>
    protected abstract Task<bool> _Send(IReadOnlyList<string> friends);

    protected void _Add(IEnumerable<OutsideFriend> friends)
    {
        var isFirst = _friends.Count == 0;
        _friends.AddRange(friends.Select(friend => new FBAppInviteItemOptions(friend)));
        // Redrawing is skipped where it would change nothing: after a first page of 50, a second
        // one brings the count to 100, but without a search the same first 50 rows stay.
        if (isFirst || _friends.Count <= MostRows) _RenderFriendsList();
        _UpdateComponentStates();
    }

    /// <summary>Tells how it goes with getting the friends. Once invitations are on their way, only those matter.</summary>
    protected void _Tell(string message)
    {
        if (!_isSending) _infoMessage.Text = message;
    }

    /// <summary>
    /// Writes the text directly, because _Tell is silent while invitations are being sent, which is
    /// just when this is called.
    /// </summary>
    protected void _TellSent(int count, int total) =>
        _infoMessage.Text = Term("buddy/inviting_friends", ("count", count), ("total", total));

    protected void _TellFailure() => _Tell(Term("flier/unable_to_connect_to") + _Provider);

    protected override void OnCreated()
    {
        base.OnCreated();
        _searchEntry.TextChanged += (_, _) =>
        {
            _clearSearchButton.IsVisible = !string.IsNullOrEmpty(_searchEntry.Text);
            _RenderFriendsList();
        };
        _clearSearchButton.Click += (_, _) =>
        {
            // Changing the text raises TextChanged, whose handler hides this button and redraws
            // the list, so neither is repeated here.
            _searchEntry.Text = "";
            _searchEntry.Focus();
        };
        _submitButton.Click += (_, _) => OnClickSubmitButton();
        _clearAllButton.Click += (_, _) =>
        {
            // The flags must be cleared while the list still names the items; after Clear there
            // would be nothing left to go through.
            foreach (var item in _selected) item.isSelected = false;
            _selected.Clear();
            _RenderFriendsList();
            _UpdateComponentStates();
        };
    }

    protected override void _SetOptions(ClosableWindowOptions options)
    {
        _subTitle.Text = _Description.Replace("\\n", "\n");
        _UpdateComponentStates();
        Analytics.TrackViralityEvent(Name!, "show");
        // Must follow _UpdateComponentStates, which writes the hint to select friends into the
        // same text block and would overwrite this message.
        _Tell(Term("buddy/loading_friends", ("provider", _Provider)));
        Run(_Load);
    }

    void _RenderFriendsList()
    {
        // An empty search matches each name, because every string contains the empty one.
        var wanted = _searchEntry.Text ?? "";
        var found = _friends
            .Where(item => item.friend.Name.Contains(wanted, StringComparison.CurrentCultureIgnoreCase))
            .Take(MostRows)
            .ToArray();
        _list.RenderItems(new DataListOptions { itemsList = found, componentTemplate = R.data.coreUtil.FBAppInviteItem });
        // Stays hidden as long as no friends have arrived, so that loading does not look like a
        // search without result.
        _nobodyFound.IsVisible = found.Length == 0 && _friends.Count > 0;
    }

    void _UpdateComponentStates()
    {
        if (_isSending) return; // the invitations on their way are told
        _submitButton.IsEnabled = _friends.Count > 0;
        _submitButton.Content = Term(_selected.Count > 0 ? "privatetable/invite_text" : "buddy/invite_all");
        _clearAllButton.IsVisible = _selected.Count > 0;
        _Tell(_selected.Count > 0
            ? Term("buddy/friends_selected", ("count", _selected.Count), ("total", _friends.Count))
            : Term("buddy/select_friends"));
    }
}

public sealed record FBAppInviteItemOptions(OutsideFriend friend)
{
    public bool isSelected { get; set; }
}

/// <summary>A friend outside the game; a press picks him.</summary>
public sealed class FBAppInviteItemCtrl : DataListItemCtrl<FBAppInviteItemOptions>
{
    [Part] readonly Button _itemButton = null!;
    [Part] readonly ImageItemCtrl _icon = null!;
    [Part] readonly TextBlock _friendName = null!;

    protected override void OnCreated() => _itemButton.Click += (_, _) =>
    {
        Up<AppInviteWindowCtrl>()?.OnFBAppInviteItemSelectChange(Item!);
        _SetOptions(Item!);
    };

    protected override void _SetOptions(FBAppInviteItemOptions item)
    {
        _friendName.Text = item.friend.Name;
        _icon.SetUrl(item.friend.Picture);
        Classes.Set("own", item.isSelected);
    }
}
