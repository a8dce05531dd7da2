/*
 * Draws the person at a seat: name, face, frame, club and the signs around them. Refresh leads to
 * _ShowPlayer, which fills all of this from the seat's user, and so does a change of the viewer's
 * own profile. The grey veil goes its own way, from _ShowState to _ShowGrey. Clicks look up the
 * seat's player at that moment instead of using what was drawn.
 */
using Avalonia.Automation;
using Avalonia.Controls;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

// Who sits here: his name, his pictures and the signs around his face.
partial class PokerSeatItemCtrl
{
    const double TimeToTurnGrey = 1;

    [Part(In = "Seat")] readonly ImageItemCtrl _frame = null!;
    [Part(In = "Seat")] readonly Button _club = null!;
    [Part(In = "Seat")] readonly NetorkLatencyIndicator _network = null!;
    [Part(In = "Seat")] readonly Control _veil = null!;
    [Part(In = "Seat")] readonly Control _mark = null!;

    PlayerFace _face = null!;
    /// <summary>
    /// The number of the latest fade, by which an older one still running knows that it is out of
    /// date.
    /// </summary>
    int _greyChange;
    bool _isGrey;

    /// <summary>Who is shown.</summary>
    public string? UserId { get; private set; }

    /// <summary>Shows whether this player and the viewer know each other, as long as a tournament runs.</summary>
    public void UpdateRelationIcon()
    {
        // False as well when there is no room, the viewer has no seat or this seat is empty.
        var isKnown = _Table.room?.data.seats.viewerSeatId >= 0
            && GetSeatInfo()?.userId is { } userId && User.instance.playerRelation.GetRelation(userId).Length > 0;
        _seat.Classes.Set("friend", _Table.IsPlayedForPoints && isKnown);
    }

    /// <summary>The blind is posted.</summary>
    public void FocusBlindIcon()
    {
        Pose.Of(_mark).Scale = 1.5;
        Run(() => Scale(_mark, 1, 0.4));
    }

    void _ShowPlayer(PokerRoom.SeatInfo seat)
    {
        var user = seat.GetUser();
        _seat.Player = RichText.Escape(Util.ShortString(user?.info.name, LongestName));
        _ShowPictures(seat.userId, user);
        // Without a user the count is null, and a comparison with null is false, so an empty seat
        // gets no fire.
        _seat.Classes.Set("fire", user?.stats.winStreakCount >= Items.instance.GetGameConfig("WSIND", 0));
        _seat.Classes.Set("host", seat.userId is { Length: > 0 } && seat.userId == _Table.room?.info.hostUserId);
        UpdateRelationIcon();
        // Init restarts the watch over the network, so it runs only when the player has changed
        // and not at each refresh.
        if (seat.userId == UserId) return;
        UserId = seat.userId;
        _network.Init(seat.userId ?? "");
    }

    void _ShowPictures(string? userId, UserBase? user)
    {
        // The drawn face stands in only where the user has no picture address; otherwise it is 0.
        _seat.Face = string.IsNullOrEmpty(user?.info.thumbUrl) ? PlayerFace.DrawnFaceOf(userId) : 0;
        _face.Show(user);
        var frame = user?.info.frameUrlRounded;
        _frame.SetUrl(frame);
        // A frame that isn't empty can only come from a user, so user isn't null in the second
        // branch.
        Pose.Of(_frame).Scale = string.IsNullOrEmpty(frame) ? 1 : Util.GetAvatarFrameScale(user!.info.avatarFrameHash, roundFrame: true);

        var club = user?.info.clan?.info;
        _club.IsVisible = club is not null;
        ((ImageItemCtrl)_club.Content!).SetUrl(club?.Picture);
        AutomationProperties.SetName(_club, club?.name);
    }

    /// <summary>The viewer sees changes of his own profile at once.</summary>
    void _OnUserInfoUpdate()
    {
        if (IsViewer && GetSeatInfo() is { } seat) _ShowPlayer(seat);
    }

    /// <summary>A player who takes no part fades to grey.</summary>
    void _ShowGrey(bool isGrey)
    {
        if (isGrey == _isGrey) return;
        _isGrey = isGrey;
        var change = ++_greyChange;
        // Starts from the present opacity, so a fade turned round at 0.4 goes back from there
        // without a jump.
        Run(() => CountInSteps(_veil.Opacity, isGrey ? 1 : 0, TimeToTurnGrey, opacity =>
        {
            if (change == _greyChange) _veil.Opacity = opacity;
        }));
    }

    void _OnClickSeatItem()
    {
        if (IsViewer) UIController.ShowProfile(User.instance, "wall");
        else if (GetSeatInfo()?.userId is { } userId) UIController.ShowPokerProfileSlider(userId);
    }

    void _OnClickClanItem()
    {
        if ((IsViewer ? User.instance : GetSeatInfo()?.GetUser())?.info.clanId is { } clan) UIController.ShowClanPage(clan);
    }
}
