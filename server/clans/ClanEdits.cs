/*
 * Registers the profile items by which a club is changed, and adds the editor's club to the reply
 * of a successful profile edit. Each item passes the rank check in _Allow and then its own check
 * of the text or option; null means done, a short code means refused. Accepted changes end in
 * _Set, which saves the club and so tells its members; disbanding goes through the register
 * instead.
 */
using System.Globalization;

namespace Quillmoor.Server.Clans;

/// <summary>What those who run a club change about it.</summary>
sealed class ClanEdits
{
    readonly GameServer _server;
    readonly ClanRegister _clans;

    public ClanEdits(GameServer server, ClanRegister clans)
    {
        (_server, _clans) = (server, clans);
        _Allow("RENAME_CLAN", (user, clan, text, _) => _Rename(user, clan, text));
        _Allow("SET_TAG_LINE_CLAN", (_, clan, text, _) => _SetTagLine(clan, text));
        _Allow("SET_AVATAR_CLAN", (user, clan, text, _) => _SetPicture(user, clan, text));
        _Allow("SET_COUNTRY_CODE_CLAN", (user, clan, _, option) => _SetCountry(user, clan, option));
        _Allow("SET_CLAN_REQUIRED_CHIPS", (user, clan, _, option) => _SetLeastChips(user, clan, option));
        _Allow("SET_REQUIRED_LEAGUE", (user, clan, _, option) => _SetLeastLeague(user, clan, option));
        _Allow("SET_CLAN_RECRUIT_MODE", (user, clan, _, option) =>
            option is "0" or "1" or "2" ? _SetRule(user, clan, "rm", option, "clrma") : "inbi");
        _Allow("DISBAND_CLAN", (user, clan, _, _) => _Disband(user, clan), ClanRanks.Leader);
        // The membership is read anew once the edit is done, so after disbanding there is none and
        // nothing is added.
        server.Api.Answered += (call, reply) =>
        {
            if (call.Path == "edit_profile/edit_profile" && reply.IsOk && clans.Of(call.User) is { } member)
                clans.AddOwn(reply, call.User, clans.Find(member.Clan)!);
        };
    }

    /// <summary>
    /// Rank is looked up at each call, not at registration. With the default, ranks 5, 8 and 9
    /// pass; disbanding takes 9. Somebody in no club gets the same code as one of too low a rank.
    /// </summary>
    void _Allow(string item, Func<string, Clan, string, string, string?> edit, int leastRank = ClanRanks.Manager) =>
        _server.Profile.Allow(item, (user, text, option) => _clans.Of(user) is { } member && member.Rank >= leastRank
            ? edit(user, _clans.Find(member.Clan)!, text, option)
            : "clyrnk");

    string? _Rename(string user, Clan clan, string text)
    {
        if (Names.Clean(text) is not { } name) return "clinvn";
        if (_clans.IsTaken(name, by: clan.Id)) return "clnex";
        // Noted before _Set, which overwrites the name that n_o reads.
        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "clrn", ["n_o"] = clan.Name, ["n_n"] = name });
        return _Set(clan, "n", name);
    }

    string? _SetPicture(string user, Clan clan, string text)
    {
        if (_server.Catalogue.Get(text) is not { Group: "CLAN_AVATAR" } && !ProfileApi.IsOutsidePicture(text)) return "clavsm";
        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "clavh", ["avh"] = text, ["avh_o"] = clan.Info["avh"]!.ToString() });
        return _Set(clan, "avh", text);
    }

    string? _SetTagLine(Clan clan, string text)
    {
        // The text comes percent-encoded: "a%20b" is checked as "a b" and encoded again for
        // storing.
        if (Names.CleanTagLine(Uri.UnescapeDataString(text)) is not { } line) return "clinvtg";
        clan.Info.Remove("tgln"); // the house's own line
        return _Set(clan, "tg", Uri.EscapeDataString(line));
    }

    /// <summary>
    /// Capitals come before the comparison in _SetRule, so "de" over a stored "DE" makes no event.
    /// </summary>
    string? _SetCountry(string user, Clan clan, string country) =>
        country == "none" ? _Set(clan, "cc", country)
        : country.Length == 2 && country.All(char.IsAsciiLetter) ? _SetRule(user, clan, "cc", country.ToUpperInvariant(), "clcc")
        : "inbi";

    /// <summary>
    /// Only an exact entry of the comma-separated setting gets as far as the parsing. It is stored
    /// as a number, since Clan.Number casts it to long.
    /// </summary>
    string? _SetLeastChips(string user, Clan clan, string chips) =>
        _server.Catalogue.Setting("CRCL").Split(',').Contains(chips)
            ? _SetRule(user, clan, "c_rq", long.Parse(chips, CultureInfo.InvariantCulture), "clcrq")
            : "inbi";

    string? _SetLeastLeague(string user, Clan clan, string league) =>
        _server.Catalogue.Group("TOURNAMENT_LEAGUES").Any(known => known.Name == league)
            ? _SetRule(user, clan, "lg_rq", long.Parse(league, CultureInfo.InvariantCulture), "cllrq")
            : "inbi";

    string? _Disband(string user, Clan clan)
    {
        _clans.PassTime(); // all have their part of what is won by now
        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "cldb" });
        // Read again because PassTime may have saved new levels; End writes all stats, and the
        // older copy would undo them.
        _clans.End(_clans.Find(clan.Id)!);
        return null;
    }

    /// <summary>Changes what the members read of in the club's events.</summary>
    string? _SetRule(string user, Clan clan, string key, JsonNode value, string code)
    {
        // Compared as text, since some rules are stored as numbers and "rm" as a string. An
        // unchanged value is saved again but makes no event.
        if (clan.Info[key]?.ToString() != value.ToString())
            _clans.Note(clan.Id, user, new JsonObject { ["t"] = code, ["v"] = value.ToString() });
        return _Set(clan, key, value);
    }

    string? _Set(Clan clan, string key, JsonNode value)
    {
        clan.Info[key] = value;
        _clans.Save(clan);
        return null;
    }
}
