/*
 * Leaves the room on the server as soon as the options are set, counts the player's chips to the
 * new sum, then closes itself. _SetOptions notes the sum before the request and hands it to
 * _OnLeaveResponse, which sets it against the sum after the reply. Both sums come from _Chips,
 * which picks the purse by _table, so the table has to be looked up before the first reading.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Live;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Seats;

public sealed record PokerLeaveRoomWindowOptions : ClosableWindowOptions;

/// <summary>Leaves the table on the server and shows the chips that come back to the player.</summary>
public sealed class PokerLeaveRoomWindowCtrl : ClosableWindowCtrl<PokerLeaveRoomWindowOptions>
{
    const double TimeToSeeChips = 0.7;

    [Part] readonly Avatar _thumb = null!;
    [Part] readonly TextBlock _player = null!;
    [Part] readonly Amount _normalChips = null!;
    [Part] readonly TextBlock _normalChipsInfo = null!;
    [Part] readonly Panel _flying = null!;

    Items.PokerTableInfo? _table;

    public static PokerLeaveRoomWindowCtrl? instance => Shown<PokerLeaveRoomWindowCtrl>();

    long _Chips => _table?.isPrivateTable == true ? User.instance.stats.privateTableCash : User.instance.stats.cash;

    protected override void _SetOptions(PokerLeaveRoomWindowOptions options)
    {
        var user = User.instance;
        RichText.Show(_player, RichText.Escape(user.info.name));
        _thumb.ShowPlayer(user);
        if (!user.info.HasRoomId())
        {
            Close();
            return;
        }
        _table = Items.instance.GetItem(PokerRoom.TableIdOf(user.info.roomId))?.pokerTableInfo;
        var before = _Chips;
        _normalChips.Text = $"{before:N0}";
        _normalChipsInfo.Text = PokerRoomManager.DescribeChips(_table?.isPrivateTable == true);

        // Raised before the request goes out; _OnLeaveResponse lowers it again when the reply
        // isn't done, as the player then stays.
        if (PokerRoomCtrl.instance is { } table) table.LeaveRoomRequest = true;
        PokerRoomManager.instance.Leave(reply => _OnLeaveResponse(reply, before), "user_back");
    }

    void _OnLeaveResponse(IOResponse reply, long before)
    {
        if (IsDestroyed) return;
        if (!reply.IsDone)
        {
            if (PokerRoomCtrl.instance is { } table) table.LeaveRoomRequest = false;
            Close();
            return;
        }
        // The reply carries no sum here: what came back is the difference of the two readings.
        // With 1,000 before and 1,500 now, chips worth 500 fly.
        var now = _Chips;
        _normalChipsInfo.Text = "";
        if (now > before) _SendChipsToStats(now - before);
        Run(() => Count(before, now, 0.5, shown => _normalChips.Text = $"{(long)shown:N0}"));
        Run(async () =>
        {
            // The count takes 0.5 seconds, so the final sum stands for about 0.2 before the window
            // closes.
            await Wait(TimeToSeeChips);
            Close();
        });
    }

    void _SendChipsToStats(long chips)
    {
        SoundController.instance.Play("chips_collect_winner");
        for (var i = 0; i < TableChips.CountFor(chips, _table); i++)
        {
            // Each task needs its own copy: the loop's variable is shared, and would have moved on
            // by the time a task wakes.
            var number = i;
            Run(async () =>
            {
                await Wait(number * 0.03);
                var chip = Util.CreateInstance(R.data.poker.PokerChip, _flying);
                chip.SetOptions(new PokerChipOptions(Color.Parse("#E0A63E")));
                chip.PlaceAt(new Point(number * 9 - 40, 220));
                await chip.FlyTo(new Point(-20, 6), seconds: 0.4);
                chip.Destroy();
            });
        }
    }
}
