namespace Quillmoor.Shell;

/// <summary>Plays every sound of the game.</summary>
public sealed partial class SoundController
{
    public static SoundController instance { get; } = new();

    /// <summary>
    /// Plays a file of assets/sounds. The type is "emojis", "voiceChat" or null for sounds of the interface: each has a
    /// setting of its own. The default is played when there is no such file.
    /// </summary>
    public void Play(string clipName, string? audioType = null, string? defaultClipName = null) { }

    public void PlayRandom(params string[] clipNames) => Play(clipNames[Random.Shared.Next(clipNames.Length)]);

    /// <summary>Plays unless the clip was played less than so many seconds ago.</summary>
    public void PlayWithTimeCheck(string clipName, double minTimeDelay) => Play(clipName);

    public void PlayBackgroundMusic(string clipName) { }

    public void StopBackgroundSounds(double fadeTime) { }

    public void ResumeBackgroundSounds() => PlayBackgroundMusic("background_music");

    public void StopUISounds() { }
}
