using System.Globalization;
using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Lobby;

// The gift that fills up while the player is away.
partial class PokerLobbyControlsCtrl
{
    /// <summary>A handful of chips can be taken, too, but nobody is called for them.</summary>
    const double LeastToCallFor = 0.1;

    [Part] readonly Button _anyTimeBonusButton = null!;
    [Part] readonly ProgressBar _anyTimeBonusFiller = null!;
    [Part] readonly TextBlock _anyTimeBonusInfo = null!;
    [Part] readonly Amount _anyTimeBonusChips = null!;
    [Part] readonly TextBlock _anyTimeBonusTime = null!;

    bool _isClaimingBonus;

    public void OnClickAnyTimeBonus()
    {
        _isClaimingBonus = true;
        _UpdateAnyTimeBonus();
        AnyTimeBonus.Claim(() =>
        {
            _isClaimingBonus = false;
            if (!IsDestroyed) _UpdateAnyTimeBonus();
        });
    }

    void _UpdateAnyTimeBonus()
    {
        _anyTimeBonusButton.IsVisible = AnyTimeBonus.Find() is not null;
        if (AnyTimeBonus.Find() is not { } bonus) return;
        var (canTake, isFull) = (bonus.Amount > 0, bonus.SecondsLeft == 0);
        _anyTimeBonusButton.IsEnabled = canTake && !_isClaimingBonus;
        var isWayBack = !PokerRejoinWindowCtrl.CanPaySeat() && PokerRejoinWindowCtrl.CanPaySeat(bonus.Amount);
        _anyTimeBonusButton.Classes.Set("quiet", !isWayBack);
        _anyTimeBonusFiller.Value = bonus.Fraction;
        _anyTimeBonusInfo.Text = Term("lobby/anytime_bonus_text") + (isFull ? Term("lobby/anytime_bonus_ready") : "");
        _anyTimeBonusChips.IsVisible = canTake;
        _anyTimeBonusChips.Text = $"{bonus.Amount:N0}{_DescribeExtra(bonus)}";
        var now = isWayBack || bonus.Fraction >= LeastToCallFor ? Term("lobby/anytime_bonus_take") : null;
        _anyTimeBonusTime.Text = now is null ? bonus.Later : bonus.OrLater(now);
    }

    static string _DescribeExtra(AnyTimeBonus bonus)
    {
        var league = User.instance.info.tournamentLeague == -1 ? null : User.instance.info.tournamentLeagueItemConf;
        var extra = decimal.TryParse(league?.data["C"].Text("bp_ab"), NumberStyles.Number, CultureInfo.InvariantCulture, out var percent) ? bonus.GetExtra(percent) : 0;
        return extra > 0 ? $" + {extra:N0}" : "";
    }
}
