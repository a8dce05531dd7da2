/*
 * Lets a club member with the right to do so give another member a new rank or remove him. The
 * view is built anew from the club at the start and whenever the club changes, while a picked rank
 * is just remembered until it is saved. Saving and removing first ask for confirmation and then
 * call the server. Success, or the news that one of the two is no longer a member, leads back to
 * the previous page, and a flag keeps that from happening twice.
 */
using Avalonia.Controls;

namespace Quillmoor.Clans;

public sealed record ClanMembersEditItemOptions : MetroWidgetItemOptions
{
    public UserBase? user { get; init; }
    public ClanBase? clan { get; init; }
}

/// <summary>Gives a member another rank, or takes him out of the club.</summary>
public sealed class ClanMembersEditItemCtrl : MetroWidgetItemCtrl<ClanMembersEditItemOptions>
{
    const int LongestName = 20;

    [Part] readonly TextBlock _name = null!;
    [Part] readonly Avatar _face = null!;
    [Part] readonly ButtonSetCtrl _rolesContainer = null!;
    [Part] readonly Button _kickoutButton = null!;
    [Part] readonly Button _saveButton = null!;

    /// <summary>
    /// The ranks the viewer may give, in the order of the buttons: a button's index is an index
    /// into this list, so the two must be rebuilt together.
    /// </summary>
    readonly List<Items.ItemConf> _ranks = [];
    ClanBase.MemberItem? _memberItem;
    /// <summary>
    /// _rank is the member's rank when the choice was last reset, _selectedRank what is chosen now.
    /// Comparing the first with the club's data shows whether someone else has changed the rank
    /// meanwhile.
    /// </summary>
    int _rank, _selectedRank;
    bool _hasLeft;

    public void OnClickRank(int index)
    {
        // Notes the choice without sending it. A negative index leaves the choice as it was.
        if (index >= 0) _selectedRank = _RankOf(_ranks[index]);
    }

    public void OnClickSaveButton()
    {
        if (_memberItem is not { } member) return;
        // Nothing has changed, so it leaves without a question or a call.
        if (_selectedRank == member.rank)
        {
            _Leave();
            return;
        }
        // _Show keeps the choice either among _ranks or equal to the member's own rank. The latter
        // has been dealt with above, so First finds an entry.
        var chosen = _ranks.First(rank => _RankOf(rank) == _selectedRank);
        var question = Term("confirm/user_rank_confirm",
            ("0", RichText.Escape(member.user.info.name)), ("1", member.RankName), ("2", _NameOf(chosen)));
        // Giving away the leader's rank costs the viewer his own, so this question carries a
        // warning and is marked as a loss.
        var isOwnGiven = _selectedRank == ClanRights.Leader;
        var message = isOwnGiven ? (Term("confirm/demoted_to_manager_confirm") + Term("confirm/admin_rank_assigns")).Trim() : "";
        var yes = Term(isOwnGiven ? "confirm/do_hand_over" : "confirm/do_change");
        Run(async () =>
        {
            if (await this.Confirm(question, message, yes, isLoss: isOwnGiven)) await _UpdateClanMemberRank(member.user.userId, chosen);
        });
    }

    public void OnClickKickoutButton()
    {
        if (_memberItem is not { } member) return;
        var name = ("0", RichText.Escape(member.user.info.name));
        var (question, means) = (Term("confirm/kick_from_club", name), Term("confirm/kick_means", name));
        // Member and texts are taken before the question, so the answer concerns the person named
        // in it even if the club changes while it is open.
        Run(async () =>
        {
            if (await this.Confirm(question, means, Term("clubs/remove_member"), isLoss: true)) await _Remove(member.user.userId);
        });
    }

    protected override void OnCreated()
    {
        _rolesContainer.OnButtonClick += (index, _) => OnClickRank(index);
        _saveButton.Click += (_, _) => OnClickSaveButton();
        _kickoutButton.Click += (_, _) => OnClickKickoutButton();
    }

    protected override void _SetOptions(ClanMembersEditItemOptions options)
    {
        // Makes _Show take over the new member's rank instead of keeping a choice made for the one
        // before.
        _rank = _selectedRank = 0;
        _Show();
        if (options.clan is { } clan) Follow(clan.Changed, _Show);
    }

    static string _NameOf(Items.ItemConf rank) => LocalizationHandler.GetLocaleDynaConf(rank, "n");

    static int _RankOf(Items.ItemConf rank) => rank.Settings.Int("clrv", 0);

