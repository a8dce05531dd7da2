using Quillmoor.Social;

namespace Quillmoor.Competitions.Boards;

/// <summary>Tells the player at once that a prize of a board waits for him, wherever he is.</summary>
static class BoardRewards
{
    public static void Init() => InGamePushes.On("lbrw", push => UIController.ShowSideInPanelTournament(FeedReward.Of(push.Notification).Text, 0, null));
}
