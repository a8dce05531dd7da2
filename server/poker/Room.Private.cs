namespace Quillmoor.Server.Poker;

/// <summary>What only private tables have: a host, a code, and an end.</summary>
sealed partial class Room
{
    /// <summary>An empty private table waits that long for somebody to come back, in seconds.</summary>
    const double EmptyTableStays = 900;

    readonly HashSet<string> _admitted = [];

    double _lastLeft;

    /// <summary>Who opened the table; "" for a public one.</summary>
    public string Host { get; }

    /// <summary>Opens the table to others; "" once it is closed.</summary>
    public string InviteCode { get; private set; } = "";

    public bool MayAllInvite { get; set; } = true;

    /// <summary>The table closes after the hand.</summary>
    public bool IsClosing { get; set; }

    public bool MayEnter(string user) => !Table.IsPrivate || Host == user || _admitted.Contains(user);

    public bool TryEnter(string user, string code)
    {
        var isRight = InviteCode != "" && string.Equals(code, InviteCode, StringComparison.OrdinalIgnoreCase);
        if (isRight) _admitted.Add(user);
        return isRight;
    }

    public bool IsOpenTableOf(string user) => Host == user && InviteCode != "";

    public void TellSettings()
    {
        if (IsClosing && _hand is null && _wait is null)
        {
            Close(); // there is no hand to wait for
            return;
        }
        _TellChange("_lrst", _SettingsJson());
    }

    /// <summary>Ends a private table: everybody gets his chips back, and of a sit-n-go his share of the prizes.</summary>
    public void Close()
    {
        SitNGo?.BreakOff(this);
        foreach (var user in Seats.Select(s => s.User).ToArray()) Leave(user);
        foreach (var user in _admitted.Append(Host))
        {
            foreach (var key in new[] { "lptinvccr", "lptinvcjn" }.Where(k => _server.Players.Info(user, k) == InviteCode))
                _server.Players.Set(user, Part.Info, key, "");
        }
        _StopWaiting();
        InviteCode = "";
        TellInfo();
        _server.Rooms.Close(this);
    }

    void _CloseWhenEmpty()
    {
        if (Table.IsPrivate)
        {
            var left = _lastLeft = _server.Now;
            _server.After(TimeSpan.FromSeconds(EmptyTableStays), () =>
            {
                if (left != _lastLeft || InviteCode == "") return;
                if (IsAwake || _hand is not null) _CloseWhenEmpty(); // who is there may go without a word
                else Close();
            });
        }
    }

    void _TellChange(string part, JsonObject values) => Tell(new JsonObject
    {
        ["a"] = "stats", ["_lrupdates"] = _ChangeJson(part, values),
    });
}
