namespace Quillmoor.Session;

partial class ClanBase
{
    /// <summary>Who is in a club.</summary>
    public sealed class Members
    {
        public List<MemberItem> list { get; } = [];

        public Dictionary<string, MemberItem> uidIndex { get; } = [];

        /// <summary>These are all members from now on. Who stays keeps his record, so that views of him stay right.</summary>
        public void UpdateData(JsonArray data)
        {
            Dictionary<string, MemberItem> before = new(uidIndex);
            list.Clear();
            uidIndex.Clear();
            foreach (var entry in data.OfType<JsonObject>())
            {
                if (entry.Text("u") is not { Length: > 0 } id || isMember(id)) continue;
                var member = before.GetValueOrDefault(id) ?? new MemberItem();
                member.UpdateData(entry);
                uidIndex.Add(id, member);
                list.Add(member);
            }
        }

        public MemberItem? GetMemberItem(string userId) => uidIndex.GetValueOrDefault(userId);

        public bool isMember(string userId) => uidIndex.ContainsKey(userId);

        /// <summary>Whether he has one of these ranks; any will do when none is named.</summary>
        public bool isMember(string userId, IReadOnlyList<int> ranks) =>
            GetMemberItem(userId) is { } member && (ranks.Count == 0 || ranks.Contains(member.rank));

        public bool isAdmin(string userId) => GetMemberItem(userId) is { } member && ClanRights.IsAdmin(member.rank);
    }

    /// <summary>Somebody in a club, and what he is there.</summary>
    public sealed class MemberItem
    {
        public UserBase user = new();
        /// <summary>One of <see cref="ClanRights"/>.</summary>
        public int rank;
        public Items.ItemConf? rankConf;
        /// <summary>As it is stored, like that of the club.</summary>
        public string tagLine = "";

        public string RankName => rankConf is { } known ? LocalizationHandler.GetLocaleDynaConf(known, "n") : "";

        public void UpdateData(JsonObject data)
        {
            if (data.Text("u") is { } id)
            {
                var known = UserStore.instance.GetUser(id);
                if (known is null) UserStore.instance.AddUser(known = new UserBase { userId = id }); // who he is comes later
                user = known;
            }
            rank = data.Int("r", 0);
            rankConf = Items.instance.GetGroupItem("CLAN_RANKS", $"{rank}");
            tagLine = data.Text("tg", "");
        }
    }
}
