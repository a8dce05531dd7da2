using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Everything that can be played, owned, won or set: the same document that the game reads.</summary>
public sealed class Catalogue
{
    readonly Dictionary<long, CatalogueItem> _items = [];
    readonly Dictionary<string, List<CatalogueItem>> _groups = [];
    readonly Dictionary<string, CatalogueItem> _settings;
    readonly Dictionary<long, TableItem> _tables;
    readonly TimeProvider _time;
    readonly string _document;

    Catalogue(JsonObject document, TimeProvider time)
    {
        (_time, _document) = (time, document.ToJsonString());
        foreach (var group in document["groups"]!.AsArray()) _Index(group!.AsObject(), inherited: []);
        _settings = Group("GAME_CONFIGS").ToDictionary(item => item.Name);
        _tables = _items.Values.Where(item => item.Text("C", "mbl") != "").ToDictionary(item => item.Id, item => new TableItem(item));
        HousePlayers = [.. Group("NPCS").Select(item => new HousePlayer(HousePlayer.IdOf(item.Id), item, Get(item.Text("C", "av"))!))];
    }

    /// <summary>The catalogue as the game gets it now.</summary>
    public string Document => DayValues.ReadAll(_document, _time);

    public IReadOnlyCollection<TableItem> Tables => _tables.Values;

    public IReadOnlyList<HousePlayer> HousePlayers { get; }

    /// <summary>Reads the catalogue's files. A mistake in them is an error that names the place.</summary>
    /// <param name="contentFolder">Where they lie.</param>
    /// <param name="media">The pictures that they name.</param>
    /// <param name="time">Whose days its offers follow.</param>
    /// <param name="settings">What this installation decides otherwise than the files. Those that don't exist are passed over.</param>
    internal static Catalogue Load(
        string contentFolder, ContentFiles media, TimeProvider time, IReadOnlyList<KeyValuePair<string, string>>? settings = null)
    {
        var document = CatalogueFiles.Load(contentFolder, media);
        foreach (var (setting, value) in settings ?? []) _Set(document, setting, value);
        return new Catalogue(document, time);
    }

    /// <summary>An item, or null if there is none with this id.</summary>
    public CatalogueItem? Get(long id) => _items.GetValueOrDefault(id);

    /// <summary>The item that "item:12" names, or null.</summary>
    public CatalogueItem? Get(string reference) => reference.StartsWith("item:", StringComparison.Ordinal)
        && long.TryParse(reference.AsSpan("item:".Length), NumberStyles.None, CultureInfo.InvariantCulture, out var id)
            ? Get(id)
            : null;

    /// <summary>An item that must be there.</summary>
    public CatalogueItem Get(string group, string name) =>
        Group(group).FirstOrDefault(item => item.Name == name) ?? throw new KeyNotFoundException($"{group}/{name}");

    /// <summary>An item by its name alone, or null if there is none.</summary>
    public CatalogueItem? Find(string name) => _items.Values.FirstOrDefault(item => item.Name == name);

    /// <summary>A group's own items, without those of its sub-groups.</summary>
    public IReadOnlyList<CatalogueItem> Group(string name) => _groups.GetValueOrDefault(name) ?? [];

    /// <summary>A table, or null if the id names none.</summary>
    public TableItem? Table(long id) => _tables.GetValueOrDefault(id);

    /// <summary>The table of a room, whose id is "x:table:…", or null if the id names none.</summary>
    public TableItem? TableOfRoom(string room) => room.Split(':') is [_, var id, ..]
        && long.TryParse(id, NumberStyles.None, CultureInfo.InvariantCulture, out var table)
            ? Table(table)
            : null;

    /// <summary>A setting of the game, which the game reads, too.</summary>
    public string Setting(string key) => _settings[key].Text("C", "v");

    /// <summary>A set of ready lines. "SET:3" names one, and each game shows it in its own language.</summary>
    public string[] ReadyLines(string set) => Get("QUICK_CHAT", set).Text("LEN", "v").Split("<br/>");

    internal bool HasSetting(string key) => _settings.ContainsKey(key);

    /// <inheritdoc cref="Setting"/>
    public long Number(string key) => long.Parse(Setting(key), CultureInfo.InvariantCulture);

    /// <summary>The document with another value for one of the game's settings.</summary>
    internal string With(string setting, string value)
    {
        var document = JsonNode.Parse(Document)!;
        _Set(document, setting, value);
        return document.ToJsonString();
    }

    static void _Set(JsonNode document, string setting, string value)
    {
        var settings = document["groups"]!.AsArray().First(group => group!["group_name"]!.ToString() == "GAME_CONFIGS")!;
        if (settings["items"]!.AsArray().FirstOrDefault(item => item!["name"]!.ToString() == setting) is { } item) item["C"]!["v"] = value;
    }

