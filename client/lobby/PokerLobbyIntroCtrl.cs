/*
 * Leads a new player from an empty screen to the lobby in a chain of tasks. _SetOptions starts
 * with the name question, or with the name itself when there is one already; then the name slides
 * in, the welcome gift is claimed, and the claim's callback brings in the chips. From there the
 * way goes to the lobby, with a dealer's message in between when a gift has come and no tour is
 * on.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Guidance.Tutorial;

namespace Quillmoor.Lobby;

/// <summary>
/// The first screen of a new player. He chooses a name, gets a gift and hears what comes next; then the lobby opens, where name
/// and chips stay in their places.
/// </summary>
public sealed class PokerLobbyIntroCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    const double SecondsBeforeQuestion = 1, SecondsForName = 1, SecondsForChips = 2;
    const int FlyingChips = 5;

    [Part] readonly Panel _leftTop = null!;
    [Part] readonly Panel _rightTop = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly NumberTweenCtrl _chips = null!;
    [Part] readonly ParticleEffect _flyChipsParticle = null!;

    public static PokerLobbyIntroCtrl? instance => Shown<PokerLobbyIntroCtrl>();

    /// <summary>A player without a name is new, and so is one whose welcome gift still waits.</summary>
    public static bool IsNewInstall() => !User.instance.HasName() || Offers.IsOfferActive("WELCOME_BONUS");

    protected override void _SetOptions(ClosableWindowOptions options)
    {
        Follow(User.instance.InfoChanged, _ShowPlayer);
        _leftTop.Opacity = _rightTop.Opacity = 0;
        // Taken before the gift is claimed, so that AnimateValue in _ShowChips starts from the old
        // amount.
        _chips.SetValue(User.instance.stats.cash);
        _ShowPlayer();
        Run(User.instance.HasName() ? _ShowPlayerName : _AskForPlayerName);
    }

    void _ShowPlayer()
    {
        // The name is plain text, so it is escaped before RichText could read parts of it as
        // markup.
        RichText.Show(_name, RichText.Escape(User.instance.info.name));
        _playerThumb.ShowPlayer(User.instance);
    }

    async Task _AskForPlayerName()
    {
        await Wait(SecondsBeforeQuestion);
        // If Life ends this wait before the window's task is done, WaitAsync throws; then no name
        // slides in and no gift is claimed from here.
        await UIController.ShowPlayerNameWindow().WaitAsync(Life);
        await _ShowPlayerName();
    }

    async Task _ShowPlayerName()
    {
        SoundController.instance.Play("woosh_quick");
        await _SlideIn(_leftTop);
        TutorialManager.instance.ClaimWelcomeBonus(gift =>
        {
            // The answer may come after the screen has gone. A null gift still leads on to the
            // lobby, but without flying chips and the wait for them.
            if (!IsDestroyed) Run(() => _ShowChips(areNew: gift is not null));
        });
    }

    async Task _ShowChips(bool areNew)
    {
        await _SlideIn(_rightTop);
        _chips.AnimateValue(User.instance.stats.cash);
        if (areNew)
        {
            Util.PlayParticleEffect(_flyChipsParticle, FlyingChips, _chips);
            SoundController.instance.Play("chips_collect");
            await Wait(SecondsForChips);
        }
        if (areNew && !Tour.IsOn) _ShowLetsPlayMessage();
        else _ShowTutorialLobby(); // there a newcomer is asked whether he wants to be shown around
    }

    static void _ShowLetsPlayMessage()
    {
        // The second test is asked when the first doesn't say "yes": with TUT at "no" and TUTNA at
        // "lobby" the term is "back_to_lobby". The choice changes the text alone, as the button
        // opens the same lobby in all three cases.
        var term = ABTests.GetABTestOption("TUT", "yes", trackAnalytics: true) == "yes" ? "guide"
            : ABTests.GetABTestOption("TUTNA", "lobby", trackAnalytics: true) == "lobby" ? "back_to_lobby"
            : "direct_game";
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            buttonClickCallback = window =>
            {
                window.Close();
                _ShowTutorialLobby();
            },
        }, new DealerMessagePanelOptions
        {
            message = Term("tutorial/intro/" + term),
            buttonText = Term("common/continue_text"),
        }, "tutorial");
    }

    static void _ShowTutorialLobby()
    {
        UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
        Main.instance?.ShowFullControls();
    }

    async Task _SlideIn(Panel part)
    {
        // The part drops in from 80 above its place. Move and fade run together, so the move's
        // 0.45 seconds count, and with half of SecondsForName the caller goes on after about 0.95.
        Pose.Of(part).Position = new(0, -80);
        await Task.WhenAll(Move(part, default, 0.45, new BackEaseOut()), Fade(part, 1, 0.25));
        await Wait(SecondsForName / 2);
    }
}
