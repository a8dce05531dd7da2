namespace Quillmoor.Dealer;

/// <summary>Who deals, and what he wears.</summary>
/// <param name="Package">The key of his package.</param>
/// <param name="Outfit">Its name in the package.</param>
public sealed record DealerLook(string Package, string Outfit)
{
    /// <summary>The one who came with the game.</summary>
    public static DealerLook Usual { get; } = new(AssetBundles.Local + "dealers/dealer", "everyday");

    /// <summary>What his package is called.</summary>
    public string Name { get; } = Path.GetFileName(Package).Split('.')[0];

    /// <summary>The one whom the player has chosen.</summary>
    public static DealerLook Own { get; set; } = Usual;
}

/// <summary>A dealer as he is loaded.</summary>
sealed record DealerPerson(DealerModel Model, DealerVoice Voice);

/// <summary>
/// Everybody who can deal, in all outfits. They are read in the background once somebody is to see them, and the last ones are kept.
/// </summary>
static class DealerModels
{
    const int Kept = 5;
    const string File = "dealer.bin";

    static readonly FIFODictionary<DealerLook, Task<DealerPerson>> _persons = new(Kept);

    public static Task<DealerPerson> Fetch(DealerLook look)
    {
        if (_persons.Get(look) is { IsFaulted: false, IsCanceled: false } known) return known;
        var person = _Load(look);
        _persons.Add(look, person, (old, _) =>
        {
            if (_persons.All(kept => kept.Key == old || kept.Key.Package != old.Package)) AssetBundles.RemoveFromCache(old.Package);
        });
        return person;
    }

    static Task<DealerPerson> _Load(DealerLook look) => AssetBundles.FindFile(look.Package) is { } file
        ? Task.Run(() => Read(new AssetBundle(System.IO.File.ReadAllBytes(file)), look.Outfit))
        : _Fetch(look);

    static async Task<DealerPerson> _Fetch(DealerLook look)
    {
        var arrived = new TaskCompletionSource<AssetBundle?>();
        AssetBundles.GetAssetBundle(look.Package, reply => arrived.SetResult(reply.assetBundle));
        var bundle = await arrived.Task.WaitAsync(MainSteps.Life) ?? throw new InvalidDataException($"There is no package {look.Package}.");
        return await Task.Run(() => Read(bundle, look.Outfit));
    }

    internal static DealerPerson Read(AssetBundle bundle, string outfit)
    {
        using var file = new MemoryStream(bundle.Open(File));
        return new(DealerFile.Read(file, outfit), new DealerVoice(bundle));
    }
}
