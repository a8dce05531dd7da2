using System.Globalization;

namespace Quillmoor.Server.Competitions;

/// <summary>The time of one tournament. After its end there is a pause in which the winners are shown, then comes the next.</summary>
readonly record struct TournamentWeek(long Number, double Start, double End, double Next)
{
    public string Id => string.Create(CultureInfo.InvariantCulture, $"t{Number}");

    /// <summary>Names it together with its length: when the deployment changes that, the numbers begin anew.</summary>
    public string Key => string.Create(CultureInfo.InvariantCulture, $"{Number}w{Next - Start}");

    /// <summary>A number below the given one that changes from week to week.</summary>
    public int Shift(int count) => (int)((Number % count + count) % count);

    /// <summary>A real week, not one of some minutes for trying things out.</summary>
    public bool HasDays => End - Start > 2 * 86_400;
}

/// <summary>
/// When tournaments run: from Monday to Sunday evening. The deployment can make them shorter with "tournamentSeconds";
/// 600 is good for trying them.
/// </summary>
sealed class TournamentPlan
{
    const double FirstMonday = 1_578_268_800; // 6 January 2020
    const long Week = 7 * 86_400, Shortest = 60;

    readonly double _length, _pause;

    public TournamentPlan(Deployment deployment, Catalogue catalogue)
    {
        _length = _LengthOf(deployment);
        _pause = catalogue.Number("TRNMWTD") + catalogue.Number("TRNMSLD");
        HeatSeconds = catalogue.Number("TRNMHM");
    }

    /// <summary>The last part of a tournament, in which points count twice.</summary>
    public double HeatSeconds { get; }

    /// <summary>The settings of the game that must fit to shorter tournaments.</summary>
    public static IReadOnlyDictionary<string, string> SettingsFor(Deployment deployment)
    {
        var length = _LengthOf(deployment);
        return length < Week
            ? new Dictionary<string, string> { ["TRNMWTD"] = $"{length / 10}", ["TRNMSLD"] = "0", ["TRNMHM"] = $"{length / 5}" }
            : new Dictionary<string, string>();
    }

    public TournamentWeek At(double time) => Of((long)Math.Floor((time - FirstMonday) / _length) + 1);

    public TournamentWeek Of(long number)
    {
        var start = FirstMonday + (number - 1) * _length;
        return new TournamentWeek(number, start, start + _length - _pause, start + _length);
    }

    /// <summary>The tournament with this key, or null if tournaments had another length then.</summary>
    public TournamentWeek? Find(string key)
    {
        var first = key.Split('w')[0];
        var isNumber = long.TryParse(first, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number);
        return isNumber && Of(number) is var week && week.Key == key ? week : null;
    }

    static long _LengthOf(Deployment deployment)
    {
        var setting = deployment.Get("tournamentSeconds");
        return long.TryParse(setting, NumberStyles.None, CultureInfo.InvariantCulture, out var seconds)
            ? Math.Clamp(seconds, Shortest, Week)
            : Week;
    }
}
