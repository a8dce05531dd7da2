/*
 * Holds one shared index of the sound files in assets/sounds beside the program.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        public static SoundCollections sounds { get; } = new(Path.Combine(AppContext.BaseDirectory, "assets", "sounds"));
    }
}
