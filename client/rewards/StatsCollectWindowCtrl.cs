using System.Text.Json;
using Avalonia.Controls;
using Quillmoor.Table.Live;

namespace Quillmoor.Rewards;

/// <summary>
/// Shows what the player has been given: the reward in the middle, and his balance, which counts up to its new value while
/// the reward flies there. The server has paid it already.
/// </summary>
public class StatsCollectWindowCtrl : ClosableWindowCtrl<StatsCollectWindowOptions>
{
    const int FewestParticles = 5, MostParticles = 20, AmountPerParticle = 1000;

    [Part] readonly Border _background = null!;
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly TextBlock _playerName = null!;
    [Part] readonly Panel _purse = null!;
    [Part] readonly NumberTweenCtrl _chips = null!;
    [Part] readonly TextBlock _chipsInfo = null!;
    [Part] readonly Panel _effectsContainer = null!;
    [Part] readonly ParticleEffect _flyChipsParticle = null!;
    [Part] readonly ParticleEffect _flyVIPTokenParticle = null!;
    [Part] readonly ParticleEffect _flySlotChipsParticle = null!;
    [Part] readonly ParticleEffect _flySpinChipsParticle = null!;

    /// <summary>The balance is that of the first currency in the rewards.</summary>
    string _Currency =>
        (Options?.rewards ?? []).SelectMany(reward => Currency.All.Where(reward.rewards.ContainsKey)).FirstOrDefault("c");

    protected internal override bool IsMomentary => true;

    /// <summary>What the balance counts up to.</summary>
    protected virtual long BalanceAfter => User.instance.stats.GetStatsByName(_Currency);

    public void OnClickBackground() => Close();

    /// <summary>The reward has been seen: it flies to the balance.</summary>
    public void OnFinishEffectShowAnimation()
    {
        if (Options is not { isCounted: false, rewards: [{ rewards: { } reward }, ..] }) return;
        if (reward.ContainsKey(_Currency)) _chips.AnimateValue(BalanceAfter);
        foreach (var (currency, amount) in reward)
        {
            if (_ParticlesOf(currency) is not { } particles) continue;
            var count = Math.Clamp(_NumberOf(amount) / AmountPerParticle, FewestParticles, MostParticles);
            Util.PlayParticleEffect(particles, (int)count, _purse);
        }
        SoundController.instance.Play("chips_collect");
    }

    public void OnFinishEffect() => Close();

    public override void OnFinishHideAnimation()
    {
        var callback = Options?.callback;
        base.OnFinishHideAnimation();
        callback?.Invoke();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _background.PointerPressed += (_, _) => OnClickBackground();
        AboveMoves.Keep(this, _background);
    }

    /// <summary>What the balance was before so much was given.</summary>
    protected virtual long BalanceBefore(long given) => BalanceAfter - given;

    protected override void _SetOptions(StatsCollectWindowOptions options)
    {
        _ShowPlayer();
        _ShowBalance(options);
        if (options.rewards.Count == 0) return;
        var bonus = options.rewards.Count > 1 ? options.rewards[1] : default;
        var template = options.effectTemplate ?? R.data.popups.StatsCollectWindowEffect;
        Util.CreateInstance(template, _effectsContainer).SetOptions(options.effectTemplateOptions with
        {
            title = options.rewards[0].title,
            message = _Describe(options.rewards[0]),
            bonusTitle = bonus.title,
            bonusMessage = _Describe(bonus),
            currency = _Currency,
        });
    }

    static string _Describe(StatsCollectReward reward) =>
        reward.subTitle + Util.SerializeRewards(reward.rewards, newLine: true, formatNumber: true);

    // amounts given as text are only shown
    static long _NumberOf(JsonNode? amount) => amount?.GetValueKind() == JsonValueKind.Number ? JsonFields.ToLong(amount) ?? 0 : 0;

    void _ShowPlayer()
    {
        var user = User.instance;
        RichText.Show(_playerName, RichText.Escape(user.info.name));
        _playerThumb.ShowPlayer(user);
    }

    /// <summary>The balance as it was before the rewards, or as it is if he knows.</summary>
    void _ShowBalance(StatsCollectWindowOptions options)
    {
        var currency = _Currency;
        var given = options.isCounted ? 0 : options.rewards.Sum(reward => _NumberOf(reward.rewards[currency]));
        _chips.Classes.Set("tokens", currency == "sc");
        _chips.Classes.Set("slots", currency == "slc");
        _chips.Classes.Set("wheel", currency == "spc");
        _chips.SetValue(BalanceBefore(given), force: true);
        _chipsInfo.Text = currency == "c" ? PokerRoomManager.DescribeChips(ofBuddies: false) : "";
    }

    ParticleEffect? _ParticlesOf(string currency) => currency switch
    {
        "c" => _flyChipsParticle,
        "sc" => _flyVIPTokenParticle,
        "slc" => _flySlotChipsParticle,
        "spc" => _flySpinChipsParticle,
        _ => null,
    };
}
