using Quillmoor.Tools.Bench.Inside;

/// <summary>The runtime calls this before the client's own Main, because the bench names itself in DOTNET_STARTUP_HOOKS.</summary>
static class StartupHook
{
    public static void Initialize()
    {
        // the game's server inherits the environment, but not the bench
        Environment.SetEnvironmentVariable("DOTNET_STARTUP_HOOKS", null);
        new Thread(Observer.Observe) { IsBackground = true }.Start();
    }
}
