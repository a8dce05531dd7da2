/*
 * Turns names into pictures through SpriteCollection objects, each built around a function from
 * name to image. Most of them rely on _DrawIcon, which gives a one-coloured icon. The Icons
 * collection tries its own drawings first, then language codes, then _DrawIcon, so
 * "icon_slotmachine" is a full drawing there but a plain icon in the others that use _DrawIcon.
 */
using Avalonia;
using Avalonia.Media;
using Quillmoor.Art;

namespace Quillmoor;

// Drawings by the names that texts, options and the server use.
public static partial class R
{
    public static partial class data
    {
        static readonly string[] _potColors = ["#E2455C", "#3B6FE0", "#2E9C86", "#7B4FD0", "#E0A63E"];

        /// <summary>
        /// One symbol for each reel, from left to right; _DrawSlotMachine reads exactly three.
        /// </summary>
        static readonly Symbol[] _reels = [Symbol.Gem, Symbol.Quill, Symbol.Clover];

        /// <summary>Icons; chips and tokens in colour; flags by the code of a language.</summary>
        public static SpriteCollection spriteCollection_Icons { get; } = new(name => name switch
        {
            "icon_cash" or "icon_chip" => new ArtImage(new ChipArt()),
            "icon_vip_chip" => new ArtImage(new TokenArt()),
            "icon_slotmachine" => new DrawnImage(_DrawSlotMachine, 300, 270),
            "icon_spinwheel" => new ArtImage(new WheelArt
            {
                Prizes = [.. Enumerable.Range(0, 12).Select(i => new WheelPrize("", IsFirst: i == 11))],
            }),
            _ when LocalizationHandler.AvailableLanguages.TryGetValue(name, out var language) =>
                TextPictures.FindFlag(Util.GetCountryFlagEmojiFromCode(language.flag)),
            _ => _DrawIcon(name),
        });

        public static SpriteCollection spriteCollection_ReplayIcons { get; } = new(_DrawIcon);

        public static SpriteCollection spriteCollection_StatsIcons { get; } = new(_DrawIcon);

        public static SpriteCollection spriteCollection_Moves { get; } = new(_DrawIcon);

        /// <summary>"main_pot", "active_pot" and "side_pot_" with a number: a chip of its own colour for each.</summary>
        public static SpriteCollection spriteCollection_Pots { get; } = new(name =>
        {
            // "main_pot" and "active_pot" do not parse and take colour 0. "side_pot_2" takes
            // colour 2, and "side_pot_5" wraps round to 0, the colour of the main pot.
            var number = int.TryParse(name.Replace("side_pot_", ""), out var side) ? side : 0;
            return new ArtImage(new ChipArt { Color = Color.Parse(_potColors[number % _potColors.Length]) });
        });

        /// <summary>The faces of the 52 cards by their number less one.</summary>
        public static SpriteCollection spriteCollection_Cards { get; } = new(name =>
            int.TryParse(name, out var number) && number is >= 0 and < 52
                ? new DrawnImage(context => CardArt.Draw(context, new Rect(0, 0, 100, 140), CardArt.NameOf(number + 1)), 100, 140)
                : null);

        static void _DrawSlotMachine(DrawingContext context)
        {
            CabinetArt.Draw(context, new Rect(0, 0, 300, 270), 40, hasLamps: true);
            for (var i = 0; i < 3; i++)
            {
                // The reels start at 36, 113 and 190: 74 wide with gaps of 3. The last ends at
                // 264, which leaves 36 on the right as on the left.
                var reel = new Rect(36 + 77 * i, 86, 74, 124);
                ReelFaceArt.Draw(context, reel, isShade: false);
                SymbolArt.Draw(context, _reels[i], reel.Center, 62);
                // Drawn after the symbol so that the shade lies over it; the first pass lies
                // beneath.
                ReelFaceArt.Draw(context, reel, isShade: true);
            }
        }

        /// <summary>
        /// ToneOf is asked only once a shape is found, since it would answer for unknown names too.
        /// </summary>
        static IconImage? _DrawIcon(string name) => IconNames.Find(name) is { } icon ? new IconImage(icon, IconNames.ToneOf(name)) : null;

        public static partial class coreComponents
        {
            public static ViewTemplate<ThumbItemCtrl> ThumbItem { get; } = new();
        }
    }
}
