/*
 * Answers the game's calls about buddies, with Buddies keeping the pairs and FriendRequests the
 * open requests. Two players are joined by a code in _Add, or _Ask notes a request and may post to
 * the other's wall. What is offered and what is asked pass the same test, _CanAsk. Whoever has to
 * hear of a new buddy is told through _TellNewBuddy, which FriendRequests gets as a callback too.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Adding buddies, asking others to become one, and seeing who is there.</summary>
sealed class BuddiesApi
{
    const int MostSuggestions = 10;

    readonly GameServer _server;
    readonly Buddies _buddies;
    readonly FriendRequests _requests;

    public BuddiesApi(GameServer server)
    {
        (_server, _buddies, _requests) = (server, server.Buddies, new FriendRequests(server, _TellNewBuddy));
        server.Api.Add("mob/get_mobs", _Show);
        server.Api.Add("mob/refresh_online_status", call => Reply.Ok().With("_uonline", _server.Players.Online(_buddies.Of(call.User))));
        server.Api.Add("mob/recruit_mobcode", _Add);
        server.Api.Add("mob/remove_mob", _Remove);
        server.Api.Add("mob/get_buddy_recommendation", _Suggest);
        server.Api.Add("mob/multi_post_mobcode", _Ask);
        server.SigningIn += (user, reply) => reply.With("mobs", _Ids(_buddies.Of(user)));
    }

    static JsonArray _Ids(IEnumerable<string> users) => new([.. users.Select(user => (JsonNode)user)]);

    Reply _Show(Call call)
    {
        var buddies = _buddies.Of(call.User);
        var requests = _requests.To(call.User);
        // Union drops duplicates, so somebody who is both a buddy and a sender is looked up once.
        string[] people = [.. buddies.Union(requests.Select(request => request.Sender))];
        return Reply.Ok()
            .With("mbl", _Ids(buddies))
            .With("mrql", new JsonArray([.. requests.Select(request => new JsonObject { ["uid"] = request.Sender, ["t"] = request.At })]))
            .With("_mrq", requests.Count)
            .With("_lsui", _server.Players.Public(people))
            .With("_uonline", _server.Players.Online(people));
    }

    Reply _Add(Call call)
    {
        if (_buddies.Find(call.Text("mcd")) is not { } other) return Reply.Error("notfound");
        // Join runs only if the wall's rules don't refuse, so a block on either side keeps the two
        // apart. Its own refusals are "own", "exists", "maxmc" and "maxmco".
        var refusal = FeedRules.WhyNot(_server, call.User, FeedRules.Walls, other) ?? _buddies.Join(call.User, other);
        if (refusal is null)
        {
            // Forget comes first, since the message to the code's owner and the reply below both
            // count the open requests afterwards.
            _requests.Forget(other, call.User);
            _TellNewBuddy(other, call.User);
        }
        return (refusal is null ? Reply.Ok() : Reply.Error(refusal))
            .With("ouid", other)
            .With("_mrq", _requests.To(call.User).Count)
            .With("_lsui", _server.Players.Public([other]))
            .With("_uonline", _server.Players.Online([other]));
    }

    Reply _Remove(Call call)
    {
        // Part deletes the pair in both directions and does nothing if there was none, so the
        // answer is Ok either way.
        _buddies.Part(call.User, call.Text("ouid"));
        return Reply.Ok();
    }

    /// <summary>Whom he has met at tables and might like to meet again. His game shows the last one first.</summary>
    Reply _Suggest(Call call)
    {
        // Filtering before Take keeps those he can't ask from using up the ten places. Reverse
        // must come last: from A, B, C, the latest first, the game gets C, B, A.
        string[] met = [.. _buddies.MetBy(call.User).Where(user => _CanAsk(call.User, user)).Take(MostSuggestions).Reverse()];
        return Reply.Ok().With("_lsui", _server.Players.Public(met)).With("_uonline", _server.Players.Online(met));
    }

    /// <summary>
    /// MetBy leaves buddies out already, but _Ask passes ids that the game sent, so they are
    /// checked here as well.
    /// </summary>
    bool _CanAsk(string user, string other) => other != user && !_buddies.Are(user, other)
        && FeedRules.WhyNot(_server, user, FeedRules.Walls, other) is null
        && (!HousePlayer.IsOne(other) || _server.Players.IsOnline(other));

    /// <summary>
    /// Hands his code to others, who may use it. It stands on their walls and among their requests; house players must be about.
    /// </summary>
    Reply _Ask(Call call)
    {
        // Checked before anything is noted, so refused words leave no request and no post.
        if (!FeedsApi.IsFit(call.Text("m"))) return Reply.Error("fl");
        // Here Take comes before the test, so ids that fail it use up places: if 3 of the first
        // ten fail, 7 are reached.
        string[] reached = [.. call.Text("uids").Split(',').Distinct().Take(MostSuggestions).Where(user => _CanAsk(call.User, user))];
        foreach (var user in reached)
        {
            // When Note returns true, the asker is told of a new buddy and nothing is posted.
            // Otherwise the words go on the wall, except a house player's, and Feeds.Add attaches
            // the code if their digits are exactly the asker's own.
            if (_requests.Note(user, call.User)) _TellNewBuddy(call.User, user);
            else if (!HousePlayer.IsOne(user))
                _server.Feeds.Post(FeedRules.Walls, user, call.User, new JsonObject { ["m"] = call.Text("m") });
        }
        return Reply.Ok().With("suids", _Ids(reached));
    }

    void _TellNewBuddy(string user, string buddy)
    {
        _server.Feeds.Notices.Add(user, buddy, new JsonObject { ["t"] = "mra" });
        _server.Events.Show(user, buddy, new JsonObject { ["t"] = "mra" }, new JsonObject
        {
            ["_uonline"] = _server.Players.Online([buddy]), ["_mrq"] = _requests.To(user).Count,
        });
    }
}
