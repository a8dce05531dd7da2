/*
 * Shows those who like the player, loading each page from the server when it is needed. Setting
 * the options or pressing a page button starts _Load, which asks for one page, turns the reply
 * into row options and sets the buttons to match. _currentPage is the page wanted last, and a
 * reply for any other page is dropped.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile;

public sealed record LikeListWidgetOptions : WidgetItemOptions;

/// <summary>Who likes the player, latest first, a page at a time.</summary>
public sealed class LikeListWidgetCtrl : WidgetItemCtrl<LikeListWidgetOptions>
{
    /// <summary>
    /// Together they end the list at 50 likes, on pages 0 to 4.
    /// </summary>
    const int PageSize = 10, MaxPageCount = 5;

    [Part] readonly TextBlock _count = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _paginationLabel = null!;
    [Part] readonly Control _pagination = null!;
    [Part] readonly TextBlock _page = null!;
    [Part] readonly Button _previousButton = null!;
    [Part] readonly Button _nextButton = null!;

    int _currentPage;

    public void OnClickPaginationButton(int step)
    {
        // On page 4 a step of 1 gives 4 again, and on page 0 a step of -1 gives 0, so nothing is
        // asked of the server at either end.
        var page = Math.Clamp(_currentPage + step, 0, MaxPageCount - 1);
        if (page == _currentPage) return;
        _currentPage = page;
        Run(_Load);
    }

    protected override void OnCreated()
    {
        _previousButton.Click += (_, _) => OnClickPaginationButton(-1);
        _nextButton.Click += (_, _) => OnClickPaginationButton(1);
    }

    protected override void _SetOptions(LikeListWidgetOptions options)
    {
        _count.Text = $"{User.instance.stats.likesCount:N0}";
        _paginationLabel.Text = Term("common/loading_please_wait");
        _pagination.IsVisible = false;
        Run(_Load);
    }

    async Task _Load()
    {
        // Kept because _currentPage may change during the wait. If page 1 arrives when page 2 is
        // already wanted, it must not replace it.
        var page = _currentPage;
        var reply = await this.Ask("profilelikes/get_likes_received", new() { ["count"] = $"{PageSize}", ["skip"] = $"{PageSize * page}" });
        if (page != _currentPage) return; // the player is further on
        LikeListWidgetItemOptions[] likes =
        [
            .. from like in (reply?["likes"] as JsonArray ?? []).OfType<JsonObject>()
               where like.Text("fr", "") != ""
               select new LikeListWidgetItemOptions(like.Text("fr", ""), like.Long("t", 0)),
        ];
        _paginationLabel.Text = likes.Length == 0 ? Term("profile_panel/no_likes") : "";
        _paginationLabel.IsVisible = likes.Length == 0;
        _previousButton.IsEnabled = page > 0;
        // The reply has no total, so a full page is taken as a sign of more. With exactly 10 likes
        // the second page comes up empty, and the previous button still leads back.
        _nextButton.IsEnabled = likes.Length == PageSize && page < MaxPageCount - 1;
        _pagination.IsVisible = _previousButton.IsEnabled || _nextButton.IsEnabled;
        _page.Text = $"{page + 1}";
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.profile.LikedUserListItem, itemsList = likes });
    }
}

/// <summary>A like.</summary>
/// <param name="likedUserID">Who gave it.</param>
/// <param name="timeStamp">When, in seconds of the server's clock.</param>
public sealed record LikeListWidgetItemOptions(string likedUserID, double timeStamp);

/// <summary>Somebody who likes the player.</summary>
public sealed class LikeListWidgetItemCtrl : DataListItemCtrl<LikeListWidgetItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly TextBlock _timeStamp = null!;

    protected override void _SetOptions(LikeListWidgetItemOptions item)
    {
        _player.Show(item.likedUserID);
        _timeStamp.Text = Util.TimeAgo(item.timeStamp);
    }
}
