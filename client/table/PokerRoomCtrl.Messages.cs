using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Table;

/// <summary>What has become of something that the dealer said.</summary>
public enum MessageEnd
{
    /// <summary>It stood long enough to be read.</summary>
    Read,

    /// <summary>There was something more important to say, or it was no longer true.</summary>
    CutShort,

    /// <summary>The player has taken what it offered.</summary>
    Taken,

    /// <summary>He doesn't want what it offered.</summary>
    Declined,
}

// What the dealer says, one thing at a time.
partial class PokerRoomCtrl
{
    const double MessageSeconds = 3;

    /// <summary>
    /// All keeps between the bets at both sides, whatever its language. Above two lines is the place of notices: what needs more
    /// of them is wider. Who waits for others sees no bets.
    /// </summary>
    const int MostLines = 2;
    const double NarrowMessage = 84, WideMessage = 150, QuietMessage = 200;

    const char NonBreakingHyphen = '\u2011';

    [Part] readonly Panel _message = null!;
    [Part] readonly TextBlock _messageText = null!;
    [Part] readonly Button _messageButton = null!;
    [Part] readonly Button _messageCloseButton = null!;

    TaskCompletionSource<MessageEnd>? _spoken;

    internal bool IsSaying => _spoken is not null;

    /// <summary>Says something. Who wants to go on when it was read awaits it.</summary>
    /// <param name="text">What the dealer says.</param>
    /// <param name="stays">True when it stands until he says something else, or <see cref="HideMessage"/>.</param>
    /// <param name="offer">What he offers to do, if anything.</param>
    /// <param name="isSpoken">False for what is only written there.</param>
    internal Task<MessageEnd> ShowMessage(string text, bool stays = false, string? offer = null, bool isSpoken = true)
    {
        text = text.Replace('-', NonBreakingHyphen); // "all-in" stays in one line
        var isSaid = _spoken is not null && _messageText.Text == text;
        _EndMessage(MessageEnd.CutShort);
        if (!isSaid) SoundController.instance.Play("woosh_quick");
        if (isSpoken && !isSaid) dealer.Talk(text);
        var said = _spoken = new TaskCompletionSource<MessageEnd>();
        _messageText.Text = text;
        _messageText.MaxWidth = _IsQuiet(text, stays) && offer is null ? QuietMessage : NarrowMessage;
        _messageText.Measure(Size.Infinity);
        if (_messageText.TextLayout.TextLines.Count > MostLines) _messageText.MaxWidth = Math.Max(_messageText.MaxWidth, WideMessage);
        _messageButton.Content = offer;
        _messageButton.IsVisible = _message.IsHitTestVisible = offer is not null;
        Run(async () =>
        {
            await Fade(_message, 1, 0.2);
            if (stays) return;
            await Wait(MessageSeconds);
            if (_spoken != said) return;
            SoundController.instance.Play("woosh_quick");
            await Fade(_message, 0, 0.3);
            if (_spoken == said) _EndMessage(MessageEnd.Read);
        });
        return said.Task;
    }

    /// <summary>
    /// No bets come beside it: whoever waits reads it, or it goes with the next deal. Only what a hand costs, in lines of its own,
    /// still stands then.
    /// </summary>
    bool _IsQuiet(string text, bool stays) => stays || !IsHandOnFelt && !text.Contains('\n');

    internal void HideMessage() => _HideMessage(MessageEnd.CutShort);

    void _HideMessage(MessageEnd end)
    {
        _message.IsHitTestVisible = false;
        Run(() => Fade(_message, 0, 0.2));
        _EndMessage(end);
    }

    void _EndMessage(MessageEnd end)
    {
        var said = _spoken;
        _spoken = null;
        said?.SetResult(end);
    }
}
