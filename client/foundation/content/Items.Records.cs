using System.Globalization;
using Avalonia.Media;

namespace Quillmoor.Foundation.Content;

/// <summary>What is played at a table.</summary>
public enum PokerLobbyGameTypes
{
    Default = 0,
    TexasHoldem = 1,
    SitNGO = 2,
    Showdown = 3,
}

partial class Items
{
    /// <summary>A group of items, which may hold further groups.</summary>
    public sealed class GroupConf(int groupId, string groupName, JsonObject data, GroupConf? group)
    {
        internal readonly Dictionary<string, ItemConf> OwnItemNames = [];
        internal readonly List<GroupConf> OwnSubGroups = [];
        internal readonly List<ItemConf> OwnItems = [];

        public int groupId { get; } = groupId;
        public string groupName { get; } = groupName;
        public JsonObject data { get; } = data;
        public IReadOnlyDictionary<string, ItemConf> itemNameIndex => OwnItemNames;

        /// <summary>The group around this one.</summary>
        public GroupConf? group { get; } = group;

        public IReadOnlyList<GroupConf> subGroups => OwnSubGroups;
        public IReadOnlyList<ItemConf> items => OwnItems;
    }

    /// <summary>One thing that can be configured. Its data also holds what it inherits from its group and from earlier levels.</summary>
    public sealed class ItemConf(int itemId, string name, JsonObject data, GroupConf group)
    {
        readonly Dictionary<Type, object> _readings = [];

        public JsonObject data { get; } = data;

        /// <summary>What it is and how it works.</summary>
        public JsonObject Settings => _Part(data["C"]);

        /// <summary>What it costs, by currency. The amounts are below 0.</summary>
        public JsonObject Price => _Part(data["OB"]?["dbue"]);

        /// <summary>What its buyer gets, by currency.</summary>
        public JsonObject Goods => _Part(data["OB"]?["dbup"]);

        /// <summary>What it gives who has earned it, by currency.</summary>
        public JsonObject Reward => _Part(data["OC"]?["dbup"]);

        /// <summary>What the best of a ranking win.</summary>
        public JsonObject Prizes => _Part(data["OW"]);

        /// <summary>The item's id; all levels of an offer or a daily task bear that of the first.</summary>
        public int itemId { get; internal set; } = itemId;

        /// <summary>The own id of a level of an offer or a daily task, else 0.</summary>
        public int itemIdOrg { get; internal set; }

        public string name { get; } = name;
        public GroupConf group { get; } = group;
        public ItemConf? nextMastery { get; internal set; }
        public ItemConf? prevMastery { get; internal set; }

        /// <summary>All levels of an offer or a daily task, first level first.</summary>
        public IReadOnlyList<ItemConf>? masteries { get; internal set; }

        /// <summary>The place among <see cref="masteries"/>, from 0.</summary>
        public int masteryLevel { get; internal set; }

        public BasicInfo info { get; } = new(data["C"] as JsonObject);
        public LocaleInfo locale { get; internal set; } = null!;
        public NpcInfo? npcInfo { get; internal set; }
        public PokerTableInfo? pokerTableInfo { get; internal set; }

        /// <summary>What a feature knows of the item, read from its fields at the first use: <c>pack.As(TokenPack.Read)</c>.</summary>
        public T As<T>(Func<ItemConf, T> read) where T : class
        {
            if (!_readings.TryGetValue(typeof(T), out var reading)) _readings[typeof(T)] = reading = read(this);
            return (T)reading;
        }

        static JsonObject _Part(JsonNode? part) => part as JsonObject ?? [];
    }

    /// <summary>Addresses of an item's pictures, and the level that opens it.</summary>
    public sealed class BasicInfo
    {
        // the catalogue is read before anybody knows where the server is
        readonly string? _thumb, _thumbNew, _thumbLarge, _thumbBG;

        internal BasicInfo(JsonObject? settings)
        {
            if (settings == null) return;
            _thumb = Util.FindMediaPath(settings, "th");
            _thumbNew = Util.FindMediaPath(settings, "th_n");
            _thumbLarge = Util.FindMediaPath(settings, "th_l");
            _thumbBG = Util.FindMediaPath(settings, "th_bg");
            levelRequired = settings.Int("lrq", 0);
        }

        public string? thumbUrl => Util.AddressOfMedia(_thumb);
        public string? thumbNewUrl => Util.AddressOfMedia(_thumbNew);
        public string? thumbUrlLarge => Util.AddressOfMedia(_thumbLarge);
        public string? thumbUrlBG => Util.AddressOfMedia(_thumbBG);
        public int levelRequired { get; }
    }

