namespace Quillmoor.Tests;

public sealed class LocalStoreTests : IDisposable
{
    readonly Stage _stage = new();
    readonly string _folder = Path.Combine(TestFolder.Path, "store");

    public LocalStoreTests()
    {
        if (Directory.Exists(_folder)) Directory.Delete(_folder, recursive: true);
    }

    public void Dispose()
    {
        LocalStore.instance.Flush();
        _stage.Dispose();
    }

    [AvaloniaFact]
    public void Settings_wait_two_seconds_for_each_other()
    {
        var store = new LocalStore();
        for (var i = 0; i < 10; i++)
        {
            store.SetLocalSetting($"s{i}", i, true);
            _stage.Pass(0.1);
        }
        Assert.Equal(0, _StoredSettings(store));
        _stage.Pass(1);

        Assert.Equal(10, _StoredSettings(store));
        store.SetLocalSetting("late", "1", true);
        store.SetLocalSetting("now", "1", false);
        Assert.Equal(12, _StoredSettings(store));
    }

    [AvaloniaFact]
    public void Nothing_is_lost_when_another_player_signs_in_or_the_game_starts_again()
    {
        var store = new LocalStore();
        Assert.Equal(5, store.IncrCounter("hands", 5));
        Assert.Equal(0, store.GetCounter("hands"));

        store.LoadUserLocalData("7");
        store.IncrCounter("hands", 5);
        store.LoadUserLocalData("8");
        Assert.Equal(1, store.IncrCounter("hands", 1));
        store.SetLocalSetting("theme", "night", true);
        Util.ReloadApplication();

        store = new LocalStore();
        Assert.Equal("night", store.GetLocalSetting("theme", ""));
        store.LoadUserLocalData("8");
        Assert.Equal(1, store.GetCounter("hands"));
        store.LoadUserLocalData("7");
        Assert.Equal(5, store.GetCounter("hands"));
        store.ResetCounter("hands");
        Assert.Equal(1, store.IncrCounter("hands", 1));
    }

    [AvaloniaFact]
    public void After_a_write_at_once_later_changes_are_stored_too()
    {
        var store = new LocalStore();
        store.LoadUserLocalData("7");
        store.SetUserData("a", 1, false);
        store.SetUserData("b", 2, true);
        _stage.Pass(2);
        store = _Reopen(store);
        store.LoadUserLocalData("7");

        Assert.Equal("""{"a":1,"b":2}""", store.userData!.ToJsonString());
    }

    [AvaloniaFact]
    public void Fields_of_another_kind_read_as_the_store_promises()
    {
        var store = new LocalStore();
        store.LoadUserLocalData("7");
        store.SetUserData("text", "7", true);
        store.SetUserData("number", 7, true);
        store.SetLocalSetting("text", "7", true);

        Assert.Equal((0, 7, 5), (store.GetUserData("text", 5), store.GetUserData("number", 5), store.GetUserData("none", 5)));
        Assert.Equal(("7", "def"), (store.GetUserData("text", "def"), store.GetUserData("number", "def")));
        Assert.Equal((0, 0.5), (store.GetLocalSetting("text", 0.5), store.GetLocalSetting("none", 0.5)));
    }

    [AvaloniaFact]
    public void A_damaged_value_counts_as_none_and_a_failed_write_keeps_the_old_one()
    {
        var store = new LocalStore();
        store.SetValue("login", new JsonObject { ["id"] = 1 });
        store.SetValue("_../../escape", new JsonObject { ["id"] = 2 });
        store.SetValue("gone", new JsonObject());
        store.SetValue("gone", null);
        store.Flush();
        var files = Directory.GetFiles(_folder); // other tests may have left a late write
        Assert.Single(files, file => file.Contains("login"));
        Assert.Single(files, file => file.Contains("escape"));
        Assert.DoesNotContain(files, file => file.Contains("gone"));
        Assert.Equal("""{"id":2}""", new LocalStore().GetValue("_../../escape")!.ToJsonString());
        Assert.Null(store.GetValue("gone"));

        var file = Path.Combine(_folder, "login.json");
        if (!OperatingSystem.IsWindows()) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        File.WriteAllText(file, """{"id":""");
        Assert.Null(store.GetValue("login"));

        // a folder in the file's place can't be replaced
        File.Delete(file);
        Directory.CreateDirectory(Path.Combine(file, "inside"));
        store.SetValue("login", new JsonObject { ["id"] = 3 });
        store.Flush();
        Assert.True(Directory.Exists(file));
        Assert.Empty(Directory.GetFiles(_folder, "*.new"));
    }

    [AvaloniaFact]
    public void Drafts_live_as_long_as_the_game()
    {
        new SessionStore().SaveData("post", "Good eve");
        var store = new SessionStore();
        store.SaveData("", "nothing");

        Assert.Equal(("Good eve", "", ""), (store.GetData("post"), store.GetData(""), store.GetData("other")));
        store.ClearData("post");
        Assert.Equal("", store.GetData("post"));
    }

    static int _StoredSettings(LocalStore store) => store.GetValue("__settings")?.Count ?? 0;

    static LocalStore _Reopen(LocalStore store)
    {
        store.Flush();
        return new LocalStore();
    }
}
