namespace Quillmoor;

public static partial class Util
{
    /// <summary>Vibrates for buttons and lists, if the player wants it.</summary>
    public static void Vibrate(HapticTypes type = HapticTypes.LightImpact, bool useFallback = false)
    {
        if (User.instance.settings.enableVibrationAlerts) PlatformServices.Haptics?.Play(type);
    }

    /// <summary>Vibrates for what happens at the table, if the player wants it.</summary>
    public static void PlayHapticFeedback(HapticTypes type = HapticTypes.LightImpact, bool useFallback = false)
    {
        if (User.instance.settings.enableHapticFeedback) PlatformServices.Haptics?.Play(type);
    }
}
