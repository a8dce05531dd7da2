using Avalonia;

namespace Quillmoor.Table.Talk;

/// <summary>An emoji or a gift of the catalogue: how its picture is cut into frames, and what it costs.</summary>
public sealed class TableWare
{
    const int MostFramesPerSecond = 24;

    public TableWare(Items.ItemConf item)
    {
        var fields = item.Settings;
        int[] sheet = [.. fields.Text("csz", "").Split('x', ':').Select(part => (int)CatalogueFields.ToNumber(part, 1))];
        float[] shift = [.. fields.Text("pdr", "").Split(',').Select(part => CatalogueFields.ToFraction(part, 0))];
        Item = item;
        if (sheet is [> 0 and var columns, > 0 and var rows, > 0 and var frames]) (Columns, Rows, Frames) = (columns, rows, frames);
        if (shift is [var x, var y]) Shift = new Vector(x, y) / 100;
        Scale = fields.Double("sf", 1);
        BasePrice = Math.Abs(fields["dbue"].Long("c", 0));
    }

    public Items.ItemConf Item { get; }

    public string Name => LocalizationHandler.GetLocaleDynaConf(Item, "n", null) ?? Item.name;

    public int Columns { get; } = 1;

    public int Rows { get; } = 1;

    public int Frames { get; } = 1;

    public int FramesPerSecond => Math.Min(Frames, MostFramesPerSecond);

    /// <summary>How far the picture lies from the middle of its place, in shares of its size.</summary>
    public Vector Shift { get; }

    public double Scale { get; }

    /// <summary>The price where the table has no factor of its own.</summary>
    public long BasePrice { get; }

    /// <summary>The wares of a list, in its order. Those that the catalogue doesn't have are left out.</summary>
    public static IReadOnlyList<TableWare> ListOf(string listName)
    {
        if (Items.instance.GetGroupItem("TABLE_PURCHASE_LIST", listName) is not { } list)
        {
            Util.Log($"There is no list of wares with the name {listName}");
            return [];
        }
        var items = Items.instance.GetItemsListSortByOrder(list.Settings["tpl"] as JsonObject, list.itemId)
            .Select(entry => Items.instance.GetItem(entry.ItemId))
            .OfType<Items.ItemConf>();
        return [.. items.Select(item => new TableWare(item))];
    }

    /// <summary>What an order of gifts costs. Only the sum is rounded, so it may be more than each gift alone.</summary>
    /// <param name="factor">The table's own, as the catalogue has it; none for 1.</param>
    /// <param name="receivers">How many get one.</param>
    public long PriceOf(string? factor, int receivers)
    {
        var times = decimal.TryParse(factor, System.Globalization.CultureInfo.InvariantCulture, out var own) ? own : 1;
        return (long)Math.Floor(BasePrice * times * receivers);
    }

    /// <summary>The size of a frame whose shorter side is as long as the place.</summary>
    public Size SizeOf(Size sheet, double place)
    {
        var (width, height) = ((int)sheet.Width / Columns, (int)sheet.Height / Rows);
        if (width <= 0 || height <= 0) return new Size(place, place);
        return width > height ? new Size(place * width / height, place) : new Size(place, place * height / width);
    }
}
