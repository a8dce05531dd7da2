using System.Globalization;

namespace Quillmoor.Social;

/// <summary>What an event says.</summary>
/// <param name="Text">The line, with markup.</param>
/// <param name="Icon">The name of its icon; none for no icon.</param>
/// <param name="Action">What its button does; none for no button.</param>
public readonly record struct EventLine(string Text, string? Icon = null, string? Action = null)
{
    /// <summary>Whose face stands beside it, when it isn't the one who did it.</summary>
    public string? About { get; init; }

    /// <summary>The badge that stands there in place of a face.</summary>
    public Items.ItemConf? Badge { get; init; }
}

/// <summary>An event of a feed. Its code says what happened; each code has one line in a table.</summary>
public sealed partial class FeedEvent(FeedEntry entry, string feedType)
{
    const string Notes = "gg_icon_event_notes";

    static readonly Dictionary<string, Func<FeedEvent, EventLine?>> _lines = _OfPlayers.Concat(_OfContests).Concat(_OfClans).ToDictionary();

    readonly JsonObject _facts = entry.Facts ?? [];

    /// <summary>All codes that have a line.</summary>
    public static IEnumerable<string> Codes => _lines.Keys;

    public string Code => entry.EventCode ?? "";

    public string Sender => _Name(entry.Author);

    /// <summary>None for a code that nobody knows, and for an event that lacks what its line needs.</summary>
    public EventLine? Line => _lines.GetValueOrDefault(Code)?.Invoke(this) is { } line ? line with { Text = Tidy(line.Text) } : null;

    /// <summary>A line without the gaps that missing words have left.</summary>
    public static string Tidy(string text) => text.Replace("  ", " ").Replace(" .", ".").Trim();

    /// <summary>Whether the cards of a hand belong to it.</summary>
    public bool HasHands => Code is "rpu" or "rpgl" && feedType != FeedTypes.ClanGameEvents;

    string _Other => _Name(_Text("ou"));

    string _Clan => $"[<b>{RichText.Escape(ClanStore.instance.GetClan(_Text("clid") ?? "")?.info.nameWithFlag ?? _Text("n") ?? "")}</b>]";

    string _Rewards => FeedReward.AmountsOf(_facts);

    /// <summary>The tournament or showdown that it was.</summary>
    string _Contest
    {
        get
        {
            var name = _Item(_Number("trnm_iid") ?? _Number("shdw_iid"));
            if (name == "") name = _Item(_ShowdownTable);
            return $"[<b>{(name == "" ? Term("common/default_text") : name)}</b>]";
        }
    }

    /// <summary>The tournament, where one is named.</summary>
    string _Tournament => _Text("trnm_iid") is null ? "" : _Contest;

    /// <summary>A showdown without a name of its own is called after its table.</summary>
    long? _ShowdownTable => _Number("shdw_iid") is { } id
        ? CatalogueFields.ReferredItem(Items.instance.GetItem((int)id)?.Settings.Text("lt"))
        : null;

    Items.PokerTableInfo? _TableInfo => _ItemIn("tbid")?.pokerTableInfo;

    /// <summary>The table's name, and what is played there.</summary>
    string _TableWithMode => $"{_Item(_Number("tbid"))} [{_ModeOf(_TableInfo)}]";

    /// <summary>The same, but the plain game isn't named.</summary>
    string _Table => _TableInfo?.GetGameMode() is PokerLobbyGameTypes.SitNGO or PokerLobbyGameTypes.Showdown
        ? _TableWithMode
        : _Item(_Number("tbid"));

    /// <summary>" in hand 7" of a sit-n-go.</summary>
    string _Round => _Number("sitngo_hc") is { } hand ? $" {Term("common/in_round")} {hand:N0}" : "";

    /// <summary>What somebody wrote, as others may read it.</summary>
    string _Message
    {
        get
        {
            var written = _Text("mu") is { Length: > 0 } shaped ? shaped : _Text("m") ?? "";
            return RichText.Escape(CommentItemCtrl.ReadableText(written, readyLine: _Text("ln") ?? ""));
        }
    }

