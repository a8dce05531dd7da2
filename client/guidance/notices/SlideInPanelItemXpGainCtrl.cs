namespace Quillmoor.Guidance.Notices;

public sealed record SlideInPanelItemXpGainOptions(long xpDelta) : SlideInPanelItemOptions;

public sealed class SlideInPanelItemXpGainCtrl : SlideInPanelItemCtrl
{
    [Part] readonly Avatar _player = null!;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not SlideInPanelItemXpGainOptions own) return;
        _player.ShowPlayer(User.instance);
        (_player.Level, _player.Progress) = ($"{User.instance.stats.level}", User.instance.GetLevelProgress());
        Message!.Text = Term("notifications/xp_gained_message", ("0", own.xpDelta));
        Number!.Text = $"+{own.xpDelta:N0}";
    }
}
