using Avalonia.Controls;

namespace Quillmoor.Rewards.Machines;

public sealed record MetaGameWindowOptions : ClosableWindowOptions
{
    /// <summary>The machine.</summary>
    public required IViewTemplate<CasinoMachineCtrl> Game { get; init; }

    public WidgetItemOptions GameOptions { get; init; } = new();
}

/// <summary>A machine over the whole scene. It is made as the window opens and goes with it.</summary>
public sealed class MetaGameWindowCtrl : ClosableWindowCtrl<MetaGameWindowOptions>
{
    [Part] readonly Panel _contentLeft = null!;

    public static MetaGameWindowCtrl? instance => Shown<MetaGameWindowCtrl>();

    /// <summary>What the machine played ends with it, and the lobby has its music again.</summary>
    public override void Close()
    {
        if (!IsWindowCloseCalled())
        {
            SoundController.instance.StopUISounds();
            SoundController.instance.ResumeBackgroundSounds();
        }
        base.Close();
    }

    protected override void _SetOptions(MetaGameWindowOptions options)
    {
        Util.DestroyChildren(_contentLeft);
        Util.CreateInstance(options.Game, _contentLeft).SetOptions(options.GameOptions);
    }
}
