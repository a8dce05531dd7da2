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
        Allow("RENAME_CLAN", (user, clan, text, _) => Rename(user, clan, text));
        Allow("SET_TAG_LINE_CLAN", (_, clan, text, _) => SetTagLine(clan, text));
        Allow("SET_AVATAR_CLAN", (user, clan, text, _) => SetPicture(user, clan, text));
        Allow("SET_COUNTRY_CODE_CLAN", (user, clan, _, option) => SetCountry(user, clan, option));
        Allow("SET_CLAN_REQUIRED_CHIPS", (user, clan, _, option) => SetLeastChips(user, clan, option));
        Allow("SET_REQUIRED_LEAGUE", (user, clan, _, option) => SetLeastLeague(user, clan, option));
        Allow("SET_CLAN_RECRUIT_MODE", (user, clan, _, option) =>
            option is "0" or "1" or "2" ? SetRule(user, clan, "rm", option, "clrma") : "inbi");
        Allow("DISBAND_CLAN", (user, clan, _, _) => Disband(user, clan), ClanRanks.Leader);
        server.Api.Answered += (call, reply) =>
        {
            if (call.Path == "edit_profile/edit_profile" && reply.IsOk && clans.Of(call.User) is { } member)
            {
                clans.AddOwn(reply, call.User, clans.Find(member.Clan)!);
            }
        };
    }

    void Allow(string item, Func<string, Clan, string, string, string?> edit, int leastRank = ClanRanks.Manager) =>
        _server.Profile.Allow(item, (user, text, option) => _clans.Of(user) is { } member && member.Rank >= leastRank
            ? edit(user, _clans.Find(member.Clan)!, text, option)
            : "clyrnk");

    string? Rename(string user, Clan clan, string text)
    {
        if (Names.Clean(text) is not { } name)
        {
            return "clinvn";
        }

        if (_clans.IsTaken(name, by: clan.Id))
        {
            return "clnex";
        }

        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "clrn", ["n_o"] = clan.Name, ["n_n"] = name });
        return Set(clan, "n", name);
    }

    string? SetPicture(string user, Clan clan, string text)
    {
        if (_server.Catalogue.Get(text) is not { Group: "CLAN_AVATAR" } && !ProfileApi.IsOutsidePicture(text))
        {
            return "clavsm";
        }

        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "clavh", ["avh"] = text, ["avh_o"] = clan.Info["avh"]!.ToString() });
        return Set(clan, "avh", text);
    }

    string? SetTagLine(Clan clan, string text)
    {
        if (Names.CleanTagLine(Uri.UnescapeDataString(text)) is not { } line)
        {
            return "clinvtg";
        }

        clan.Info.Remove("tgln"); // the house's own line
        return Set(clan, "tg", Uri.EscapeDataString(line));
    }

    string? SetCountry(string user, Clan clan, string country) =>
        country == "none" ? Set(clan, "cc", country)
        : country.Length == 2 && country.All(char.IsAsciiLetter) ? SetRule(user, clan, "cc", country.ToUpperInvariant(), "clcc")
        : "inbi";

    string? SetLeastChips(string user, Clan clan, string chips) =>
        _server.Catalogue.Setting("CRCL").Split(',').Contains(chips)
            ? SetRule(user, clan, "c_rq", long.Parse(chips, CultureInfo.InvariantCulture), "clcrq")
            : "inbi";

    string? SetLeastLeague(string user, Clan clan, string league) =>
        _server.Catalogue.Group("TOURNAMENT_LEAGUES").Any(known => known.Name == league)
            ? SetRule(user, clan, "lg_rq", long.Parse(league, CultureInfo.InvariantCulture), "cllrq")
            : "inbi";

    string? Disband(string user, Clan clan)
    {
        _clans.Note(clan.Id, user, new JsonObject { ["t"] = "cldb" });
        _clans.End(clan);
        return null;
    }

    /// <summary>Changes what the members read of in the club's events.</summary>
    string? SetRule(string user, Clan clan, string key, JsonNode value, string code)
    {
        if (clan.Info[key]?.ToString() != value.ToString())
        {
            _clans.Note(clan.Id, user, new JsonObject { ["t"] = code, ["v"] = value.ToString() });
        }

        return Set(clan, key, value);
    }

    string? Set(Clan clan, string key, JsonNode value)
    {
        clan.Info[key] = value;
        _clans.Save(clan);
        return null;
    }
}
