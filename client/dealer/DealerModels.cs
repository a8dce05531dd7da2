namespace Quillmoor.Dealer;

/// <summary>Everybody who can deal, in all outfits. They are read in the background once somebody is to see them, and the last ones are kept.</summary>
static class DealerModels
{
    /// <summary>The one who deals unless somebody else was chosen.</summary>
    public const string Usual = "dealer-everyday";

    const int Kept = 5;

    static readonly FIFODictionary<string, Task<DealerModel>> _models = new(Kept);

    /// <param name="name">The dealer and his outfit, such as "hostess-velvet".</param>
    public static Task<DealerModel> Fetch(string name)
    {
        if (_models.Get(name) is { IsFaulted: false } known) return known;
        var model = Task.Run(() => _Read(name));
        _models.Add(name, model);
        return model;
    }

    static DealerModel _Read(string name)
    {
        var (dealer, outfit) = name.Split('-') is [var first, var second] && first.All(char.IsAsciiLetter) ? (first, second) : throw new ArgumentException($"Nobody is called {name}.");
        using var file = File.OpenRead(Path.Combine(AppContext.BaseDirectory, "assets", "dealers", $"{dealer}.dealer"));
        return DealerFile.Read(file, outfit);
    }
}
