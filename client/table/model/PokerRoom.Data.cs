namespace Quillmoor.Table.Model;

partial class PokerRoom
{
    /// <summary>Who sits at the table, and the hand that is played.</summary>
    public sealed class Data
    {
        public readonly Game game = new();
        public readonly Seats seats = new();

        /// <summary>The seats as they were when the last hand began or ended; who comes or goes changes <see cref="seats"/> only.</summary>
        public readonly Seats handPlayers = new();

        /// <summary>Users who have to leave the table after this hand.</summary>
        public readonly HashSet<string> kickoutWaitingUserIds = [];

        /// <summary>Users who have taken their place in a sit-n-go, and haven't left their seats yet.</summary>
        public readonly HashSet<string> placedUserIds = [];

        /// <summary>The viewer's part in the hand; none when he has no cards in it.</summary>
        public PlayerInfo? ViewerInHand => game.players.list.GetValueOrDefault(seats.viewerSeatId);

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            game.UpdateData(data["game"] as JsonObject);
            if (data["seats"] is JsonObject newSeats)
            {
                seats.UpdateData(newSeats);
                handPlayers.UpdateData(newSeats);
            }
            if (data["kouids"] is JsonArray userIds)
            {
                kickoutWaitingUserIds.Clear();
                kickoutWaitingUserIds.UnionWith(userIds.Select(JsonFields.ToText).OfType<string>());
            }
        }

        public void UpdateSeatData(JsonObject? response, int seatId) => seats.UpdateData(response?["seats"] as JsonObject, seatId);

        public void ClearKickOutUserIds() => kickoutWaitingUserIds.Clear();

        public bool IsUserWaitingForKickOut(string userId) => kickoutWaitingUserIds.Contains(userId);

        public bool IsViewerPlaying() => seats.viewerSeatId != -1 && game.players.list.ContainsKey(seats.viewerSeatId);

        public long GetRealPlayersCount() => seats.list.Values.Count(seat => !seat.IsNPC() && !seat.IsAPC());

        public int GetTotalPlayersCount() => seats.list.Count;
    }

    public sealed class Seats
    {
        public Dictionary<int, SeatInfo> list = [];

        /// <summary>The seat of the player who looks at the table, -1 when he has none.</summary>
        public int viewerSeatId = -1;

        public void UpdateData(JsonObject? data)
        {
            if (data is null) return;
            Dictionary<int, SeatInfo> seats = [];
            foreach (var (seatId, seat) in data.Numbered())
            {
                if (seat is JsonObject fields) (seats[seatId] = new SeatInfo()).UpdateData(fields);
            }
            list = seats;
        }

        /// <summary>Updates one player who already sits there.</summary>
        public void UpdateData(JsonObject? data, int seatId)
        {
            if (seatId != -1 && data?[$"{seatId}"] is JsonObject fields && list.TryGetValue(seatId, out var seat)) seat.UpdateData(fields);
        }

        public void AddSeatData(int seatId, JsonObject? seatData)
        {
            if (seatData is null) return;
            if (!list.TryGetValue(seatId, out var seat)) seat = list[seatId] = new SeatInfo();
            seat.UpdateData(seatData);
        }

        public void RemoveSeatData(int seatId) => list.Remove(seatId);

        public int GetUserSeatId(string? userId)
        {
            foreach (var (seatId, seat) in list)
            {
                if (seat.userId == userId) return seatId;
            }
            return -1;
        }

        public void UpdateViewerSeatId() => viewerSeatId = GetUserSeatId(User.instance.userId);

        public SeatInfo? GetViewerSeatInfo()
        {
            UpdateViewerSeatId();
            return list.GetValueOrDefault(viewerSeatId);
        }

        public long GetSitOutTime(string userId) => list.TryGetValue(GetUserSeatId(userId), out var seat) ? seat.sitOutTime : -1;

        /// <summary>The player whom a chat message addresses, as in "@Isla: well played".</summary>
        public string? FindUserIDFromMessagePrefix(string message)
        {
            var text = Util.DecodeEncodedNonAsciiCharacters(message);
            foreach (var seat in list.Values)
            {
                if (seat.GetUser()?.info.name is not { Length: > 0 } name) continue;
                if (text?.StartsWith($"@{name}:", StringComparison.CurrentCulture) == true) return seat.userId;
            }
            return null;
        }
    }

    /// <summary>One player at the table.</summary>
    public sealed class SeatInfo
    {
        public string? userId;
        public long cash;
        public double timeJoin;
        public int handCount;

        /// <summary>Since when the player sits out, 0 when he plays.</summary>
        public long sitOutTime;

        public void UpdateData(JsonObject data)
        {
            userId = data.Text("u", userId!);
            cash = data.Long("c", cash);
            timeJoin = data.Double("tj", timeJoin);
            handCount = data.Int("hc", handCount);
            sitOutTime = data.Long("so", sitOutTime);
        }

        public UserBase? GetUser() => UserStore.instance.GetUser(userId);

        /// <summary>A house player.</summary>
        public bool IsNPC() => userId?.StartsWith("npc:", StringComparison.Ordinal) == true;

        /// <summary>A player that the server plays.</summary>
        public bool IsAPC() => userId is { Length: > 12 } && userId.StartsWith("987", StringComparison.Ordinal);
    }
}
