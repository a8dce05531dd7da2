using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Competitions;

/// <summary>One place of a ranking at the table. A press opens the player who stands there.</summary>
public sealed class RankTickerRowCtrl : BaseComponent
{
    [Part] readonly Button _profileButton = null!;
    [Part] readonly Border _background = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly TextBlock _points = null!;

    RowPlayer? _player;

    public void Show(Standing standing)
    {
        ShowNumbers(standing);
        _background.Classes.Set("own", standing.UserId == User.instance.userId);
        (_player ??= new RowPlayer(this, _playerThumb)).Show(standing.UserId);
    }

    public void ShowNumbers(Standing standing) => _SetNumbers(standing.Rank, standing.Points);

    /// <summary>"Up" while it passes another, which is "passed"; "down" while it falls back.</summary>
    public void Mark(RankState state, bool isPassed)
    {
        _background.Classes.Set("up", state == RankState.RankUp);
        _background.Classes.Set("down", state == RankState.RankDown);
        _background.Classes.Set("passed", isPassed);
    }

    /// <summary>Lets both numbers run, and ends on the exact ones.</summary>
    public async Task Count(Standing from, Standing to, double seconds)
    {
        await Animate(seconds, new ExponentialEaseOut(), share =>
        {
            var rank = from.Rank + (int)Math.Round((to.Rank - from.Rank) * share);
            var points = from.Points + (long)((to.Points - from.Points) * share);
            _SetNumbers(rank, points);
        });
        ShowNumbers(to);
    }

    protected override void OnCreated() => _profileButton.Click += (_, _) =>
    {
        if (_player?.User is { } player && !player.IsNPC()) UIController.ShowProfile(player, "wall");
    };

    void _SetNumbers(int rank, long points)
    {
        _rank.Text = rank == 0 ? "–" : $"{rank}";
        _points.Text = Util.FormatTableChips(Math.Max(0, points));
    }
}
