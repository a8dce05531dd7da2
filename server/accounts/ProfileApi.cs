using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;

namespace Quillmoor.Server;

/// <summary>What players change about themselves: name, picture, frame, country, and whether they stay.</summary>
sealed partial class ProfileApi
{
    readonly GameServer _server;
    readonly Players _players;
    readonly Dictionary<string, Func<string, string, string, string?>> _edits;

    public ProfileApi(GameServer server)
    {
        (_server, _players) = (server, server.Players);

        // each gets the player, the text and the option, and answers with an error code or null
        _edits = new()
        {
            ["RENAME_PLAYER"] = (user, text, _) => _Rename(user, text),
            ["SET_TAG_LINE"] = (user, text, _) => _SetTagLine(user, text),
            ["SET_AVATAR"] = (user, text, _) => _SetPicture(user, text),
            ["SET_AVATAR_FRAME"] = (user, text, _) => _SetFrame(user, text),
            ["SET_COUNTRY_CODE"] = (user, text, _) => _SetCountry(user, text),
            ["ERASE_ACCOUNT"] = (user, _, option) => _Erase(user, option),
        };
        server.Api.Add("edit_profile/edit_profile", _Edit);
        server.Api.Add("edit_profile/get_gravatar_hash", call =>
        {
            var address = Encoding.UTF8.GetBytes(call.Text("t").Trim().ToLowerInvariant());
            return Reply.Ok().With("avh", "gr:" + Convert.ToHexStringLower(SHA256.HashData(address)));
        });
    }

    /// <summary>Adds a change. It gets the player, the text and the option, and answers with an error code or null.</summary>
    public void Allow(string item, Func<string, string, string, string?> edit) => _edits.Add(item, edit);

    Reply _Edit(Call call)
    {
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { Group: "USER_ACTIONS" } item
            || !_edits.TryGetValue(item.Name, out var edit))
        {
            return Reply.Error("inbi");
        }

        // The first name is free, and so is the one that he has.
        var name = _players.Info(call.User, "n");
        var isFree = item.Name == "RENAME_PLAYER" && (name == "" || name == Names.Clean(call.Text("t")));
        var price = isFree ? new Dictionary<string, long>() : item.Amounts("OB", "dbue");
        if (_players.Missing(call.User, price) is { } currency) return Reply.NotEnough(currency);
        if (edit(call.User, call.Text("t"), call.Text("o")) is { } error) return Reply.Error(error);
        _players.Give(call.User, price);
        return price.Count == 0 ? Reply.Ok() : Reply.Ok().With("_usract", new JsonObject { ["dbue"] = Amounts.ToJson(price) });
    }

    string? _Rename(string user, string text) => Names.Clean(text) is not { } name ? "invn" : _players.TryName(user, name) ? null : "usne";

    /// <summary>A percent sign stays encoded: the game decodes the line when it shows it.</summary>
    string? _SetTagLine(string user, string text) =>
        Names.CleanTagLine(Uri.UnescapeDataString(text)) is { } line ? _Set(user, "tg", line.Replace("%", "%25")) : "invtg";

    string? _SetCountry(string user, string text) =>
        text.Length is 0 or 2 && text.All(char.IsAsciiLetter) ? _Set(user, "cc", text.ToUpperInvariant()) : "inbi";

    string? _SetPicture(string user, string text) => text switch
    {
        "na" => _Set(user, "avh", _server.Catalogue.Get("USER_AVATAR", "AVATAR_NONE").Key),
        _ when _server.Catalogue.Get(text) is { Group: "USER_AVATAR" } || IsOutsidePicture(text) => _Set(user, "avh", text),
        _ => "invav",
    };

    string? _SetFrame(string user, string text)
    {
        if (text == "") return _Set(user, "avf", "");
        if (_server.Catalogue.Get(text) is not { Group: "USER_AVATAR_FRAME" } frame) return "invav";

        // A frame for a place asks for the player's best one.
        bool IsReached(string key, string best)
        {
            var (place, own) = (frame.Number("C", key), _players.Stat(user, best));
            return place <= 0 || own > 0 && own <= place;
        }

        return _players.LevelOf(user) < frame.Number("C", "lrq") ? "avf_lrq"
            : !IsReached("tbr_rq", "trnmbr") ? "avf_tbr_rq"
            : !IsReached("tbdr_rq", "trnmdvbr") ? "avf_tbdr_rq"
            : _Set(user, "avf", text);
    }

    string? _Erase(string user, string option)
    {
        switch (option)
        {
            case "request" when _players.Info(user, "clid") != "":
                return "udel_clid";
            case "request":
                return _Set(user, "eats", (long)_server.Now);
            case "restore":
                return _Set(user, "eats", 0);
        }
        var since = _players.Number(user, Part.Info, "eats");
        if (since == 0 || _server.Now < since + _server.Catalogue.Number("EATL")) return "inbi";
        if (_players.Info(user, "rmid") != "") return "udel_rmid";
        if (_players.Info(user, "clid") != "") return "udel_clid";
        _players.Erase(user);
        return null;
    }

    string? _Set(string user, string key, JsonNode value)
    {
        _players.Set(user, Part.Info, key, value);
        return null;
    }

    internal static bool IsOutsidePicture(string text) => text.Length < 500 && _OutsidePicture().IsMatch(text);

    /// <summary>Pictures of sign-in services. Every game that shows the player loads them, so they can't lie just anywhere.</summary>
    [GeneratedRegex(@"^(fbi?:\d+|gr:[0-9a-f]{32,64}|st:[\w-]+(/[\w-]+)*(\.\w+)?|gpg:https://[\w-]+\.googleusercontent\.com/[\w./=-]+)$", RegexOptions.ECMAScript)]
    private static partial Regex _OutsidePicture();
}
