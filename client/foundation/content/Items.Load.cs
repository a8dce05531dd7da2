using System.Globalization;

namespace Quillmoor.Foundation.Content;

partial class Items
{
    const string MasterFile = "items_json";
    const double RetryPause = 1;

    (string Address, Task<Catalogue?> Catalogue)? _lastKnown;

    /// <summary>Begins to read the catalogue of the last time: it is ready when the server has told that it is still the newest.</summary>
    public void ReadAhead()
    {
        var address = UpdateManager.instance.GetMasterFileCachedPath(MasterFile);
        if (address is not null) _lastKnown = (address, Task.Run(() => _ReadFile(address)));
    }

    /// <summary>Loads the catalogue and calls back when it can be used.</summary>
    public void Init(Action callback)
    {
        var newest = UpdateManager.instance.GetMasterFileCachedPath(MasterFile);
        if (__Config.MODE == ConfigModes.Live && _lastKnown is { } known && known.Address == newest)
            GameClock.Main.Run(() => _Use(known.Catalogue, callback));
        else
            _Load(callback);
        _lastKnown = null;
    }

    static Catalogue? _ReadFile(string address)
    {
        try
        {
            var json = ReplyJson.Parse(File.ReadAllBytes(new Uri(address).LocalPath)) as JsonObject;
            return json is not null && _IsWhole(json) ? new Catalogue(json) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static bool _IsWhole(JsonObject json) => json["groups"] is JsonArray { Count: > 0 };

    /// <summary>The indexes are built in the background; the game goes on with the old catalogue until they are complete.</summary>
    async Task _Use(Task<Catalogue?> reading, Action callback)
    {
        var catalogue = await reading;
        if (_instance != this) return; // the game has been started again
        if (catalogue is null)
        {
            _Load(callback);
            return;
        }
        TakeOver(catalogue);
        callback();
    }

    void _Load(Action callback)
    {
        var options = new IORequestOptions { signMode = IORequestOptions.SignMode.NotSigned, waitTillSuccess = true };
        if (__Config.MODE == ConfigModes.Live && __Config.platform == "web")
        {
            options.type = IORequestOptions.Type.JSON;
            IO.Request(_FileUrl(), null, OnLoaded, options);
            return;
        }
        if (__Config.MODE == ConfigModes.Live) options.apiCacheKey = MasterFile;
        IO.Api("items/get", null, OnLoaded, options);

        void OnLoaded(IOResponse response)
        {
            if (response.json is { } json && _IsWhole(json))
                GameClock.Main.Run(() => _Use(Task.Run<Catalogue?>(() => new Catalogue(json)), callback));
            else
                MainSteps.Run(life => _LoadAgain(callback, life));
        }
    }

    static string _FileUrl() => UpdateManager.instance.GetMasterFilePathFromBootstrapData(MasterFile) is { } path
        ? $"{__Config.mediaPath}/{path}"
        : string.Create(CultureInfo.InvariantCulture, $"{__Config.bootloaderPath}/items.json?_={Random.Shared.NextInt64(10_000_000_000)}");

    /// <summary>Begins to use a catalogue that has been built.</summary>
    internal void TakeOver(Catalogue catalogue)
    {
        catalogue.ResolveTexts();
        _catalogue = catalogue;
        foreach (var npc in catalogue.Tree("NPCS")) UserStore.instance.AddNPCUser(npc);
    }

    /// <summary>What came is no catalogue. The copy on this computer may be damaged, so the server is asked itself.</summary>
    async Task _LoadAgain(Action callback, CancellationToken life)
    {
        Util.LogError("The catalogue is damaged and is fetched again");
        if (!UpdateManager.instance.ForgetMasterFile(MasterFile))
        {
            SplashScreenCtrl.instance?.SetTitle(Term("confirm/unable_to_reach_server"));
            await GameClock.Main.Real.Wait(RetryPause, life);
        }
        Init(callback);
    }
}
