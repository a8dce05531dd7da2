namespace Quillmoor.Competitions.Showdowns;

/// <summary>A player of a showdown. Times are seconds of the server's clock, -1 for what has not happened.</summary>
public sealed class ShowdownMember
{
    /// <summary>Why he is out.</summary>
    public const string OutOfChips = "ko_zc", KnockedOut = "koall", HasLeft = "ulv";

    public string userId = "";
    public long showdownChips, winCount, rejoinCount, rewardChips;
    public string? status;
    public long timeSignedUp = -1, timeJoined = -1;
    public double timeKickedOut = -1;

    /// <summary>The room he sits in, or "".</summary>
    public string roomId = "";

    /// <summary>0 until ranks are given.</summary>
    public int rank;

    public bool HasSignedUp => timeSignedUp != -1;

    public bool HasJoined => timeJoined != -1;

    public bool IsOut => timeKickedOut != -1;

    public bool IsNPC() => userId.StartsWith("npc:", StringComparison.Ordinal);

    public bool IsAPC() => userId.Length > 12 && userId.StartsWith("987", StringComparison.Ordinal);

    /// <summary>Takes over what has changed. Who has lost all his chips is out, also when the server has not said so.</summary>
    public void UpdateData(string id, JsonObject data)
    {
        userId = id;
        showdownChips = data.Long("c", showdownChips);
        winCount = data.Long("wc", winCount);
        timeSignedUp = data.Long("tsu", timeSignedUp);
        timeJoined = data.Long("tj", timeJoined);
        rejoinCount = data.Long("rc", rejoinCount);
        timeKickedOut = data.Double("tko", timeKickedOut);
        roomId = data.Text("rmid", roomId);
        status = data.Text("s") ?? status;
        if (!HasJoined || showdownChips != 0 || IsOut) return;
        (timeKickedOut, status) = (User.Now, OutOfChips);
    }
}
