namespace Quillmoor.Rewards.Badges;

/// <summary>Asks the server for badges whenever the player seems to have reached one, and tells of those that he gets.</summary>
static class BadgeCheck
{
    const double SecondsToWait = 2, SecondsBeforeNotice = 10;

    static bool _isAsking;

    public static void Start()
    {
        _isAsking = false;
        SharedState.Applied.Listen(_OnNews);
        // at the start as well: the last one may have ended too soon
        User.instance.StatsChanged.Listen(() => Util.LazyExec("BadgeCheck", SecondsToWait, _Check));
    }

    static void _OnNews(News news)
    {
        foreach (var id in news["_lna"] as JsonArray ?? [])
        {
            if (Items.instance.GetItem((int)(JsonFields.ToLong(id) ?? 0)) is not { } badge) continue;
            var notice = new SlideInPanelItemAchievementOptions(badge);
            UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemAchievement, notice, SecondsBeforeNotice);
        }
    }

    static void _Check()
    {
        if (_isAsking || !BadgeFamily.Of(User.instance).Any(family => BadgeFamily.StepsOf(family.Item).Any(_SeemsReached))) return;
        _isAsking = true;
        IO.Api("achievements/validate", null, _ => _isAsking = false,
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0, callbackOnCancel = true });
    }

    static bool _SeemsReached(Items.ItemConf badge) =>
        BadgeFamily.CountOf(badge) >= BadgeFamily.TargetOf(badge) && !User.instance.achievements.list.Contains($"{badge.itemId}");
}
