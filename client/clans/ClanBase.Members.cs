namespace Quillmoor.Clans;

partial class ClanBase
{
    /// <summary>Who is in a club.</summary>
    public sealed class Members
    {
        public List<MemberItem> list { get; } = [];

        public Dictionary<string, MemberItem> uidIndex { get; } = [];

        /// <summary>These are all members from now on.</summary>
        public void UpdateData(JsonArray data)
        {
            list.Clear();
            uidIndex.Clear();
            foreach (var entry in data.OfType<JsonObject>())
            {
                var member = new MemberItem();
                member.UpdateData(entry);
                if (member.user.userId != "" && uidIndex.TryAdd(member.user.userId, member)) list.Add(member);
            }
        }

        public MemberItem? GetMemberItem(string userId) => uidIndex.GetValueOrDefault(userId);

        public bool isMember(string userId) => uidIndex.ContainsKey(userId);

        /// <summary>Whether he has one of these ranks; any will do when none is named.</summary>
        public bool isMember(string userId, IReadOnlyList<int> ranks) => GetMemberItem(userId) is { } member && (ranks.Count == 0 || ranks.Contains(member.rank));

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
            if (JsonFields.ToText(data["u"]) is { } id)
            {
                if (UserStore.instance.GetUser(id) is not { } known) UserStore.instance.AddUser(known = new UserBase { userId = id }); // who he is comes later
                user = known;
            }
            if (JsonFields.ToLong(data["r"]) is { } value) (rank, rankConf) = ((int)value, Items.instance.GetGroupItem("CLAN_RANKS", $"{value}"));
            tagLine = data.Text("tg", tagLine);
        }
    }
}
