using Quillmoor.Session.SigningIn;

namespace Quillmoor.Tests;

/// <summary>The client's singletons as after a start, with a folder of their own for all that they store.</summary>
sealed class FreshClient : IDisposable
{
    readonly string? _dataBefore = Environment.GetEnvironmentVariable("QUILLMOOR_DATA");
    readonly string? _deploymentBefore = Environment.GetEnvironmentVariable("QUILLMOOR_DEPLOYMENT");
    readonly string _folder = Directory.CreateTempSubdirectory("quillmoor").FullName;

    public FreshClient()
    {
        Environment.SetEnvironmentVariable("QUILLMOOR_DEPLOYMENT", Path.Combine(_folder, "deployment.json"));
        DeploymentSettings.Forget();
        SwitchPlayer("first");
    }

    /// <summary>Starts the client again with the data of another player, or of the same one.</summary>
    public void SwitchPlayer(string name)
    {
        MainSteps.StopAll();
        MoveTo(name);
        _ = new LocalStore();
        _ = new Net.IO();
        _ = new Login();
        _ = new User();
        _ = new UserStore();
        _ = new ClanStore();
    }

    /// <summary>The next start finds the data of another player, or of the same one.</summary>
    public void MoveTo(string name) => Environment.SetEnvironmentVariable("QUILLMOOR_DATA", Path.Combine(_folder, name));

    /// <summary>Puts a text into the store of the first player, whatever it is.</summary>
    public void Store(string key, string text)
    {
        var store = Directory.CreateDirectory(Path.Combine(_folder, "first", "store"));
        File.WriteAllText(Path.Combine(store.FullName, LocalFiles.NameOf(key) + ".json"), text);
    }

    public void Dispose()
    {
        MainSteps.StopAll();
        LocalStore.instance.Flush();
        _DeleteFolder();
        Environment.SetEnvironmentVariable("QUILLMOOR_DATA", _dataBefore);
        Environment.SetEnvironmentVariable("QUILLMOOR_DEPLOYMENT", _deploymentBefore);
        DeploymentSettings.Forget();
        _ = new LocalStore();
    }

    /// <summary>A picture may still be on its way to the disk; then the folder is filled while it is emptied.</summary>
    void _DeleteFolder()
    {
        for (var tries = 0; ; tries++)
        {
            try
            {
                Directory.Delete(_folder, recursive: true);
                return;
            }
            catch (IOException) when (tries < 40)
            {
                Thread.Sleep(50);
            }
        }
    }
}
