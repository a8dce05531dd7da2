namespace Quillmoor.Dealer;

/// <summary>Knows how a dealer stands at any moment: he breathes and blinks by himself and plays what he is told to.</summary>
sealed class DealerActor(DealerModel model)
{
    const double SecondsToBegin = 0.22, ShortestLook = 0.8, LongestLook = 5, ShortestRest = 1 / 15.0, LongestRest = 1 / 6.0;

    readonly record struct Act(string Movement, double Start, double End)
    {
        /// <summary>Each movement grows out of the last one and leads softly into the next.</summary>
        public float ShareAt(double now)
        {
            var share = Math.Clamp(Math.Min(now - Start, End - now) / SecondsToBegin, 0, 1);
            return (float)(share * share * (3 - 2 * share));
        }
    }

    readonly List<Act> _acts = [];
    double _blink;

    public DealerModel Model => model;

    /// <summary>Repeats a movement, or holds a pose, for some time.</summary>
    public void Play(string movement, double now, double seconds) => _acts.Add(new Act(movement, now, now + seconds));

    public DealerPose PoseAt(double now)
    {
        var pose = new DealerPose(model);
        _Add(pose, "idle", now, 1);
        _acts.RemoveAll(act => act.End <= now);
        foreach (var act in _acts)
        {
            var share = act.ShareAt(now);
            _Add(pose, act.Movement, now - act.Start, share);
            if (act.Movement == "distribute") _LookAround(pose, now - act.Start, share);
        }

        if (_blink + model.SecondsOf("blink") < now) _blink = now + ShortestLook + Random.Shared.NextDouble() * (LongestLook - ShortestLook);
        if (_blink <= now) pose.Add("blink", (float)(now - _blink));
        return pose;
    }

    /// <summary>How long nobody misses anything: at rest he hardly moves, but a blink is quick.</summary>
    public double SecondsOfRest(double now) =>
        _acts.Count > 0 || _blink <= now ? ShortestRest : Math.Clamp(_blink - now, ShortestRest, LongestRest);

    void _Add(DealerPose pose, string movement, double seconds, float share) =>
        pose.Add(movement, model.SecondsOf(movement) is > 0 and var length ? (float)(seconds % length) : 0, share);

    /// <summary>Turns from player to player while the cards go round the table.</summary>
    static void _LookAround(DealerPose pose, double seconds, float share)
    {
        var side = share * -MathF.Cos((float)seconds * 1.9f);
        pose.Turn("Spine", 0.2f * side).Turn("Head", 0.28f * side, 0.07f * share);
    }
}
