using System.Globalization;
using Avalonia.Controls;

namespace Quillmoor.Lobby;

// The gift that fills up while the player is away.
partial class PokerLobbyControlsCtrl
{
    [Part] readonly Button _anyTimeBonusButton = null!;
    [Part] readonly ProgressBar _anyTimeBonusFiller = null!;
    [Part] readonly TextBlock _anyTimeBonusInfo = null!;
    [Part] readonly Amount _anyTimeBonusChips = null!;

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
        _anyTimeBonusButton.IsEnabled = bonus.Amount > 0 && !_isClaimingBonus;
        _anyTimeBonusFiller.Value = bonus.Fraction;
        _anyTimeBonusInfo.Text = Term("lobby/anytime_bonus_text")
            + (bonus.SecondsLeft > 0 ? $" {Util.FormatTimeRemaining(bonus.SecondsLeft)}" : Term("lobby/anytime_bonus_ready"));
        _anyTimeBonusChips.IsVisible = bonus.Amount > 0;
        _anyTimeBonusChips.Text = $"{bonus.Amount:N0}{_DescribeExtra(bonus)}" + (bonus.SecondsLeft > 0 ? $" / {bonus.FullAmount:N0}" : "");
    }

    static string _DescribeExtra(AnyTimeBonus bonus)
    {
        var league = User.instance.info.tournamentLeague == -1 ? null : User.instance.info.tournamentLeagueItemConf;
        var extra = decimal.TryParse(league?.data["C"].Text("bp_ab"), NumberStyles.Number, CultureInfo.InvariantCulture, out var percent) ? bonus.GetExtra(percent) : 0;
        return extra > 0 ? $" + {extra:N0}" : "";
    }
}
