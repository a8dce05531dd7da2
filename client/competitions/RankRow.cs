using Avalonia.Controls;
using Avalonia.Metadata;

namespace Quillmoor.Competitions;

/// <summary>
/// A place in a ranking: the rank, the player, what the place wins and the figure that counts. What is written inside it
/// stands before the figure. The class "low" makes it one for long lists.
/// </summary>
public sealed class RankRow : BaseComponent
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly Control _prizePlace = null!;
    [Part] readonly TextBlock _prize = null!;
    [Part] readonly Panel _more = null!;
    [Part] readonly TextBlock _figure = null!;

    [Content]
    public Control? More { get; set; }

    /// <param name="userId">Who stands there.</param>
    /// <param name="rank">His rank, 0 as long as he has none.</param>
    /// <param name="figure">His points, chips or hands.</param>
    /// <param name="prize">What the rank wins, 0 for nothing.</param>
    public void Show(string userId, int rank, string figure, long prize = 0)
    {
        _player.Show(userId);
        _player.ShowRank(rank);
        (_prizePlace.IsVisible, _prize.Text) = (prize > 0, Util.FormatNumber(prize));
        _figure.Text = figure;
    }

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
