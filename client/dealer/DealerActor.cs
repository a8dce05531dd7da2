using System.Text;

namespace Quillmoor.Dealer;

/// <summary>Knows how a dealer stands at any moment: he breathes and blinks by himself and plays what he is told to.</summary>
sealed class DealerActor(DealerModel model)
{
    const double SecondsToBegin = 0.22, SecondsToTurn = 0.4, ShortestLook = 0.8, LongestLook = 5;
    const double RestWhileTurning = 1 / 24.0, ShortestRest = 1 / 15.0, LongestRest = 1 / 6.0;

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
    (double From, double To, double Start) _gaze;
    (string Words, double Start, double End) _speech = ("", 0, 0);
    double _blink;

    public DealerModel Model => model;

    /// <summary>Repeats a movement, or holds a pose, for some time.</summary>
    public void Play(string movement, double now, double seconds) => _acts.Add(new Act(movement, now, now + seconds));

    /// <summary>Leads a movement softly to its end.</summary>
    public void Stop(string movement, double now)
    {
        for (var i = 0; i < _acts.Count; i++)
        {
            if (_acts[i].Movement == movement) _acts[i] = _acts[i] with { End = Math.Min(_acts[i].End, now + SecondsToBegin) };
        }
    }

    /// <summary>Turns to a side, in radians from straight ahead, and stays so.</summary>
    public void Turn(double side, double now)
    {
        if (side != _gaze.To) _gaze = (_GazeAt(now), side, now);
    }

    /// <summary>Forms words with his lips, letter by letter.</summary>
    public void Speak(string words, double now, double seconds) => _speech = (words, now, now + seconds);

    public DealerPose PoseAt(double now)
    {
        var pose = new DealerPose(model);
        _Add(pose, "idle", now, 1);
        _acts.RemoveAll(act => act.End <= now);
        foreach (var act in _acts) _Add(pose, act.Movement, now - act.Start, act.ShareAt(now));
        if (_GazeAt(now) is not 0 and var side) pose.Turn("Spine", (float)side * 0.35f).Turn("Head", (float)side * 0.6f, 0.05f);
        if (now < _speech.End) _FormWords(pose, (now - _speech.Start) / (_speech.End - _speech.Start) * _speech.Words.Length);

        var hasBlinked = _blink + model.SecondsOf("blink") < now;
        if (hasBlinked) _blink = now + ShortestLook + Random.Shared.NextDouble() * (LongestLook - ShortestLook);
        if (_blink <= now) pose.Add("blink", (float)(now - _blink));
        return pose;
    }

    /// <summary>How long nobody misses anything: at rest he hardly moves, but a blink is quick.</summary>
    public double SecondsOfRest(double now) =>
        now < _gaze.Start + SecondsToTurn ? RestWhileTurning
        : _acts.Count > 0 || _blink <= now || now < _speech.End ? ShortestRest
        : Math.Clamp(_blink - now, ShortestRest, LongestRest);

    /// <summary>The pose of the lips for a letter, with or without an accent; null for all that is silent.</summary>
    public static string? LipsOf(char letter) => char.IsSurrogate(letter) ? null // half an emoji, which has no plain letter
        : char.ToLowerInvariant($"{letter}".Normalize(NormalizationForm.FormD)[0]) switch
    {
        'a' or 'e' or 'i' or 'j' or 'y' => "lip_aei",
        'b' or 'f' or 'm' or 'p' or 'v' => "lip_bmp",
        'o' or 'u' or 'w' => "lip_ouw",
        >= 'a' and <= 'z' => "lip_cdn",
        _ => null,
    };

    void _Add(DealerPose pose, string movement, double seconds, float share) =>
        pose.Add(movement, model.SecondsOf(movement) is > 0 and var length ? (float)(seconds % length) : 0, share);

    double _GazeAt(double now)
    {
        var way = Math.Clamp((now - _gaze.Start) / SecondsToTurn, 0, 1);
        return _gaze.From + (_gaze.To - _gaze.From) * way * way * (3 - 2 * way);
    }

    /// <summary>Each letter flows into the next.</summary>
    void _FormWords(DealerPose pose, double letter)
    {
        var (words, index, way) = (_speech.Words, (int)letter, (float)(letter % 1));
        var (lips, next) = (LipsAt(index), LipsAt(index + 1));
        if (lips is not null) _Add(pose, lips, 0, next is null ? 1 - way : 1);
        if (next is not null) _Add(pose, next, 0, way);

        string? LipsAt(int place) => place < words.Length ? LipsOf(words[place]) : null;
    }
}
