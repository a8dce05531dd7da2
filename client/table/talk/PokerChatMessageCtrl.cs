using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Table.Talk;

/// <param name="message">The words.</param>
/// <param name="targetUserId">Whom they are for, if they name somebody.</param>
public sealed record PokerChatMessageOptions(string message, string? targetUserId) : BaseComponentOptions;

/// <summary>What a player at the table has just said. The next words take the place of the last.</summary>
public sealed class PokerChatMessageCtrl : BaseComponent<PokerChatMessageOptions>
{
    const double SecondsOfWords = 7, SecondsAfterVoice = 1;

    [Part] readonly TextBlock _message = null!;
    [Part] readonly Avatar _target = null!;
    [Part] readonly Control _words = null!;
    [Part] readonly Control _voice = null!;
    [Part] readonly WaveArt _playback = null!;
    [Part] readonly TextBlock _playingTimer = null!;

    VoiceChatEntry? _spoken;
    int _shown;

    public bool isShown { get; private set; }

    /// <summary>Shows how far a voice message is.</summary>
    /// <param name="spoken">The message.</param>
    /// <param name="position">The seconds that have been heard; 0 while it is on its way.</param>
    public void ShowVoice(VoiceChatEntry spoken, double position)
    {
        if (_spoken != spoken)
        {
            _spoken = spoken;
            _words.IsVisible &= isShown;
            _voice.IsVisible = _playback.IsVisible = true;
            _playback.Note = spoken.VoiceId.Aggregate(0, (sum, letter) => sum * 31 + letter);
            if (!_words.IsVisible) _shown++; // what was said before doesn't take it away
            _Show();
        }
        _playback.Played = position / Math.Max(spoken.VoiceDataLength, 0.1);
        _playingTimer.Text = Util.FormatSecondsToTime((int)Math.Ceiling(position > 0 ? position : spoken.VoiceDataLength));
    }

    /// <summary>The message is over. Words that came meanwhile stay for their own time.</summary>
    /// <param name="spoken">The message.</param>
    /// <param name="error">Why it couldn't be heard.</param>
    public void EndVoice(VoiceChatEntry spoken, string? error)
    {
        if (_spoken != spoken) return;
        _spoken = null;
        _voice.IsVisible = !_words.IsVisible || error is not null;
        if (error is not null) (_playback.IsVisible, _playingTimer.Text) = (false, error);
        if (!_words.IsVisible) _HideAfter(SecondsAfterVoice);
    }

    public void HideVoice()
    {
        if (_spoken is null) return;
        _spoken = null;
        OnClickChatMessage();
    }

    /// <summary>Takes the words away now, and ends what is being spoken.</summary>
    public void OnClickChatMessage()
    {
        var sounds = SoundController.instance;
        if (_spoken is not null && sounds.CurrentlyPlayingVoiceID == _spoken.VoiceId) sounds.StopVoiceChat();
        _spoken = null;
        _shown++;
        if (!isShown) return;
        isShown = IsHitTestVisible = false;
        Run(() => PlayClip("Hide"));
    }

    protected override void OnCreated()
    {
        Opacity = 0;
        PointerPressed += (_, e) =>
        {
            e.Handled = true;
            OnClickChatMessage();
        };
    }

    protected override void _SetOptions(PokerChatMessageOptions options)
    {
        var text = Util.FilterLanguage(options.message);
        var target = options.targetUserId == User.instance.userId ? null : UserStore.instance.GetUser(options.targetUserId);
        _target.IsVisible = target is not null;
        if (target is not null) _target.ShowPlayer(target);
        _message.Classes.Set("headline", TableChat.IsLarge(text));
        RichText.ShowWritten(_message, text, TableChat.Mark(text, target?.info.name));
        (_words.IsVisible, _voice.IsVisible) = (true, _spoken is not null);
        _Show();
        _HideAfter(SecondsOfWords);
    }

    void _Show()
    {
        SoundController.instance.Play("message_pop", SoundController.Emojis);
        if (!isShown) Run(() => PlayClip("Show"));
        isShown = IsHitTestVisible = true;
    }

    void _HideAfter(double seconds)
    {
        var shown = ++_shown;
        Run(async () =>
        {
            do await Wait(seconds);
            while (_spoken is not null && shown == _shown);
            if (shown == _shown) OnClickChatMessage();
        });
    }
}