    /// <summary>So many members of a club may have a rank.</summary>
    static int _PlacesOf(Items.ItemConf rank) => rank.Settings.Int("clrml", 0);

    /// <summary>Back to where the member was chosen, past the list of what can be changed about him.</summary>
    void _Leave()
    {
        // An answer may arrive when this page is gone already; going back then would take the
        // player away from another page.
        if (_hasLeft || IsDestroyed) return;
        _hasLeft = true; // the club's news and the answer to his own deed both lead here
        MetroOverlayManager.instance.DeleteLastNavigationHistory();
        GoBack();
    }

    /// <summary>Who has left the club meanwhile can't be changed any more. What is chosen stays chosen while the club goes on.</summary>
    void _Show()
    {
        if (Options is not { clan: { } clan, user: { } user }) return;
        _memberItem = clan.members.GetMemberItem(user.userId);
        // The viewer has to be a member too: without his own rank there is nothing to tell his
        // rights by.
        if (_memberItem is not { } member || clan.members.GetMemberItem(User.instance.userId) is not { } viewer)
        {
            _Leave();
            return;
        }
        RichText.Show(_name, RichText.Escape(Util.ShortString(user.info.name, LongestName)));
        _face.ShowPlayer(user);
        var isViewer = member == viewer;
        _kickoutButton.IsVisible = ClanRights.MayRemove(viewer.rank, member.rank, isViewer);
        _ranks.Clear();
        _ranks.AddRange(Items.instance.GetClanRanks().Where(rank => ClanRights.MayGive(viewer.rank, member.rank, _RankOf(rank), isViewer)));
        // Example: the member has rank 2 and 3 is chosen. Other club news keeps the 3, but if he
        // becomes 1 meanwhile, or 3 may no longer be given, the choice falls back to his present
        // rank.
        if (member.rank != _rank || !_ranks.Exists(rank => _RankOf(rank) == _selectedRank)) _rank = _selectedRank = member.rank;
        _rolesContainer.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.coreComponents.PickRow,
            autoSelectDefault = false,
            defferedInit = false,
            defferedRefresh = false,
            buttons = [.. _ranks.Select(rank => _RowOf(rank, clan))],
        });
        // The member's own rank may be missing from those the viewer can give; then no button is
        // selected.
        if (_ranks.FindIndex(rank => _RankOf(rank) == _selectedRank) is >= 0 and var chosen) _rolesContainer.SelectButton(chosen);
    }

    PickRowOptions _RowOf(Items.ItemConf rank, ClanBase clan)
    {
        // Counted from the present members, including the one being edited if he holds this rank.
        var taken = clan.members.list.Count(member => member.rank == _RankOf(rank));
        return new PickRowOptions
        {
            text = _NameOf(rank),
            note = Term($"clubs/rank_{rank.name}_does"),
            figure = Term("common/count_of", ("count", $"{taken}"), ("total", $"{_PlacesOf(rank)}")),
            changeTextStyle = false,
            selected = _RankOf(rank) == _selectedRank,
        };
    }

    /// <summary>
    /// Leaves on success. On a refusal the page stays, with the choice kept for another try.
    /// </summary>
    async Task _UpdateClanMemberRank(string userId, Items.ItemConf rank)
    {
        var reply = await this.Call("clanaction/update_member_rank", new() { ["ouid"] = userId, ["r"] = $"{_RankOf(rank)}" });
        if (reply.IsDone)
        {
            _Leave();
            return;
        }
        var deputy = Items.instance.GetGroupItem("CLAN_RANKS", $"{ClanRights.Deputy}");
        // Refusals with a text of their own are matched by code, and two of them name a rank and
        // its number of places. Others, or a missing deputy entry, give null and fall to the
        // general error.
        var message = reply.Error switch
        {
            "clury" => Term("alert/clury"),
            "clurs" => Term("alert/clurs"),
            "clurinv" => Term("alert/clurinv"),
            "clurml" => Term("alert/clurml", ("0", $"{_PlacesOf(rank)}"), ("1", _NameOf(rank))),
            "clurubc" when deputy is not null => Term("alert/clurubc", ("0", _NameOf(deputy)), ("1", $"{_PlacesOf(deputy)}")),
            _ => null,
        };
        if (message is null) IOErrors.ShowError(reply);
        else UIController.Alert(Term("common/oops"), message);
    }

    async Task _Remove(string userId)
    {
        // Null means that the removal didn't go through, so the page stays open.
        if (await this.Ask("clanaction/remove_member", new() { ["ouid"] = userId }) is not null) _Leave();
    }
}
