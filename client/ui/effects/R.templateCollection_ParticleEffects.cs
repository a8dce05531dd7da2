/*
 * Holds the template from which click waves are created, and finds it by its key.
 */
namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>The effects of clicked buttons, by name.</summary>
        public static partial class templateCollection_ParticleEffects
        {
            public static ViewTemplate<ClickEffectCtrl> ClickWave { get; } = new();

            /// <summary>
            /// Any other name gives null.
            /// </summary>
            public static ViewTemplate<ClickEffectCtrl>? GetTemplate(string name) => name == ClickWave.Key ? ClickWave : null;
        }
    }
}
