namespace Quillmoor.Session;

/// <summary>Some tournaments pay their divisions several times what others do.</summary>
public static class TournamentBonus
{
    public static float TimesOf(Items.ItemConf? tournament) => (float)(tournament?.Settings).Double("tdrwm", 1);

    /// <summary>" (2× chips)", or nothing in one that pays as usual.</summary>
    public static string TextOf(Items.ItemConf? tournament) => TimesOf(tournament) is > 1 and var times
        ? $" <color=yellow>(<b>{times:0.##}× {Term("common/chips")}</b>)</color>" : "";
}
