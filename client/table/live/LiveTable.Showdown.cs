using Quillmoor.Competitions.Showdowns;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Live;

// A showdown goes on beside its tables: others join, its time runs, and the blinds rise with it.
partial class LiveTable
{
    WaitingMessage? _waiting;
    long _blindFactor;
    bool _couldInvite;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(_Room?.info.showdownId);

    /// <summary>Who plays may ask others to come, as long as one can join.</summary>
    bool _CanInviteToShowdown => _Room?.data.seats.viewerSeatId >= 0
        && _Showdown is { } showdown
        && showdown.IsOpen()
        && showdown.ShowdownInfo.GetReJoinTimeLimit() > 0;

    /// <summary>Until the first hand, everybody who leaves gets his buy-in back.</summary>
    internal bool HasShowdownBegun => _Showdown?.ShowdownInfo.status != ShowdownInfo.Seating;

    internal bool HasShowdownOtherTables => _Showdown?.ShowdownInfo.roomsCount > 1;

    void _TickShowdown()
    {
        if (table.gameMode != PokerLobbyGameTypes.Showdown || _Room is null || _Terms is null) return;
        table.controls.ShowNextLevel(_Showdown);
        _TellHigherBlinds();
        if (_couldInvite != _CanInviteToShowdown)
        {
            _couldInvite = !_couldInvite;
            table.seats.RenderAll();
        }
        if (_FindWaitingMessage() is var message && message == _waiting) return;
        if (message is null && _waiting is { Stays: true }) table.HideMessage();
        _RefreshPokerDealerTableMessage();
    }

    /// <summary>They rise between two hands, some time after the level.</summary>
    void _TellHigherBlinds()
    {
        var (former, now) = (_blindFactor, _Room!.stats.blindFactor);
        _blindFactor = now;
        if (former > 0 && now > former) table.TellBlinds(Blinds.Of(_Terms!, _Room), _Showdown?.GetCurrentAnte() ?? 0);
    }
}
