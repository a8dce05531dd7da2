using Quillmoor.Art;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;

namespace Quillmoor.Table.Panels;

/// <summary>One line of the table's story.</summary>
/// <param name="Happened">What it tells.</param>
/// <param name="time">When that was, in seconds of the table's clock.</param>
public sealed record RoomActionData(TableEvent Happened, double time)
{
    const int LongestWords = 100;

    static readonly string[] _roundNames = ["room/pre_flop", "room/flop", "room/turn", "room/river"];

    /// <summary>The lines that an event is worth: none for most, and one for each player who leaves a sit-n-go.</summary>
    public static IEnumerable<RoomActionData> Of(TableEvent happened, double time) => happened switch
    {
        PlacesTaken taken => taken.Places.Select(place => new RoomActionData(place, time)),
        Moved { Move: MoveKind.None } or Moved { User: null } or TermsChanged { NextBlinds: null } or Paid { Tip: <= 0 } => [],
        ChatSaid said => [new(said with { Text = Util.ShortString(said.Text, LongestWords)! }, time)], // the chat has it whole
        Joined or Left or HandBegan or RoundBegan or Moved or TermsChanged or Paid
            or WinnerCalled or RakeTaken or ExperienceGained => [new(happened, time)],
        _ => [],
    };

    /// <summary>What a round is called, 0 before the flop.</summary>
    public static string NameOfRound(int round) =>
        round < _roundNames.Length ? Term(_roundNames[round]) : Term("room/round_number", ("number", $"{round + 1}"));

    /// <summary>The line, with markup. Names are as harmless in it as they must be.</summary>
    public string GetEventString() => Happened switch
    {
        Joined joined => _Tell(joined.User, "room/you_joined_table", "room/player_joined_table"),
        Left left => _Tell(left.User, "room/you_left_seat", left.IsInShowdown ? "room/player_left_table" : "room/player_left_seat"),
        HandBegan => $"<b>{Term("room/new_hand")}</b> | {GetRoundName()}",
        RoundBegan => $"<b>{Term("room/new_round")}</b> | {GetRoundName()}",
        Moved moved => _TellMove(moved),
        WinnerCalled won => _TellWin(won),
        RakeTaken rake => $"{Term("room/house_rake")} {_Money(rake.Chips)}",
        ExperienceGained gained => $"<color=cyan>{gained.Xp:N0}</color> {Term("room/xp_gained")}",
        TermsChanged { NextBlinds: { } blinds } => $"{Term("room/blinds_increased")} {_Money(blinds.Small)} / {_Money(blinds.Big)}",
        PlaceTaken place => _TellPlace(place),
        ChatSaid said => _TellWords(said),
        Paid paid => _Tell(paid.User, "room/you_tipped", "room/player_tipped", ("chips", _Money(paid.Tip))),
        _ => "",
    };

    static string _TellWords(ChatSaid said)
    {
        var isBlocked = User.instance.blocked.IsUserBlocked(said.User);
        var words = isBlocked ? $"<i>{Term("room/blocked_message")}</i>" : Talk.TableChat.Mark(Util.FilterLanguage(said.Text), null);
        return _NameOf(said.User) is { Length: > 0 } name ? $"{name}{Colon}{words}" : "";
    }

    /// <summary>The betting round that begins; none for all else.</summary>
    public string? GetRoundName() => Happened switch
    {
        HandBegan => NameOfRound(0),
        RoundBegan round => NameOfRound(round.Round),
        _ => null,
    };

    /// <summary>The cards that a hand was won with, as in "Jd 9c"; none for all else.</summary>
    public string? GetCardsString() =>
        Happened is WinnerCalled { Cards.Count: > 0 } won ? string.Join(' ', won.Cards.Select(CardArt.NameOf)) : null;

    static string _TellWin(WinnerCalled won)
    {
        var who = _Tell(won.User, "common/you_won_chips", "common/player_won_chips", ("chips", _Money(won.Chips)));
        var line = $"{who} {Term("room/win_with")} {won.Hand ?? Term("room/all_fold")}";
        return won.Pots.Count > 1 ? $"{line} ({string.Join(" + ", won.Pots)})" : line;
    }

    static string _TellPlace(PlaceTaken place)
    {
        var line = _Tell(place.User, "room/you_got_rank", "room/player_got_rank", ("rank", $"{place.Place}"));
        if (place.Prize <= 0) return line;
        var kind = place.BuddyChips > 0 ? Items.instance.GetPropertyName("ptc") : Term("common/chips");
        return $"{line}{Colon}{_Money(place.Prize)} {kind}";
    }

    /// <summary>"Call 4,000 (Mina)". Of his own moves the viewer reads, too, when it wasn't he who pressed a button just then.</summary>
    static string _TellMove(Moved moved)
    {
        var (color, term) = (moved.Blind, moved.Move) switch
        {
            (BlindKind.Small, _) => ("white", "room/small_blind"),
            (BlindKind.Big, _) => ("white", "room/big_blind"),
            (BlindKind.Join, _) => ("white", "room/join_blind"),
            (BlindKind.Ante, _) => ("white", "show_down/current_ante"),
            (_, MoveKind.Fold) => ("red", "room/did_fold"),
            (_, MoveKind.Check) => ("green", "room/did_check"),
            (_, MoveKind.Call) => ("cyan", "room/did_call"),
            (_, MoveKind.Raise) => ("yellow", "room/did_raise"),
            _ => ("yellow", "room/all_in"),
        };
        var chips = moved is { Chips: > 0, Move: not MoveKind.AllIn } ? $" {Util.FormatTableChips(moved.Chips)}" : "";
        var line = $"<color={color}>{Term(term)}</color>{chips}";
        if (_NameOf(moved.User) is { Length: > 0 } name) line += $" ({name})";
        return moved.User == User.instance.userId ? line + string.Concat(_NotesOn(moved.Source).Select(note => $" ({note})")) : line;
    }

    /// <param name="source">
    /// "b_cl" for a button, "a_chfld_fld" for a choice made ahead, "s_fld" for the server; "to" at the end when time ran out.
    /// </param>
    static IEnumerable<string> _NotesOn(string source)
    {
        var parts = source.Split('_');
        var isButton = parts is ["a", AutoPlay.Raise, not AutoPlay.Raise, ..]; // pressed after a choice that no longer fitted
        if (!isButton && parts is ["a", var choice, ..] && _NameOfChoice(choice) is { } chosen)
            yield return Term("room/preselected", ("0", chosen));
        if (parts is ["s", ..]) yield return Term("room/server_timeout");
        if (source is "a_rs_rs_to" or "b_rs_to") yield return Term("room/timeout");
    }

    static string? _NameOfChoice(string choice) => choice switch
    {
        AutoPlay.AllIn => Term("room/all_in"),
        AutoPlay.Raise => Term("room/raise"),
        AutoPlay.Check => Term("room/check"),
        AutoPlay.Call => Term("room/call"),
        AutoPlay.CheckOrFold => Term("room/check_fold"),
        AutoPlay.CallAny => Term("room/call_any"),
        AutoPlay.Fold => Term("room/fold"),
        _ => null,
    };

    static string _Tell(string? userId, string ofViewer, string ofOther, params (string Name, object? Value)[] values) =>
        userId == User.instance.userId ? Term(ofViewer, values) : Term(ofOther, [("name", _NameOf(userId)), .. values]);

    static string _NameOf(string? userId) => Util.GetPlayerName(userId) is { Length: > 0 } name ? $"<b>{RichText.Escape(name)}</b>" : "";

    static string _Money(long chips) => $"<color=yellow>{Util.FormatTableChips(chips)}</color>";
}
