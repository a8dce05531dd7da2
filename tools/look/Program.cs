using Avalonia;
using Avalonia.Headless;
using Quillmoor;
using Quillmoor.Tools.Look;

// Plays the real game without a screen and saves pictures of it; README.md tells what can be asked for.
using var session = HeadlessUnitTestSession.StartNew(typeof(Screen));
try
{
    var wish = Wish.Read(args);
    return session.Dispatch(async () =>
    {
        foreach (var language in wish.Languages) await Visit.PayAsync(wish, language);
        return 0;
    }, CancellationToken.None).GetAwaiter().GetResult(); // to go on with the session's own thread would keep it from ending
}
catch (Exception e) when (e is ArgumentException or TimeoutException or KeyNotFoundException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}

/// <summary>Draws as a real one does.</summary>
static class Screen
{
    public static AppBuilder BuildAvaloniaApp() => AppBuilder.Configure<App>()
        .UseSkia()
        .UseHarfBuzz()
        .UseHeadless(new AvaloniaHeadlessPlatformOptions { UseHeadlessDrawing = false })
        .WithInterFont();
}
