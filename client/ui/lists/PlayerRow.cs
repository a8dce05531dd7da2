using Avalonia.Controls;
using Avalonia.Metadata;

namespace Quillmoor.Ui.Lists;

/// <summary>
/// A player in a list: his face with the dot that says he is online, his name with his flag, and a note below it. What is
/// written inside it stands at the right. A press on anything else opens his profile.
/// </summary>
public sealed class PlayerRow : BaseComponent
{
    [Part] readonly Button _button = null!;
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Avatar _face = null!;
    [Part] readonly Control _waiting = null!;
    [Part] readonly TextBlock _playerName = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _note = null!;
    [Part] readonly Control _side = null!;
    [Part] readonly Panel _end = null!;
    [Part] readonly Control _done = null!;
    [Part] readonly TextBlock _doneText = null!;

    string? _userId;

    /// <summary>What can be done with him, or a figure.</summary>
    [Content]
    public Control? End { get; set; }

    /// <summary>Who stands there now; null as long as nobody here knows him.</summary>
    public UserBase? Player { get; private set; }

    /// <summary>
    /// Shows somebody who may not be known here yet: he appears as soon as he is, unless the row shows another one by then.
    /// </summary>
    /// <param name="userId">Who it is.</param>
    /// <param name="note">What stands below his name; none for nothing.</param>
    public void Show(string userId, Func<UserBase, string>? note = null)
    {
        _userId = userId;
        if (UserStore.instance.GetUser(userId) is { } known)
        {
            Show(known, note?.Invoke(known));
            return;
        }
        _Draw(null, "");
        UserStore.instance.GetOrFetchUser(userId, user =>
        {
            if (_userId != userId || IsDestroyed) return;
            if (user is null) _Draw(null, Term("common/unknown"));
            else Show(user, note?.Invoke(user));
        });
    }

    /// <param name="player">Who it is.</param>
    /// <param name="note">What stands below his name. It may hold markup.</param>
    public void Show(UserBase player, string? note = null)
    {
        _userId = player.userId;
        _Draw(player, player.userId == User.instance.userId ? Term("common/you") : RichText.Escape(player.info.name));
        ShowNote(note);
    }

    /// <summary>Says something else below the name.</summary>
    public void ShowNote(string? note)
    {
        RichText.Show(_note, note);
        _note.IsVisible = !string.IsNullOrEmpty(note);
    }

    /// <summary>Shows what has been done, such as "Invited", in place of what stands at the right; null brings that back.</summary>
    public void ShowDone(string? done)
    {
        _side.MinWidth = done is null ? 0 : _side.Bounds.Width; // as wide as the buttons were
        (_end.IsVisible, _done.IsVisible) = (done is null, done is not null);
        _doneText.Text = done;
    }

    /// <summary>He has won.</summary>
    public void ShowBest(bool isBest) => _row.Classes.Set("best", isBest);

    /// <summary>His place in the list, 0 as long as he has none.</summary>
    public void ShowRank(int rank)
    {
        _rank.Text = rank > 0 ? $"{rank:N0}" : "";
        _rank.IsVisible = true;
    }

    /// <summary>Gives the row another look: one of the classes that rows have, such as "low".</summary>
    public void Mark(string look, bool isOn)
    {
        _row.Classes.Set(look, isOn);
        if (look == "low") _face.Width = isOn ? 32 : 42;
    }

    protected override void OnCreated()
    {
        if (End is not null) _end.Children.Add(End);
        _button.Click += (_, e) =>
        {
            // a button at the right tells of its clicks here, too
            if (ReferenceEquals(e.Source, _button) && Player is { } player && !player.IsNPC()) UIController.ShowProfile(player, "wall");
        };

        // a button that is off or gone lets a press through: it isn't meant for the profile
        _side.PointerPressed += (_, e) => e.Handled |= End is not null && _HasButton(End);
    }

    static bool _HasButton(Control control) => control is Button || control is Panel panel && panel.Children.Any(_HasButton);

    void _Draw(UserBase? player, string name)
    {
        Player = player;
        _row.Classes.Set("own", player is not null && player.userId == User.instance.userId);
        if (player is null) _face.ShowPlayer(_userId);
        else _face.ShowPlayer(player);
        _face.IsOnline = player?.info.onlineState > 0;
        RichText.Show(_playerName, name);
        _waiting.IsVisible = name == "";
        _flag.Source = TextPictures.FindFlag(player?.info.countryFlagEmoji ?? "");
        _flag.IsVisible = _flag.Source is not null;
        ShowNote(null);
    }
}