    /// <summary>Items take what they don't say themselves from their groups.</summary>
    void _Index(JsonObject group, JsonObject inherited)
    {
        var defaults = inherited.DeepClone().AsObject();
        foreach (var (section, values) in group.Where(entry => entry.Value is JsonObject))
        {
            var target = defaults[section] as JsonObject ?? [];
            defaults[section] = target;
            foreach (var (key, value) in values!.AsObject()) target[key] = value!.DeepClone();
        }
        var name = group["group_name"]!.ToString();
        var items = new List<CatalogueItem>();
        foreach (var item in group["items"]!.AsArray())
        {
            _AddMissing(item!.AsObject(), defaults);
            items.Add(new CatalogueItem(long.Parse(item!["item_id"]!.ToString(), CultureInfo.InvariantCulture), name, item.AsObject(),
                _time));
        }
        _groups.Add(name, items);
        items.ForEach(item => _items.Add(item.Id, item));
        foreach (var inner in group["sub_groups"]!.AsArray()) _Index(inner!.AsObject(), defaults);
    }

    static void _AddMissing(JsonObject target, JsonObject defaults)
    {
        foreach (var (key, value) in defaults)
        {
            if (target[key] is null) target[key] = value!.DeepClone();
            else if (target[key] is JsonObject own && value is JsonObject more) _AddMissing(own, more);
        }
    }
}

/// <summary>One entry of the catalogue. Its values are texts, also numbers.</summary>
public sealed class CatalogueItem(long id, string group, JsonObject data, TimeProvider time)
{
    public long Id => id;

    /// <summary>The id as records and messages have it.</summary>
    public string IdText { get; } = id.ToString(CultureInfo.InvariantCulture);

    public string Group => group;

    public string Name { get; } = data["name"]!.ToString();

    /// <summary>How other values name this item.</summary>
    public string Key { get; } = "item:" + id;

    /// <summary>A value, or "" if the item has none.</summary>
    public string Text(string section, string key) => DayValues.Read(data[section]?[key]?.ToString() ?? "", time)!;

    /// <summary>A number, or 0 if the item has none.</summary>
    public long Number(string section, string key) =>
        long.TryParse(Text(section, key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : 0;

    /// <summary>Amounts by currency, as a price or a gain. Entries that are rules and no numbers are left out.</summary>
    public IReadOnlyDictionary<string, long> Amounts(string section, string key) => Server.Amounts.Read(data[section]?[key]);

    /// <summary>A set of items or other keys with their values.</summary>
    public IReadOnlyDictionary<string, string> Entries(string section, string key) =>
        (data[section]?[key] as JsonObject ?? []).ToDictionary(entry => entry.Key, entry => entry.Value!.ToString());
}

public enum GameMode { TexasHoldem, SitNGo, Showdown }

/// <summary>The rules of a kind of table.</summary>
public sealed class TableItem
{
    internal TableItem(CatalogueItem item)
    {
        Item = item;
        var blinds = item.Text("C", "mbl").Split('/');
        (SmallBlind, BigBlind) = (long.Parse(blinds[0], CultureInfo.InvariantCulture), long.Parse(blinds[1], CultureInfo.InvariantCulture));
        Mode = item.Text("C", "gmd") switch { "sitngo" => GameMode.SitNGo, "showdown" => GameMode.Showdown, _ => GameMode.TexasHoldem };
        Prizes = [.. item.Text("C", "wrwm")
            .Split(',', StringSplitOptions.RemoveEmptyEntries)
            .Select(factor => decimal.Parse(factor, CultureInfo.InvariantCulture))];
    }

    public CatalogueItem Item { get; }

    public GameMode Mode { get; }

    public long SmallBlind { get; }

    public long BigBlind { get; }

    public int Seats => (int)Item.Number("C", "mpc");

    public long LeastBuyIn => Item.Number("C", "mnbi");

    /// <summary>In a sit-n-go it is what everyone pays.</summary>
    public long MostBuyIn => Item.Number("C", "mxbi");

    public TimeSpan MoveTime => TimeSpan.FromSeconds(Item.Number("C", "mvto"));

    public bool IsPrivate => Item.Text("C", "pvtt") == "1";

    /// <summary>The level that opens the table.</summary>
    public long Level => Item.Number("C", "lrq");

    /// <summary>The league that opens the table.</summary>
    public long League => Item.Number("C", "lgrq");

    /// <summary>What the best players of a sit-n-go win, as factors of what everyone pays.</summary>
    public IReadOnlyList<decimal> Prizes { get; }
}

/// <summary>One of the house's own players, who fill the tables.</summary>
/// <param name="Id">His user id.</param>
/// <param name="Item">His entry in the catalogue.</param>
/// <param name="Face">The item with his name and picture.</param>
public sealed record HousePlayer(string Id, CatalogueItem Item, CatalogueItem Face)
{
    // The game knows automated players by the beginning and the length of their ids. All else it lets others do with
    // them as with anybody: look at their profiles, ask them to be buddies. Characters ("npc:…") have none of it.
    const string Beginning = "987";

    /// <summary>True for the id of any house player.</summary>
    public static bool IsOne(string user) => user.Length > 12 && user.StartsWith(Beginning, StringComparison.Ordinal);

    internal static string IdOf(long number) => string.Create(CultureInfo.InvariantCulture, $"{Beginning}{number:0000000000}");

    internal static int NumberOf(string id) => int.Parse(id.AsSpan(Beginning.Length), NumberStyles.None, CultureInfo.InvariantCulture);

    public string Name => Face.Text("LEN", "n");
}
