using Avalonia.Animation.Easings;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Streaks;

/// <summary>The box with the reward of a day. It opens as soon as it is seen.</summary>
public sealed class StreakOpenBoxCtrl : BaseComponent
{
    const double SecondsClosed = 0.4, SecondsToOpen = 0.7;

    [Part] readonly GiftBoxArt _box = null!;

    protected override void OnCreated()
    {
        SoundController.instance.Play("magic_box_open");
        Run(async () =>
        {
            await Wait(SecondsClosed);
            await Count(0, 1, SecondsToOpen, share => _box.Open = share, new BackEaseOut());
        });
    }
}
