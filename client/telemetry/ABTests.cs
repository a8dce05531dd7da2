/*
 * Picks a variant of a test for this device from the weights in the catalogue. GetABTestOption
 * reads the variants, gets the device's stored number from 0 to 99 or draws one, and maps it onto
 * the weights. Only the number is stored, not the variant, so a change of the weights can move a
 * device to another variant.
 */
using System.Globalization;

namespace Quillmoor.Telemetry;

/// <summary>
/// Splits players into groups that see different variants of a feature. A device draws one number for each test and keeps it.
/// </summary>
public sealed class ABTests
{
    const string Group = "AB_TESTS";
    const int Buckets = 100;

    public ABTests() => instance = this;

    public static ABTests? instance { get; private set; }

    /// <summary>The variant for this device, or the default when there is no such test or it is switched off.</summary>
    public static string GetABTestOption(string testName, string defaultValue = "", bool trackAnalytics = false)
    {
        var test = Items.instance.GetGroupItem(Group, testName);
        // A missing "o" counts as -1, too. Returning here draws no number, so the device doesn't
        // join the test.
        if (test == null || test.Settings.Int("o", -1) == -1)
        {
            Util.Log("order value is -1, returning default: " + defaultValue);
            return defaultValue;
        }

        var option = _Choose(_ReadVariants(test), _GetOrDrawBucket(test), defaultValue);
        if (trackAnalytics) TrackABTestAnalytics(testName, option);
        return option;
    }

    /// <summary>
    /// Only looks and never draws, so that describing an event doesn't put the device into a test
    /// it hasn't met.
    /// </summary>
    public static bool HasABTestValue(Items.ItemConf itemConf) => _GetBucket(itemConf) != -1;

    public static void TrackABTestAnalytics(string testName, string testValue) => Analytics.TrackCustom("ab_test_eval",
        new() { ["test_name"] = testName, ["selected_value"] = testValue },
        includeVersion: true, includePlatform: true, includeLocalisaion: true, includeABTests: false, includeUserdata: true);

    /// <summary>All tests of the catalogue, in its order.</summary>
    internal static IEnumerable<Items.ItemConf> GetAll() => Items.instance.GetGroup(Group)?.items ?? [];

    static string _Choose(List<(string Name, int Weight)> variants, int bucket, string defaultValue)
    {
        if (variants.Count == 0) return defaultValue;
        if (string.IsNullOrEmpty(defaultValue)) defaultValue = variants[0].Name;
        // Scales the number to the sum of the weights; the long keeps the product from
        // overflowing. With "yes=1,no=1", 30 gives 0.6 and falls within the first sum, 1: "yes".
        // 70 gives 1.4, passes 1 and stops at 2: "no".
        var selected = (float)((long)bucket * variants.Sum(variant => variant.Weight)) / Buckets;
        var sum = 0;
        foreach (var (name, weight) in variants)
        {
            sum += weight;
            if (sum < selected) continue;
            Util.Log($"ABTest: for rand: {bucket}, and selected value: {selected}, found value within {sum}, returning value: {name}");
            return name;
        }

        return defaultValue;
    }

    /// <summary>"yes=1,no=1"; what isn't written so counts for nothing.</summary>
    static List<(string Name, int Weight)> _ReadVariants(Items.ItemConf test)
    {
        var variants = new List<(string, int)>();
        foreach (var entry in test.Settings.Text("act", "").Split(','))
        {
            var parts = entry.Split('=');
            // NumberStyles.None takes digits only, so "yes=-1" and "yes= 1" are left out, as is a
            // weight of 0.
            if (parts.Length == 2 && int.TryParse(parts[1], NumberStyles.None, CultureInfo.InvariantCulture, out var weight) && weight > 0)
                variants.Add((parts[0].Trim(), weight));
        }

        return variants;
    }

    /// <summary>
    /// Built from the id, so a renamed test keeps its number.
    /// </summary>
    static string _GetKey(Items.ItemConf test) => $"_abt_{test.itemId}";

    static int _GetBucket(Items.ItemConf test) => (int)LocalStore.instance.GetLocalSetting(_GetKey(test), -1);

    static int _GetOrDrawBucket(Items.ItemConf test)
    {
        var bucket = _GetBucket(test);
        if (bucket != -1) return bucket;
        // Next excludes its upper bound, so a drawn number is never -1, the mark for none.
        bucket = Random.Shared.Next(Buckets);
        LocalStore.instance.SetLocalSetting(_GetKey(test), bucket, deferredCommit: true);
        return bucket;
    }
}
