using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <summary>One of the best three, on his step of the podium. The class "first", "second" or "third" says on which.</summary>
public sealed class LeaderboardWinnerItemCtrl : BaseComponent
{
    [Part] readonly Button _profileButton = null!;
    [Part] readonly Control _face = null!;
    [Part] readonly Avatar _thumb = null!;
    [Part] readonly ImageItemCtrl _frame = null!;
    [Part] readonly ImageItemCtrl _inventoryItem = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _count = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly Amount _prize = null!;
    [Part] readonly Gain _gain = null!;

    RowPlayer? _player;
    ClanBase? _clan;

    /// <summary>Shows a winner, or an empty step.</summary>
    /// <param name="winner">Who it is, and what he wins.</param>
    /// <param name="frame">The frame that he has won; without one his face wears the colour of the step.</param>
    public void Show(EnhancedLeaderboardItemOptions? winner, Items.ItemConf? frame = null)
    {
        _clan = null;
        if (!_ShowStep(winner, isClan: false)) return;
        (_player ??= new RowPlayer(this, _thumb, _name)).Show(winner!.Row.UserId);
        _inventoryItem.SetUrl(Util.GetThumbUrl(winner.Extra.Item));
        Classes.Set("framed", frame is not null);
        _frame.SetUrl(frame?.info.thumbUrlLarge);
        Pose.Of(_frame).Scale = (frame?.Settings).Double("sfl", 1);
    }

    /// <summary>Shows a club that has won.</summary>
    public void Show(EnhancedLeaderboardItemOptions winner, ClanBase? clan)
    {
        _ShowStep(winner, isClan: true);
        _clan = clan;
        _player?.Forget();
        _clanThumb.SetUrl(clan?.info.Picture);
        RichText.Show(_name, RichText.Escape(Util.FilterLanguage(clan?.info.name ?? Term("common/unknown"))));
    }

    protected override void OnCreated() => _profileButton.Click += (_, _) =>
    {
        if (_clan is { } clan) UIController.ShowClanWindowSingle(clan.clanId);
        else if (_player?.User is { } player && !player.IsNPC()) UIController.ShowProfile(player, "wall");
    };

    bool _ShowStep(EnhancedLeaderboardItemOptions? winner, bool isClan)
    {
        Opacity = winner is null ? 0 : 1;
        _profileButton.IsEnabled = winner is not null;
        (_face.IsVisible, _clanThumb.IsVisible) = (!isClan, isClan);
        if (winner is null) return false;
        _count.Text = Figures.Short(winner.Row.Value);
        _rank.Text = $"{winner.Row.Rank}";
        (_prize.IsVisible, _prize.Text) = (winner.Prize > 0, Util.FormatNumber(winner.Prize));
        _gain.Show(winner.Extra.Gain);
        return true;
    }
}
