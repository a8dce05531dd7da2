using System.Globalization;
using Avalonia.Controls;
using Avalonia.Metadata;

namespace Quillmoor.Competitions;

/// <summary>What a rank wins besides chips.</summary>
/// <param name="Gain">Tokens and the like, by the server's keys.</param>
/// <param name="Item">A ring or a trophy.</param>
public readonly record struct RankExtra(JsonObject? Gain, Items.ItemConf? Item)
{
    /// <param name="won">A ring or trophy as a key, with or without "item:" before its id.</param>
    /// <param name="gain">Tokens and the like.</param>
    public static RankExtra Of(JsonObject? won, JsonObject? gain = null)
    {
        var key = won?.FirstOrDefault().Key?.Replace("item:", "");
        return new(gain, int.TryParse(key, CultureInfo.InvariantCulture, out var id) ? Items.instance.GetItem(id) : null);
    }
}

/// <summary>
/// A place in a ranking: the rank, the player, what the place wins and the figure that counts. What is written inside it
/// stands before the figure. The class "low" makes it one for long lists.
/// </summary>
public sealed class RankRow : BaseComponent
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Control _prizePlace = null!;
    [Part] readonly TextBlock _prize = null!;
    [Part] readonly Gain _gain = null!;
    [Part] readonly ImageItemCtrl _inventoryThumb = null!;
    [Part] readonly Panel _more = null!;
    [Part] readonly TextBlock _figure = null!;

    [Content]
    public Control? More { get; set; }

    /// <param name="userId">Who stands there.</param>
    /// <param name="rank">His rank, 0 as long as he has none.</param>
    /// <param name="figure">His points, chips or hands.</param>
    /// <param name="prize">What the rank wins, 0 for nothing.</param>
    /// <param name="extra">What it wins besides.</param>
    public void Show(string userId, int rank, string figure, long prize = 0, RankExtra extra = default)
    {
        _player.Show(userId);
        _player.ShowRank(rank);
        (_prizePlace.IsVisible, _prize.Text) = (prize > 0, Util.FormatNumber(prize));
        _gain.IsVisible = extra.Gain is { Count: > 0 };
        _gain.Show(extra.Gain);
        _inventoryThumb.IsVisible = extra.Item is not null;
        _inventoryThumb.SetUrl(Util.GetThumbUrl(extra.Item));
        _figure.Text = figure;
    }

    /// <summary>Says something below his name.</summary>
    public void ShowNote(string note) => _player.ShowNote(note);

    /// <summary>Shows that he goes up or down from there.</summary>
    public void ShowWay(bool isUp, bool isDown)
    {
        _player.Mark("up", isUp);
        _player.Mark("down", isDown);
    }

    protected override void OnCreated()
    {
        _player.Mark("low", Classes.Contains("low"));
        _figure.Classes.Set("money", Classes.Contains("money"));
        if (More is not null) _more.Children.Add(More);
    }
}
