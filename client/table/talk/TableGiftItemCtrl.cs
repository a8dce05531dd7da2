using Avalonia;
using Avalonia.Animation.Easings;
using Quillmoor.Table.Felt;

namespace Quillmoor.Table.Talk;

/// <param name="ware">What flies.</param>
/// <param name="position">Where it comes from.</param>
/// <param name="toPosition">Where it goes to.</param>
/// <param name="itemSize">Its size on the way.</param>
/// <param name="isGift">Whether it stays there.</param>
/// <param name="isOwn">Whether the player himself sends it.</param>
public sealed record TableGiftItemOptions(
    TableWare ware, Point position, Point toPosition, double itemSize, bool isGift, bool isOwn) : BaseComponentOptions;

/// <summary>
/// An emoji or a gift on its way from seat to seat. An emoji moves there for a moment and goes; a gift stays for some hands.
/// </summary>
public sealed class TableGiftItemCtrl : PokerAnimateItemCtrl<TableGiftItemOptions>
{
    const double SecondsOfOneFrame = 2.4;

    [Part] readonly TablePurchaseItemCtrl _picture = null!;
    [Part] readonly ParticleEffect _sparkles = null!;

    /// <summary>The winners that it will still see.</summary>
    public int giftHealth { get; private set; }

    /// <summary>Takes a part of a gift's time, or all of it. The last one is followed by its end.</summary>
    /// <returns>True when it goes.</returns>
    public bool RemoveCurrentGift(bool removeImmediately)
    {
        giftHealth--;
        if (giftHealth > 0 && !removeImmediately) return false;
        Run(_Hide);
        return true;
    }

    protected override void _SetOptions(TableGiftItemOptions options)
    {
        giftHealth = Items.instance.GetGameConfig("GLIFE", 3);
        (Width, Height, Margin) = (options.itemSize, options.itemSize, new Thickness(-options.itemSize / 2, -options.itemSize / 2, 0, 0));
        _picture.UpdateTransform(options.ware, options.itemSize);
        Run(() => _Fly(options));
    }

    async Task _Fly(TableGiftItemOptions options)
    {
        if (!options.isGift)
        {
            SoundController.instance.Play("gift_start");
            if (Items.instance.GetItem(options.ware.Item.Settings.Text("snd")) is { } own) SoundController.instance.PlayFromConfig(own, SoundController.Emojis);
        }
        PlaceAt(options.position, scale: 0.3);
        await FlyTo(options.position, seconds: 0.25, easing: new BackEaseOut());
        if (options is { isGift: true, isOwn: true }) SoundController.instance.Play("gift_send");
        if (options.isGift) SoundController.instance.Play("gift_receive");

        // a throw: the farther, the higher
        var way = options.toPosition - options.position;
        if (way != default)
        {
            var bend = new Vector(0, -Math.Min(70, Math.Abs(way.X) * 0.15));
            await FlyTo(options.toPosition, seconds: 0.7, bend: bend, easing: new CubicEaseInOut());
        }
        if (options.isGift)
        {
            _sparkles.Play();
            return;
        }

        SoundController.instance.Play("gift_end");
        if (options.ware.Frames > 1)
        {
            _picture.PlayOnce(options.ware, () => Run(_Hide));
            return;
        }
        double Swing(double share) => 14 * Math.Sin(share * Math.Tau * 3) * (1 - share);
        await Animate(SecondsOfOneFrame, new LinearEasing(), share => Pose.Of(this).Degrees = Swing(share));
        await _Hide();
    }

    async Task _Hide()
    {
        await Fade(this, 0, 0.25);
        Destroy();
    }
}
