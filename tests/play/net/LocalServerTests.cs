using System.Diagnostics;

namespace Quillmoor.Tests;

public sealed class LocalServerTests
{
    [AvaloniaFact]
    public async Task It_comes_back_at_its_place_when_it_dies_and_ends_with_the_game()
    {
        using var client = new GameClient("");
        using var server = await LocalServer.StartAsync();
        __Config.SetServer(server.Address);
        var (address, firstProcess) = (server.Address, server.ProcessId);
        await _SignInAsync(client);
        Assert.True(File.Exists(Path.Combine(UserFolder.DataPath, "server", "quillmoor.db")), "Another player on this machine would meet him.");

        Process.GetProcessById(firstProcess).Kill();
        await client.Stage.Until(() => server.ProcessId != firstProcess);
        Assert.Equal(address, server.Address);
        await _SignInAsync(client);

        using var last = Process.GetProcessById(server.ProcessId);
        server.Dispose();
        Assert.True(last.WaitForExit(3000));
    }

    /// <summary>A guest is let in only when game and server have the same keys.</summary>
    static async Task _SignInAsync(GameClient client)
    {
        var device = new string('a', 40);
        IOResponse? answer = null;
        IO.Api("user/get", new() { ["UIDKey"] = $"uu:{device}::{SecureHash.sha256(device, DeploymentSettings.Get("deviceLoginKey"))}::" },
            reply => answer = reply, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, waitTillSuccess = true });
        await client.Stage.Until(() => answer != null);
        Assert.Equal("s", (string?)answer!.json!["status"]);
    }
}
