/*
 * Keeps the player's ways to sign in and answers which types of them are linked.
 * AccountsList.UpdateData merges a reply into AccountData entries that live on between replies.
 * The queries by type pass through _Linked, so an unlinked entry stays in the dictionary without
 * counting as a login.
 */
namespace Quillmoor.Session;

public sealed partial class User
{
    /// <summary>One way in which the player can sign in.</summary>
    public sealed class AccountData
    {
        public JsonObject? data;
        public string name = "Guest", operatingSystem = "OS", email = "";
        public long timeLastAccess;
        public bool isLinked;

        public void UpdateData(JsonObject? account)
        {
            // Null only unlinks: name, system, email and last access keep their old values, as
            // they do for keys that a linked account lacks.
            data = account;
            isLinked = account is not null;
            if (account is null) return;
            name = account.Text("n", name);
            operatingSystem = account.Text("os", operatingSystem);
            email = account.Text("e", email);
            timeLastAccess = account.Long("tla", timeLastAccess);
        }
    }

    /// <summary>The player's ways to sign in, by "type:id".</summary>
    public sealed class AccountsList
    {
        public Dictionary<string, AccountData> list { get; } = [];

        public void UpdateData(JsonObject? data)
        {
            foreach (var (uidKey, account) in data ?? [])
            {
                if (!list.TryGetValue(uidKey, out var known)) list[uidKey] = known = new AccountData();
                // A value that isn't an object arrives as null and unlinks the entry. Keys absent
                // from the reply are left alone.
                known.UpdateData(account as JsonObject);
            }
        }

        /// <summary>
        /// Also returns unlinked entries, so check isLinked.
        /// </summary>
        public AccountData? GetAccountData(string uidKey) => list.GetValueOrDefault(uidKey);

        /// <summary>The linked accounts whose type occurs in the given text.</summary>
        public List<string> GetUidKeys(string authType) =>
            [.. _Linked().Where(uidKey => authType.Contains(_TypeOf(uidKey), StringComparison.Ordinal))];

        /// <summary>
        /// Compares whole types, while GetUidKeys searches for the type inside its text.
        /// </summary>
        public bool IsLoginsAdded(IEnumerable<string> authTypes) => _Linked().Any(uidKey => authTypes.Contains(_TypeOf(uidKey)));

        public bool IsLoginAdded(string authType) => IsLoginsAdded([authType]);

        static string _TypeOf(string uidKey) => uidKey.Split(':')[0];

        IEnumerable<string> _Linked() => list.Where(account => account.Value.isLinked).Select(account => account.Key);
    }
}
