using System.Globalization;

namespace Quillmoor.Foundation;

partial class Items
{
    const string MasterFile = "items_json";
    const double RetryPause = 1;

    /// <summary>Loads the catalogue and calls back when it can be used.</summary>
    public void Init(Action callback)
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
            if (response.json is { } json && json["groups"] is JsonArray { Count: > 0 }) GameClock.Main.Run(() => _Build(json, callback));
            else MainSteps.Run(life => _LoadAgain(callback, life));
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
        foreach (var npc in catalogue.Tree("NPCS")) UserStore.instance?.AddNPCUser(npc);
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

    /// <summary>Builds the indexes in the background; the game goes on with the old catalogue until they are complete.</summary>
    async Task _Build(JsonObject json, Action callback)
    {
        var catalogue = await Task.Run(() => new Catalogue(json));
        if (_instance != this) return; // the game has been started again
        TakeOver(catalogue);
        callback();
    }
}
