using Avalonia.Controls;
using Avalonia.Media;
using Quillmoor.Art;
using Quillmoor.Dealer;
using Quillmoor.Tools.Models;

namespace Quillmoor.Tools.Pictures;

/// <summary>What players win and wear: trophies, rings, tables, and the dealers in all their outfits.</summary>
static class OwnedPictures
{
    const int PrizeSize = 280, DealerWidth = 480, DealerHeight = 540, TableWidth = 480, TableHeight = 240;

    /// <summary>The part of a dealer's height at which the table begins.</summary>
    const double Rail = 0.71;

    static readonly (string Name, string Felt)[] _tables =
    [
        ("moss", "#23806E"), ("heather", "#7A4FA8"), ("ember", "#B23A55"), ("mill-pond", "#2F6FB8"), ("midnight", "#3A3F6E"),
    ];

    public static IEnumerable<Picture> All =>
    [
        .. _Prizes("trophies", (symbol, place) => new TrophyArt { Symbol = symbol, Place = place }),
        .. _Prizes("rings", (symbol, place) => new RingArt { Symbol = symbol, Place = place }),
        .. _tables.Select(table =>
            new Picture($"designs/{table.Name}.png", TableWidth, TableHeight, () => _Table(Color.Parse(table.Felt)))),
        .. from character in Characters.All
           from outfit in character.Outfits
           select new Picture(
               $"dealers/{character.Name}-{outfit.Name}.png", DealerWidth, (int)(DealerHeight * Rail),
               () => _Paint(character with { Outfit = outfit })),
    ];

    /// <summary>Those of the first three places, and 0 for one that isn't won yet.</summary>
    static IEnumerable<Picture> _Prizes(string folder, Func<Symbol, int, Control> draw) =>
        from symbol in Enum.GetValues<Symbol>()
        from place in Enumerable.Range(0, 4)
        select new Picture($"{folder}/{symbol.ToString().ToLowerInvariant()}-{place}.png", PrizeSize, PrizeSize, () => draw(symbol, place));

    static Viewbox _Table(Color felt)
    {
        var table = new FeltArt { Width = 888, Height = 382, Margin = new(60, 10, 60, 60) };
        FeltArt.SetFelt(table, felt);
        return new Viewbox { Child = table };
    }

    /// <summary>As a player sees him from his seat, down to the table.</summary>
    static Canvas _Paint(Character character)
    {
        var model = character.Create();
        var pose = new DealerPose(model).Add("idle").Add("smile", share: 0.6f);
        var scene = new DealerPicture(model, pose.PlaceBones(), DealerView.FromSeat);
        var picture = new DealerPainter().Paint(new(DealerWidth, DealerHeight), scene);
        return new Canvas { Children = { new Image { Source = picture } } };
    }
}
