using Avalonia.Controls;

namespace Quillmoor.Clans;

public sealed record ClanInvitesWidgetOptions : WidgetItemOptions
{
    public string invitesType { get; init; } = "claninvites";
    /// <summary>Only who may answer sees requests.</summary>
    public bool isAdminUser { get; init; }
}

/// <summary>Who would like to join the player's club. Another who answers, or a new request, shows at once.</summary>
public sealed class ClanInvitesWidgetCtrl : WidgetItemCtrl<ClanInvitesWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly Control _headerContainer = null!;

    int _requestCount = -1;

    public bool IsListRendered() => _list.GetItemsCount() > 0;

    protected override void _SetOptions(ClanInvitesWidgetOptions options)
    {
        IsVisible = false;
        _title.Text = Term(options.invitesType == "claninvites" ? "clubs/join_requests" : "clubs/match_requests");
        if (!options.isAdminUser || User.instance.info.clan is not { } clan) return;
        _OnClanChanged();
        Follow(clan.Changed, _OnClanChanged);
    }

    void _OnClanChanged()
    {
        if (User.instance.info.clan is not { } clan || clan.requestCount == _requestCount) return;
        _requestCount = clan.requestCount;
        Run(_GetList);
    }

    async Task _GetList()
    {
        var reply = await this.Call(Options!.invitesType == "claninvites" ? "claninvite/get_invites" : "clanwar/get_invites");
        if (!reply.IsDone) return;
        ClanInvitesItemOptions[] invites =
        [
            .. (reply.json!["invites"] as JsonObject ?? []).Where(invite => invite.Value is JsonObject)
                .Select(invite => new ClanInvitesItemOptions(invite.Key, invite.Value!.AsObject().Long("t", 0))).OrderByDescending(invite => invite.timestamp),
        ];
        IsVisible = _headerContainer.IsVisible = invites.Length > 0;
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.clan.ClanInvitesItem, itemsList = invites });
    }
}

/// <summary>A request.</summary>
/// <param name="userId">Who asks.</param>
/// <param name="timestamp">When, in seconds of the server's clock.</param>
public sealed record ClanInvitesItemOptions(string userId, long timestamp);

/// <summary>Somebody who would like to join, with all that helps to decide.</summary>
public sealed class ClanInvitesItemCtrl : DataListItemCtrl<ClanInvitesItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _acceptButton = null!;
    [Part] readonly Button _rejectButton = null!;

    ClanInvitesItemOptions? _invite;

    protected override void OnCreated()
    {
        _acceptButton.Click += (_, _) => Run(() => _Accept(isForced: false));
        _rejectButton.Click += (_, _) => Run(_Reject);
    }

    protected override void _SetOptions(ClanInvitesItemOptions item)
    {
        _invite = item;
        _acceptButton.IsVisible = _rejectButton.IsVisible = true;
        _player.Show(item.userId, user => $"{_Describe(user)} · {Util.TimeAgo(item.timestamp)}");
    }

    static string _Describe(UserBase user)
    {
        string[] facts =
        [
            $"{Term("common/level_text")} {user.stats.level:N0}",
            user.info.tournamentLeagueItemConf is { } league ? LocalizationHandler.GetLocaleDynaConf(league, "n") : "",
            user.stats.cash > 0 ? Term("buddy/chips_buddy", ("0", Util.FormatNumber(user.stats.cash))) : "",
        ];
        return string.Join(" · ", facts.Where(fact => fact != ""));
    }

    async Task _Accept(bool isForced)
    {
        var invite = _invite!;
        Dictionary<string, string?> parameters = new() { ["ouid"] = invite.userId };
        if (isForced) parameters["frqa"] = "1";
        var reply = await _Send("claninvite/accept_invite", parameters);
        if (_invite != invite || reply.isCancelled) return;
        var error = JsonFields.ToText(reply.json?["err"]);
        if (reply.IsDone || error == "mbexists") _Close("clubs/request_accepted");
        else if (error == "c_rqa" && JsonFields.ToLong(reply.json?["ou_c"]) is { } chips) await _AskForced(chips);
        else if (error == "cloucle") _Close("clubs/request_too_late");
        else IOErrors.ShowError(reply);
    }

    async Task _Reject()
    {
        var invite = _invite!;
        var reply = await _Send("claninvite/reject_invite", new() { ["ouid"] = invite.userId });
        if (_invite != invite || reply.isCancelled) return;
        if (reply.IsDone) _Close("clubs/request_rejected");
        else IOErrors.ShowError(reply);
    }

    async Task<IOResponse> _Send(string path, Dictionary<string, string?> parameters)
    {
        _acceptButton.IsEnabled = _rejectButton.IsEnabled = false;
        try
        {
            return await this.Call(path, parameters);
        }
        finally
        {
            _acceptButton.IsEnabled = _rejectButton.IsEnabled = true;
        }
    }

    /// <summary>The row stays as an answer until the list is fetched again.</summary>
    void _Close(string term)
    {
        _acceptButton.IsVisible = _rejectButton.IsVisible = false;
        _player.ShowNote(Term(term, ("name", RichText.Escape(_player.Player?.info.name))));
    }

    async Task _AskForced(long chips)
    {
        var asked = _invite;
        var message = Term("clubs/user_low_chips", ("user", RichText.Escape(_player.Player?.info.name)), ("userChips", Util.FormatNumber(chips)), ("requiredChips", Util.FormatNumber(User.instance.info.clan?.info.requiredChips ?? 0)));
        if (await this.Confirm(Term("common/confirm"), message, Term("common/accept_btn_text")) && _invite == asked) await _Accept(isForced: true);
    }
}