    /// <summary>An item's texts, in the language that was spoken when the catalogue was loaded.</summary>
    public sealed class LocaleInfo
    {
        internal LocaleInfo(JsonObject data)
        {
            this.data = data;
            name = Get("n", "");
            nameMulti = Get("nm", "");
            description = Get("d", "");
            buttonText = Get("bt", "");
        }

        public string name { get; }

        /// <summary>The name of several of them.</summary>
        public string nameMulti { get; }

        public string description { get; }
        public string buttonText { get; }
        public JsonObject data { get; }

        /// <summary>The text in the player's language, or the English one.</summary>
        public string Get(string key, string def) => _Translate(data["LI2"].Text(key)) ?? data["LEN"].Text(key) ?? def;

        static string? _Translate(string? term) =>
            term != null && Term(term) is { Length: > 0 } text && text != term ? text : null;
    }

    /// <summary>What a house player looks like.</summary>
    public sealed class NpcInfo
    {
        internal NpcInfo(JsonObject data) => avatarId = CatalogueFields.ReferredItem(data["C"].Text("av")) ?? 0;

        /// <summary>The item with his picture, or 0.</summary>
        public int avatarId { get; }
    }

    /// <summary>The rules and the look of a table.</summary>
    public sealed class PokerTableInfo
    {
        internal PokerTableInfo(JsonNode? settings)
        {
            var blinds = settings.Text("mbl")?.Split('/') ?? [];
            smallBlind = CatalogueFields.ToNumber(blinds.ElementAtOrDefault(0), 0);
            bigBlind = CatalogueFields.ToNumber(blinds.ElementAtOrDefault(1), 0);
            maxPlayerCount = settings.Int("mpc", -1);
            moveTimeout = (float)settings.Double("mvto", 1);
            cardOpenSequence = settings.Text("crdos", "").Split(':');
            minBuyIn = settings.Long("mnbi", 0);
            maxBuyIn = settings.Long("mxbi", 0);
            themeId = settings.Text("thid");
            dealerId = settings.Text("dlid");
            gameMode = settings.Text("gmd", "texasholdem");
            isPrivateTable = settings.Long("pvtt", 0) == 1;
            winnerRewardMultipliers = settings.Text("wrwm", "").Split(',');
            tableColorOuter = _Color("tbco");
            tableColorInner = _Color("tbci");
            tableColorCenter = _Color("tbcc");
            dealerColor = settings.Text("dlcl") == null ? tableColorCenter : _Color("dlcl");
            tableCardGlowColor = _Color("tcgc");
            blindsMultiplier = settings.Long("mblm", 1);

            Color _Color(string key) => Util.ParseHtmlColor(settings.Text(key, ""));
        }

        public int maxPlayerCount { get; }
        public long smallBlind { get; }
        public long bigBlind { get; }

        /// <summary>Seconds for one move.</summary>
        public float moveTimeout { get; }

        /// <summary>How many board cards each round opens.</summary>
        public IReadOnlyList<string> cardOpenSequence { get; }

        public long minBuyIn { get; }
        public long maxBuyIn { get; }
        public string? themeId { get; }
        public string? dealerId { get; }
        public string gameMode { get; }
        public bool isPrivateTable { get; }

        /// <summary>The prizes of a sit-n-go as factors of its fee, first place first.</summary>
        public IReadOnlyList<string> winnerRewardMultipliers { get; }

        public Color tableColorOuter { get; }
        public Color tableColorInner { get; }
        public Color tableColorCenter { get; }
        public Color dealerColor { get; }
        public Color tableCardGlowColor { get; }
        public long blindsMultiplier { get; }

        /// <summary>The prize of a place, from 0, as a factor of the fee; 0 for a place without a prize.</summary>
        public decimal GetWinnerRewardMultiplier(int index)
        {
            var text = winnerRewardMultipliers.ElementAtOrDefault(index);
            return decimal.TryParse(text, NumberStyles.Number, CultureInfo.InvariantCulture, out var factor) ? factor : 0;
        }

        /// <summary>The same in chips.</summary>
        public long GetPrize(int index) => (long)(maxBuyIn * GetWinnerRewardMultiplier(index));

        public PokerLobbyGameTypes GetGameMode() => gameMode switch
        {
            "texasholdem" => PokerLobbyGameTypes.TexasHoldem,
            "showdown" => PokerLobbyGameTypes.Showdown,
            "sitngo" => PokerLobbyGameTypes.SitNGO,
            _ => PokerLobbyGameTypes.Default,
        };

        public string GetDisplayGmeMode() => GetGameMode() switch
        {
            PokerLobbyGameTypes.TexasHoldem => "TexasHoldem",
            PokerLobbyGameTypes.Showdown => "Showdown",
            PokerLobbyGameTypes.SitNGO => "Sit-N-Go",
            _ => "Default",
        };
    }
}
