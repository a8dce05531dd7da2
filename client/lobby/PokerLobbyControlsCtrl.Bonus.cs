/*
 * Shows the chips that gather while the player is away, and lets him claim them.
 * _UpdateAnyTimeBonus reads the bonus afresh and sets the button, the filler, the amount and the
 * time from it; it runs each second as well as before and after a claim. _isClaimingBonus keeps
 * the button disabled from the click to the answer, whatever those ticks do.
 */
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
    [Part] readonly TextBlock _anyTimeBonusTime = null!;

    bool _isClaimingBonus;

    public void OnClickAnyTimeBonus()
    {
        _isClaimingBonus = true;
        _UpdateAnyTimeBonus();
        AnyTimeBonus.Claim(() =>
        {
            _isClaimingBonus = false;
            // The answer may come after the lobby has closed, so the parts are touched only while
            // the control still lives.
            if (!IsDestroyed) _UpdateAnyTimeBonus();
        });
    }

    void _UpdateAnyTimeBonus()
    {
        var found = AnyTimeBonus.Find();
        _anyTimeBonusButton.IsVisible = found is not null;
        if (found is not { } bonus) return;
        // A bonus can be taken before it is full: with 500 chips and 60 seconds left the button
        // works, but stays quiet and shows the time.
        var (canTake, isFull) = (bonus.Amount > 0, bonus.SecondsLeft == 0);
        _anyTimeBonusButton.IsEnabled = canTake && !_isClaimingBonus;
        _anyTimeBonusButton.Classes.Set("quiet", !isFull);
        _anyTimeBonusFiller.Value = bonus.Fraction;
        _anyTimeBonusInfo.Text = Term("lobby/anytime_bonus_text") + (isFull ? Term("lobby/anytime_bonus_ready") : "");
        _anyTimeBonusChips.IsVisible = canTake;
        _anyTimeBonusChips.Text = $"{bonus.Amount:N0}{_DescribeExtra(bonus)}";
        _anyTimeBonusTime.IsVisible = !isFull;
        _anyTimeBonusTime.Text = Util.FormatTimeRemaining(bonus.SecondsLeft);
    }

    static string _DescribeExtra(AnyTimeBonus bonus)
    {
        // In no league (-1) share stays null, the parse below fails and no extra is written.
        var league = User.instance.info.tournamentLeague == -1 ? null : User.instance.info.tournamentLeagueItemConf;
        var share = league?.Settings.Text("bp_ab");
        if (!decimal.TryParse(share, NumberStyles.Number, CultureInfo.InvariantCulture, out var percent)) return "";
        return bonus.GetExtra(percent) is > 0 and var extra ? $" + {extra:N0}" : "";
    }
}
