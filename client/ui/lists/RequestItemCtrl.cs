/*
 * Draws a request and passes clicks on to it; the answer is kept in the Request, so _ShowAnswer
 * can redraw the row from there.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui.Lists;

/// <summary>Somebody who would like to be let in, and then what was answered.</summary>
public sealed class RequestItemCtrl : DataListItemCtrl<Request>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Button _acceptButton = null!;
    [Part] readonly Button _rejectButton = null!;

    protected override void OnCreated()
    {
        _acceptButton.Click += (_, _) => Run(() => _Answer(isWelcome: true));
        _rejectButton.Click += (_, _) => Run(() => _Answer(isWelcome: false));
        Follow(Main.instance?.Second, _ShowNote);
    }

    protected override void _SetOptions(Request request)
    {
        _player.Show(request.UserId, request.Describe);
        _ShowAnswer();
    }

    /// <summary>It says how long ago he asked.</summary>
    void _ShowNote()
    {
        if (_player.Player is { } player) _player.ShowNote(Item!.Describe(player));
    }

    async Task _Answer(bool isWelcome)
    {
        // Runs up to its first real wait before it returns, so IsBeingAnswered is already set when
        // _ShowAnswer turns the buttons off.
        var answer = Item!.AnswerAsync(isWelcome);
        _ShowAnswer();
        try
        {
            // Ends only the waiting when Life does; the sending goes on and its result still
            // reaches the request.
            await answer.WaitAsync(Life);
        }
        finally
        {
            _ShowAnswer();
        }
    }

    void _ShowAnswer()
    {
        _player.ShowDone(Item!.Answer);
        _acceptButton.IsEnabled = _rejectButton.IsEnabled = !Item!.IsBeingAnswered;
    }
}
