/*
 * Shows suggested players and sends them buddy requests, singly or all at once. The suggestions
 * come with the options or, if there are none, from BuddySuggestions.LoadAsync; both ways end in
 * _Render, which builds the rows from _suggestions. IsSent lives on the BuddySuggestion that list
 * and row share, so what either of them notes is there at the next drawing. Requests go through
 * BuddyList.AskAsync, and a null from it leaves the players unsent.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record BuddyRecommendWidgetOptions : WidgetItemOptions
{
    /// <summary>Where it was opened from.</summary>
    public string src { get; init; } = "";

    /// <summary>Whom it shows; without any it asks the server.</summary>
    public IReadOnlyList<BuddySuggestion> suggestions { get; init; } = [];
}

/// <summary>Players whom the player has met at tables. He can ask them to become buddies.</summary>
public sealed class BuddyRecommendWidgetCtrl : WidgetItemCtrl<BuddyRecommendWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _askAllButton = null!;

    List<BuddySuggestion> _suggestions = [];

    public void OnClickSendAll() => Run(async () =>
    {
        _askAllButton.IsEnabled = false;
        // Taken before the await, so the flags below are set for exactly those who were asked,
        // even if _suggestions has changed meanwhile.
        BuddySuggestion[] open = [.. _suggestions.Where(suggestion => !suggestion.IsSent)];
        if (await BuddyList.AskAsync(this, open.Select(suggestion => suggestion.User.userId)) is { } reached)
        {
            // Only ids in the reply count as asked: with three open and two reached, the third
            // stays unsent and _Render enables the button again.
            foreach (var suggestion in open) suggestion.IsSent = reached.Contains(suggestion.User.userId);
            UIController.Flier(Term("flier/added_buddy_req", ("0", $"{reached.Count:N0}")));
            BuddySuggestions.Track("send_invite", count: open.Length);
            Up<DealerMessageWindowCtrl>()?.OnClickContinueButton();
        }
        _Render();
    });

    protected override void OnCreated() => _askAllButton.Click += (_, _) => OnClickSendAll();

    protected override void _SetOptions(BuddyRecommendWidgetOptions options)
    {
        // A copy, because the handler below removes entries and the list in the options must not
        // shrink with it.
        _suggestions = [.. options.suggestions];
        _Render();
        if (_suggestions.Count == 0) Run(_Load);
        BuddySuggestions.Track("window_open", options.src);
        Follow(BuddyList.Changed, () =>
        {
            // Whoever has become a buddy drops out; when the last one goes, _Render hides the
            // widget.
            _suggestions.RemoveAll(suggestion => User.instance.mobs.IsMobMember(suggestion.User.userId));
            _Render();
        });
    }

    async Task _Load()
    {
        // WaitAsync gives up the wait when Life ends, so a late reply never gets as far as
        // _Render; the call itself goes on.
        _suggestions = [.. await BuddySuggestions.LoadAsync().WaitAsync(Life)];
        _Render();
    }

    void _Render()
    {
        IsVisible = _suggestions.Count > 0;
        _askAllButton.IsEnabled = _suggestions.Any(suggestion => !suggestion.IsSent);
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. _suggestions],
            componentTemplate = R.data.pokerBuddies.BuddyRecommendItem,
        });
    }
}

/// <summary>Somebody who might become a buddy.</summary>
public sealed class BuddySuggestion(UserBase user)
{
    public UserBase User { get; } = user;

    /// <summary>He has been asked.</summary>
    public bool IsSent { get; set; }
}

public sealed class BuddyRecommendItemCtrl : DataListItemCtrl<BuddySuggestion>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _shareButton = null!;

    protected override void OnCreated() => _shareButton.Click += (_, _) => Run(() => _Ask(Item!));

    protected override void _SetOptions(BuddySuggestion item)
    {
        _player.Show(item.User, Whereabouts.Describe(item.User));
        _player.ShowDone(item.IsSent ? Term("buddy/asked") : null);
        _shareButton.IsEnabled = true;
    }

    async Task _Ask(BuddySuggestion item)
    {
        _shareButton.IsEnabled = false;
        // Sent takes both a reply and a reached player. On null the && skips _Tell, so neither
        // message is shown from here.
        item.IsSent = await BuddyList.AskAsync(this, [item.User.userId]) is { } reached && _Tell(item.User, reached.Count > 0);
        // The row may show another suggestion by now. The flag is kept on the item anyway, and
        // only a row that still shows it is drawn again.
        if (Item == item) _SetOptions(item);
    }

    static bool _Tell(UserBase player, bool isReached)
    {
        var name = RichText.Escape(player.info.name);
        UIController.Flier(isReached ? Term("buddy/request_sent", ("name", name)) : Term("buddy/not_there", ("name", name)));
        if (isReached) BuddySuggestions.Track("send_invite", count: 1);
        return isReached;
    }
}
