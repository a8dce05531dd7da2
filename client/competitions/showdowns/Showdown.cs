using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>Something has happened to a member: the action and all that came with it.</summary>
public readonly record struct MemberNews(string UserId, string Action, JsonObject Data);

/// <summary>One knock-out event as the server tells of it: its rules, its figures and everybody who takes part.</summary>
public sealed partial class Showdown(string id) : IShared
{
    public Change Changed { get; } = new();

    /// <summary>It opens its tables, begins, ends or is cancelled.</summary>
    public Change OnShowdownStatusUpdate { get; } = new();

    /// <summary>Somebody signs up, joins, changes or leaves.</summary>
    public Change<MemberNews> OnMemberDataUpdated { get; } = new();

    public string showdownId { get; private set; } = id;

    public ShowdownInfo ShowdownInfo { get; } = new();

    public ShowdownStats ShowdownStats { get; } = new();

    public Dictionary<string, ShowdownMember> MembersMap { get; } = [];

    /// <summary>In the order of play.</summary>
    public List<ShowdownMember> MembersList { get; } = [];

    /// <summary>The signed-in player, if he is a member.</summary>
    public ShowdownMember? viewer => GetMemberInfo(User.instance.userId);

    /// <summary>His rank, 0 until there are ranks.</summary>
    public long viewerPosition => viewer?.rank ?? 0;

    /// <summary>The start was told, or needn't be.</summary>
    public bool TriggeredStartNotification { get; set; }

    /// <summary>People still sign up, join or play.</summary>
    public bool IsOpen() => ShowdownInfo.status is SigningUp or Seating or Running;

    public Items.ItemConf? GetShowdownTableItemConf() => ShowdownInfo.linkedTableConfig;

    public ShowdownMember? GetMemberInfo(string userId) => MembersMap.GetValueOrDefault(userId);

    /// <summary>Takes over what a reply says of this showdown.</summary>
    public void UpdateData(string id, JsonObject? data)
    {
        showdownId = id;
        if (data is null) return;
        _TakeFigures(data);
        foreach (var (userId, member) in data["members"] as JsonObject ?? [])
        {
            if (member is JsonObject fields) _FindOrAdd(userId).UpdateData(userId, fields);
        }
    }

    /// <summary>Somebody signs up, joins, changes or leaves.</summary>
    public void UpdateUserData(string action, JsonObject data)
    {
        if (data.Text("uid") is not { Length: > 0 } userId || data["md"]?.DeepClone() is not JsonObject fields) return;
        _TakeFigures(data);
        var member = _FindOrAdd(userId);
        if (action is "shdw_j" or "shdw_u" && data["sd"]?["c"] is { } chips) fields["c"] = chips.DeepClone();
        if (action == "shdw_l")
        {
            fields["c"] = 0;
            if (ShowdownInfo.status == Seating) _Remove(member);
        }
        member.UpdateData(userId, fields);
        ProcessRanks();
        OnMemberDataUpdated.Tell(new MemberNews(userId, action, data));
    }

    /// <summary>The showdown opens its tables, begins, ends or is cancelled.</summary>
    public void UpdateStatus(JsonObject data)
    {
        _TakeFigures(data);
        ProcessRanks();
        OnShowdownStatusUpdate.Tell();
    }

    public void EndOfHand(JsonObject data)
    {
        UpdateData(showdownId, data);
        ProcessRanks();
    }

    public void UpdateLevel(long level)
    {
        ShowdownStats.level = level;
        SharedState.Tell(Changed);
    }

    /// <summary>The blind level at this moment. The first one begins with the first hand.</summary>
    public long LevelNow()
    {
        var (length, running) = (ShowdownInfo.levelUpgradeTime, ShowdownInfo.GetRunningTime());
        if (length <= 0) return 1;
        var level = ShowdownInfo.status == Ended
            ? ShowdownInfo.GetTimeDuration() / length + 1
            : (long)MathF.Ceiling(running / (float)length);
        return Math.Max(1, level);
    }

    /// <summary>Orders the members. They get ranks as soon as nobody can join any more, and prizes at the end.</summary>
    public void ProcessRanks()
    {
        MembersList.Sort(ShowdownRanks.ByPlay);
        if (ShowdownInfo.status is SigningUp or Seating || ShowdownInfo.status == Running && ShowdownInfo.GetReJoinTimeLimit() > 0) return;
        foreach (var (member, rank) in ShowdownRanks.RanksOf(MembersList)) member.rank = rank;
        if (ShowdownInfo.status != Ended) return;
        foreach (var member in MembersList.Where(member => member.rank > 0)) member.rewardChips = GetPrize(member.rank);
    }

    /// <summary>Those who play or have played, in the order of play.</summary>
    public List<ShowdownMember> GetJoinedMembers() => [.. _InOrder().Where(member => member.HasJoined)];

    /// <summary>Those who have signed up and not joined, the earliest first.</summary>
    public List<ShowdownMember> GetSignedMembers() =>
        [.. MembersList.Where(member => member.HasSignedUp && !member.HasJoined).OrderBy(member => member.timeSignedUp)];

    public int GetAutomatedPlayerCount() => MembersList.Count(member => member.HasJoined && member.IsAPC());

    List<ShowdownMember> _InOrder()
    {
        var sorted = MembersList.ToList(); // who asks for a list changes none
        sorted.Sort(ShowdownRanks.ByPlay);
        return sorted;
    }

    void _TakeFigures(JsonObject data)
    {
        if (data["stats"] is JsonObject stats) ShowdownStats.UpdateData(stats);
        if (data["info"] is not JsonObject info) return;
        ShowdownInfo.UpdateData(info);
        if (ShowdownInfo.status != Running || ShowdownInfo.GetReJoinTimeLimit() is not (> 0 and var left)) return;
        // there are ranks when nobody can join any more; each showdown waits for that by itself, also when the game starts in its midst
        Util.LazyExec($"OnShowdownReJoinTimeLimitComplete:{showdownId}", left, () =>
        {
            ProcessRanks();
            SharedState.Tell(Changed);
        });
    }

    ShowdownMember _FindOrAdd(string userId)
    {
        if (MembersMap.TryGetValue(userId, out var known)) return known;
        var member = MembersMap[userId] = new ShowdownMember { userId = userId };
        MembersList.Add(member);
        return member;
    }

    void _Remove(ShowdownMember member)
    {
        MembersMap.Remove(member.userId);
        MembersList.Remove(member);
    }
}