    static string _Say(string term, params string[] values) =>
        LocalizationHandler.GetLocaleWithParams(term, values.Index().ToDictionary(value => $"{value.Index}", value => (string?)value.Item));

    /// <summary>Somebody by his name, the player himself, too.</summary>
    static string _Name(string? user, int mostLetters = int.MaxValue)
    {
        var player = user == User.instance.userId ? User.instance : UserStore.instance.GetUser(user);
        return $"<b>{RichText.Escape(Util.ShortString(player?.info.name, mostLetters) ?? Term("common/unknown"))}</b>";
    }

    static long? _ToNumber(string? text) =>
        long.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : null;

    static string _NameOf(Items.ItemConf? item) => item is null ? "" : LocalizationHandler.GetLocaleDynaConf(item, "n");

    static string _Item(long? id) => id is { } known ? _NameOf(Items.instance.GetItem((int)known)) : "";

    static string _GroupItem(string group, string? name) => _NameOf(Items.instance.GetGroupItem(group, name ?? ""));

    static string _League(string? number) => _GroupItem("TOURNAMENT_LEAGUES", number);

    /// <summary>" (Flush)", or nothing when the hand wasn't shown.</summary>
    static string _Hand(JsonNode? hand) => _Item(hand.Long("h")) is { Length: > 0 } name ? $" ({name})" : "";

    /// <summary>Ids and ranks come as texts and as numbers.</summary>
    string? _Text(string key) => _facts.Text(key) ?? _facts.Long(key)?.ToString(CultureInfo.InvariantCulture);

    long? _Number(string key) => _facts.Long(key);

    /// <summary>The item of the catalogue that it names there.</summary>
    Items.ItemConf? _ItemIn(string key) => Items.instance.GetItem((int)(_Number(key) ?? 0));

    /// <summary>A number as it stands in a line; 0 for none.</summary>
    string _Count(string key) => $"{_Number(key) ?? 0:N0}";

    /// <summary>The same without commas.</summary>
    string _Plain(string key) => _Text(key) ?? "0";

    bool _Is(string key) => _facts[key] is JsonValue value
        && (value.TryGetValue<bool>(out var isSet) ? isSet : JsonFields.ToLong(value) == 1);

    /// <summary>A sentence for each of what is true, behind the first one.</summary>
    string _Also(params (string Key, string Term)[] records) =>
        string.Concat(records.Where(record => _Is(record.Key)).Select(record => _Say(record.Term, _Contest)));

    /// <summary>A line that leads to where it has happened.</summary>
    EventLine _Line(string term, string icon, params string[] values) => new(_Say(term, values), icon, Code);

    /// <summary>A line that leads nowhere.</summary>
    static EventLine _Notice(string term, params string[] values) => new(_Say(term, values), Notes);

    /// <summary>" at Lantern Row", with what made the points more; for those that were earned at a table.</summary>
    string _Earned()
    {
        var contest = _ItemIn("trnm_iid")?.Settings;
        var text = " ";
        if (contest?.Long("tpbc", 0) == 1 && _Number("cg") is { } chips) text += _Say("tournament/chips_gain_label", $"{chips:N0}");
        if (_Number("hm") == 1) text += Term("tournament/heat_mode_points") + " ";
        if (_Text("tbid") is null) return text.TrimEnd();
        var isSitNGo = _TableInfo?.GetGameMode() == PokerLobbyGameTypes.SitNGO;
        if (isSitNGo && contest.Double("tsngpm") > 1) text += Term("tournament/sng_points");
        return text.TrimEnd() + Term("common/from_with_space") + _TableWithMode;
    }

    /// <summary>"12,000 chips", and what else the winner has got.</summary>
    (string Chips, string Rank) _Prize()
    {
        var won = _facts["w"] as JsonObject ?? [];
        var more = won["dbupe"] is JsonObject extra ? " " + Util.SerializeRewards(extra) : "";
        return ($"<b>{won.Long("c", 0):N0}</b> {Term("common/chips")}{more}", $"{won.Long("r", 0):N0}");
    }
}
