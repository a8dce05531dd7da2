/*
 * Keeps two lists of user ids, those blocked in a feed and those the player likes, and sends the
 * requests that change them. The public methods hand _Send a path and either Add or Remove, and
 * _Send calls it only when the reply has come, so a request under way hasn't changed the list yet.
 * For a feed, SetOptions has to come before BlockUser or UnblockUser, because the request takes
 * feedType and feedId from the fields.
 */
namespace Quillmoor.Session;

public sealed partial class User
{
    /// <summary>Who may not write in a feed: the player's own wall, or that of his club.</summary>
    public sealed class FeedBlockList
    {
        public string feedType = "", feedId = "";

        public List<string> list { get; } = [];

        /// <summary>The list that counts for a feed: that of a club's wall, or else the player's own.</summary>
        public static FeedBlockList Of(string feedType, string feedId) => feedType == FeedTypes.ClanComments
            ? ClanStore.instance.GetOrAddClan(feedId).blocked
            : User.instance.blocked;

        /// <summary>Names the feed that later requests are about.</summary>
        public void SetOptions(string feedType, string feedId) => (this.feedType, this.feedId) = (feedType, feedId);

        /// <summary>
        /// Merges: ids that are missing from the data stay, and null adds nothing. SetAll is the
        /// one that replaces.
        /// </summary>
        public void UpdateData(JsonArray? data)
        {
            foreach (var userId in _Texts(data)) Add(userId);
        }

        /// <summary>These are all from now on: somebody else may have lifted a block.</summary>
        public void SetAll(JsonArray data)
        {
            // UpdateData only adds, so without this a lifted block would stay.
            list.Clear();
            UpdateData(data);
        }

        public void Add(string userId)
        {
            // Keeps an id from being listed twice, which Remove relies on: it takes out the first
            // match only, so a second copy would leave the user blocked.
            if (!IsUserBlocked(userId)) list.Add(userId);
        }

        public void Remove(string userId) => list.Remove(userId);

        public bool IsUserBlocked(string userId) => list.Contains(userId);

        public void BlockUser(string userId, Action<bool, string?>? callback = null) =>
            _Send("feed/block_user", userId, Add, callback);

        public void UnblockUser(string userId, Action<bool, string?>? callback = null) =>
            _Send("feed/unblock_user", userId, Remove, callback);

        void _Send(string path, string userId, Action<string> apply, Action<bool, string?>? callback) =>
            IO.Api(path, new() { ["type"] = feedType, ["touid"] = feedId, ["ouid"] = userId }, reply =>
            {
                var done = _IsSuccess(reply);
                if (done) apply(userId);
                // Comes after apply, so that a callback that asks IsUserBlocked gets the new
                // answer. The error goes along only on failure.
                callback?.Invoke(done, done ? null : reply.Error);
            }, Signed);
    }

    /// <summary>The players whom this one likes.</summary>
    public sealed class ProfileLikes
    {
        public List<string> list { get; } = [];

        public void UpdateData(JsonObject? data)
        {
            // Only the names count: a member whose value is 0 or null is taken as a like, too.
            foreach (var (userId, _) in data ?? []) Add(userId);
        }

        public void Add(string userId)
        {
            if (!IsLiked(userId)) list.Add(userId);
        }

        public void Remove(string userId) => list.Remove(userId);

        public bool IsLiked(string userId) => list.Contains(userId);

        public void Like(string userId, Action<bool>? callback = null) => _Send("profilelikes/like", userId, Add, callback);

        public void Unlike(string userId, Action<bool>? callback = null) => _Send("profilelikes/unlike", userId, Remove, callback);

        static void _Send(string path, string userId, Action<string> apply, Action<bool>? callback) =>
            IO.Api(path, new() { ["ouid"] = userId }, reply =>
            {
                var done = _IsSuccess(reply);
                if (done || reply.Error is "al" or "nol") apply(userId); // it is so already: an earlier answer was lost
                if (!done) _ShowError(reply.Error);
                // False for "al" and "nol" as well, although apply has run: it tells how the
                // request went, not whether the list has changed.
                callback?.Invoke(done);
            }, Signed);

        static void _ShowError(string? error)
        {
            var term = error switch
            {
                "al" => "flier/al",
                "nol" => "flier/not_liked_user",
                "iid" => "flier/inavlid_user",
                "maxlc" => "flier/maxlc",
                "lk_blk_u" => "flier/account_blocked_flier",
                _ => null,
            };
            if (term is not null) UIController.Flier(Term(term));
        }
    }

    static bool _IsSuccess(IOResponse reply) => reply.IsDone;
}
