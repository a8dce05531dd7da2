namespace Quillmoor.Table.Seats;

/// <summary>What a player still lacks for a table: a level, or else a league.</summary>
public sealed record TableLock(int Level, Items.ItemConf? League)
{
    /// <summary>"Level 4", or the league.</summary>
    public string Name => _LeagueName ?? Term("lobby/user_level", ("userLevel", Level));

    /// <summary>The same within a sentence.</summary>
    public string NameInText => _LeagueName ?? Term("lobby/needed_level", ("level", Level));

    string? _LeagueName => League is null ? null : LocalizationHandler.GetLocaleDynaConf(League, "n");

    /// <summary>
    /// Null when the signed-in player may sit down. A league that the catalogue doesn't know locks nothing, and a private table is open to
    /// all who have its code.
    /// </summary>
    public static TableLock? Of(Items.ItemConf table)
    {
        if (table.pokerTableInfo?.isPrivateTable == true) return null;
        if (User.instance.stats.level < table.info.levelRequired) return new TableLock(table.info.levelRequired, null);
        var league = Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", table.Settings.Text("lgrq", "0"));
        var isMissing = league is not null && User.instance.info.tournamentLeague < CatalogueFields.ToNumber(league.name, 0);
        return isMissing ? new TableLock(0, league) : null;
    }
}
