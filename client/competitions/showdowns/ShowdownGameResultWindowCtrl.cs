using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownGameResultWindowOptions : ClosableWindowOptions
{
    /// <summary>The place reached; -1 as long as others can still join.</summary>
    public long Rank { get; init; } = -1;

    public string? ShowdownID { get; init; }
}

/// <summary>How a showdown has ended for the player. As long as he may, he can join it again.</summary>
public sealed class ShowdownGameResultWindowCtrl : ClosableWindowCtrl<ShowdownGameResultWindowOptions>
{
    const int LastPrizePlace = 3, Confetti = 60;

    [Part] readonly Control _burst = null!;
    [Part] readonly TrophyArt _trophy = null!;
    [Part] readonly TextBlock _headline = null!;
    [Part] readonly Panel _rankPanel = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly TextBlock _rankLater = null!;
    [Part] readonly TextBlock _timeLeft = null!;
    [Part] readonly Amount _prize = null!;
    [Part] readonly TextBlock _prizeInfo = null!;
    [Part] readonly ParticleEffect _confettiEffect = null!;
    [Part] readonly Button _backToLobbyBtn = null!;
    [Part] readonly Button _rejoinBtn = null!;

    long _place = -1;

    public static ShowdownGameResultWindowCtrl? instance => Shown<ShowdownGameResultWindowCtrl>();

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.ShowdownID);

    protected override void OnCreated()
    {
        base.OnCreated();
        _backToLobbyBtn.Click += (_, _) => _GoToLobby();
        _rejoinBtn.Click += (_, _) => ShowdownManager.instance.JoinShowdown(_Showdown!.showdownId);
        Follow(Main.instance?.Second, ShowWayOn);
    }

    protected override void _SetOptions(ShowdownGameResultWindowOptions options)
    {
        var buyIn = _Showdown?.GetShowdownTableItemConf()?.pokerTableInfo?.maxBuyIn ?? 0;
        _rejoinBtn.Tag = Term("show_down/table_info", ("maxBuyIn", Util.FormatChips(buyIn)));
        _ShowPlace(options.Rank);
        ShowWayOn();
        if (_Showdown is not { } showdown) return;
        Follow(showdown.Changed, ShowWayOn);
        ShowdownManager.instance.FetchShowdownData(showdown.showdownId, null); // others may have gone out just before him
    }

    void _ShowPlace(long place)
    {
        _place = place;
        var hasWonPrize = place is >= 0 and <= LastPrizePlace;
        _trophy.Place = hasWonPrize ? (int)place : 0;
        _headline.Text = Term(place == 1 ? "show_down/result_won" : hasWonPrize ? "show_down/result_prize" : "show_down/result_out");
        _rankPanel.IsVisible = place != -1;
        _rankLater.IsVisible = place == -1;
        var players = _Showdown?.ShowdownInfo is { } info ? Math.Max(info.playerJoinedCount, info.playerPaticipatedCount) : 0;
        _rank.Text = players >= place ? Term("common/count_of", ("count", $"{place}"), ("total", $"{players}")) : $"{place}";
        var prize = place > 0 ? _Showdown?.GetPrize((int)place) ?? 0 : 0;
        _prize.IsVisible = _prizeInfo.IsVisible = prize > 0;
        _prize.Text = $"{prize:N0}";
        _burst.IsVisible = hasWonPrize;
        if (!hasWonPrize) return;
        _confettiEffect.Count = Confetti;
        _confettiEffect.Play();
        SoundController.instance.Play("sitngo_reward");
    }

    /// <summary>
    /// Lets him back into the showdown as long as he may, and goes when he is. His place is known when nobody can join any more.
    /// </summary>
    internal void ShowWayOn()
    {
        if (_Showdown is { ShowdownInfo.status: ShowdownInfo.Running, viewer: { IsOut: false, roomId.Length: > 0 } })
        {
            Close();
            return;
        }
        var canRejoin = _Showdown is { } showdown && ShowdownEntry.Of(showdown, User.instance.userId).Way == EntryWay.Rejoin;
        _rejoinBtn.IsVisible = _timeLeft.IsVisible = canRejoin;
        _timeLeft.Text = canRejoin ? _Showdown!.GetTimeStats(User.instance.userId, showRunningDuration: false) : null;
        // others may have gone out before him at tables that still show their hand: then his place gets better
        if (_Showdown is not { ShowdownInfo: var info, viewer: { IsOut: true, rank: > 0 and var rank } }) return;
        if (rank != _place && info.GetReJoinTimeLimit() <= 0) _ShowPlace(rank);
    }

    void _GoToLobby()
    {
        Close();
        if (UIController.GetScene(SceneKind.Lobby) is null) UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
    }
}
