using Quillmoor.Social;
using Quillmoor.Table;
using Quillmoor.Table.Model;
using Quillmoor.Table.Panels;
using Quillmoor.Table.Replays;
using Quillmoor.Table.Seats;

namespace Quillmoor.Scene;

// the windows of the poker table
partial class UIController
{
    /// <summary>Opens a table. One that is open already stays as it is.</summary>
    public static void ShowPokerRoom(PokerRoomOptions options, bool forceQuitRoom)
    {
        if (PokerRoomCtrl.instance is { room.roomId: { Length: > 0 } openRoom } table && openRoom == options.roomId)
        {
            ShowTableAgain(table);
            Flier(Term("flier/currently_on_same_table"));
            return;
        }
        if (options.tableId == -1)
        {
            var namedBy = string.IsNullOrEmpty(options.replayId) ? options.roomId : options.replayId;
            options = options with { tableId = PokerRoom.TableIdOf(namedBy) };
        }
        options = options with { soundEffect = false, enableAnalyticsButtonClick = true };
        OpenScene(SceneKind.Table, R.data.poker.PokerRoom, options, forceQuitRoom);
    }

    /// <summary>Leads back to the open table, and shows it as it is now.</summary>
    internal static void ShowTableAgain(PokerRoomCtrl table)
    {
        SceneTopOverlayManager.instance.CloseAllActiveWindows();
        WindowOverlayBackManager.instance.CloseAllActiveWindows();
        table.CallJoinPokerRoomCallbackAfterRejoin();
    }

    /// <summary>
    /// Plays a recorded hand in place of the present screen. One that isn't found leaves the player where he is, and so does one
    /// that comes when he has gone elsewhere.
    /// </summary>
    /// <param name="replayId">The id of the hand, or of a player's best one.</param>
    /// <param name="tableId">The kind of table; -1 when the id names it.</param>
    /// <param name="replayType">"best" for a player's best hand or win; else empty.</param>
    /// <param name="askedIn">The view in which he has asked for it: its window closes when the hand opens.</param>
    public static void ShowPokerRoomReplay(string? replayId, int tableId, string replayType, BaseComponent? askedIn = null) =>
        GameClock.Main.Run(async () =>
        {
            if (IsChangingScene) return;
            var (table, window) = (PokerRoomCtrl.instance, askedIn?.Up<ClosableWindowCtrl>());
            var record = string.IsNullOrEmpty(replayId)
                ? null
                : await ReplayRecords.Find(SceneOverlayManager.instance, replayId, replayType);
            if (IsChangingScene || PokerRoomCtrl.instance != table || window?.IsWindowCloseCalled() == true) return;
            if (HandReplay.Read(replayId ?? "", record, User.instance.userId) is null)
            {
                ReplayRecords.ShowNotFound(null);
                return;
            }
            MetroOverlayManager.instance.CloseActiveWindow();
            window?.Close();
            ShowPokerRoom(new PokerRoomOptions
            {
                replayId = replayId, replayType = replayType, replayRecord = record, tableId = tableId, hasReplayControls = true,
            }, forceQuitRoom: false);
        });

    /// <summary>The hands that can be seen again.</summary>
    /// <param name="userId">Who has played them.</param>
    /// <param name="tabSelected">"myreplays" for his own, "global" for those that the whole world talks about.</param>
    public static void ShowGameReplays(string userId, string tabSelected) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions
        {
            windowId = "replays",
            title = Term("common/game_replays"),
            tabsWidgetOptions = new TabsWidgetOptionsMultiContent
            {
                buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
                buttons =
                [
                    new TabsWidgetTabOptionsMultiContent
                    {
                        selected = tabSelected == "myreplays",
                        text = Term("room/hand_replays"), iconSprite = "gg_icon_history",
                        analyticsEvent = "tap_replays", analyticsId = "tap_replays",
                        widgets = [FeedOf(FeedTypes.GameReplays, userId, R.data.feed.ReplayItem)],
                    },
                    new TabsWidgetTabOptionsMultiContent
                    {
                        selected = tabSelected == "global",
                        text = Term("common/live"), iconSprite = "gg_icon_global",
                        analyticsEvent = "tap_global_replays", analyticsId = "tap_global_replays",
                        widgets =
                        [
                            new(R.data.metro.MetroInfoLabel, new MetroInfoLabelOptions { text = Term("common/global_live") }),
                            FeedOf(FeedTypes.MiscEvents, "global_replays", R.data.feed.ReplayItem),
                        ],
                    },
                ],
            },
        });

    /// <summary>The player's own hands, while he is at a table.</summary>
    public static void ShowRoomReplayFeedWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Room, new MetroWindowOptions
        {
            windowId = "hand_replays",
            title = Term("room/hand_replays"),
            widgets = [FeedOf(FeedTypes.GameReplays, User.instance.userId, R.data.feed.ReplayItem)],
        });

    /// <summary>The way out of a table; a second call closes it.</summary>
    public static void ShowPokerTableLeaveOptions()
    {
        if (PokerTableLeaveOptionsCtrl.instance is { IsDestroyed: false, readyState: ReadyState.SHOW_COMPLETE } open)
        {
            open.Close();
            return;
        }
        SceneOverlayManager.instance.ShowWindow(R.data.poker.PokerTableLeaveOptions, new ClosableWindowOptions
        {
            noQueue = true, hasMask = false, singleton = "PokerTableLeaveOptions", soundEffect = false,
        });
    }

    /// <summary>How a sit-n-go has ended for the player.</summary>
    public static void ShowSitNgoReward(long chips, long buddyChips, long rank, bool backToLobbyButton, bool joinAnotherButton,
        Action? onClickCloseButton) => SharedState.WhenSeen(() =>
    {
        var isAway = PokerRoomCtrl.instance?.live is null; // there he wonders what he has won
        WindowOverlayManager.instance.ShowWindow(R.data.poker.PokerGameResultWindow, new PokerGameResultWindowOptions
        {
            title = isAway ? Term("common/sitngo_text") : null,
            ChipsReward = chips, BuddyChipsReward = buddyChips, Rank = rank,
            BackToLobbyButton = backToLobbyButton, JoinAnotherButton = joinAnotherButton, OnClickCloseButton = onClickCloseButton,
            noQueue = true,
        });
    });

    /// <summary>Which hand beats which, and how strong the viewer's own is; a record doesn't tell that.</summary>
    public static void ShowPokerHandStrengthWindow(bool showHandStrengthMeter)
    {
        var hasMeter = showHandStrengthMeter && PokerRoomCtrl.instance is not { IsReplay: true, IsReplaySim: false };
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindow, new MetroWindowOptions
        {
            windowId = "hand_strength",
            title = Term("room/hand_strength"),
            widgetsStatic = hasMeter ? [new(R.data.poker.PokerHandStrengthPanel, new PokerHandStrengthPanelOptions())] : [],
            widgets = [new(R.data.poker.PokerHandRanksPanel, new PokerHandRanksPanelOptions())],
        });
    }

    /// <summary>What has happened at the table; a second call closes it.</summary>
    /// <param name="tab">"events" for all of it, "chat" for what was said.</param>
    public static void ShowPokerRoomEventsWindow(string tab)
    {
        if (PokerRoomCtrl.instance?.room is not { } room) return;
        var (panels, windowId) = (MetroOverlayManager.instance, $"table_{tab}");
        if (panels.GetActiveWindow() is { } open && open.GetOptions()?.windowId == windowId && !open.IsWindowCloseCalled())
        {
            open.Close();
            return;
        }
        var isChat = tab == "chat";
        panels.ShowWindow(R.data.metro.MetroWindowRoomBox, new MetroWindowOptions
        {
            windowId = windowId,
            title = Term(isChat ? "worldchat/chat_title" : "room/table_events"),
            widgets = [isChat ? _ChatOf(room) : new(R.data.poker.RoomActionsWidget, new PokerRoomActionsWidgetOptions())],
            soundEffect = false,
        });
    }

    static ClosableWindowOptionsWidget _ChatOf(PokerRoom room) => new(R.data.feed.FeedListWidget, new FeedListWidgetOptions
    {
        feedItemTemplate = R.data.feed.CommentItemChat, feedType = FeedTypes.PlayerChat, feedID = room.roomId,
        socketListen = true, listenOnly = true, autoScrollUpOnAdd = true,
    });

    /// <summary>What the player wants to see and hear at tables.</summary>
    public static void ShowPokerTableSettingsOptions() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Room, new MetroWindowOptions
        {
            windowId = "table_settings",
            title = Term("common/table_settings_upper"),
            widgets = [new(R.data.poker.PokerTableSettingsPanel, new PokerTableSettingsPanelOptions())],
        });

    /// <summary>All that can be looked up at a table.</summary>
    public static void ShowPokerTableToolsOptions() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Room, new MetroWindowOptions
        {
            windowId = "table_tools",
            title = Term("common/tools_upper"),
            widgets =
            [
                new(R.data.profile.TableProfilePanel, new TableProfilePanelOptions()),
                new(R.data.poker.PokerTableToolsPanel, new PokerTableToolsPanelOptions()),
            ],
        });

    /// <summary>Who has how much in which pot.</summary>
    /// <param name="autoClose">Whether it has opened by itself: then it leaves all cards free, and goes with the next hand.</param>
    public static void ShowPokerRoomSidePotsWindow(bool autoClose)
    {
        var panels = MetroOverlayManager.instance;
        if (panels.IsOpen && panels.GetActiveWindow()?.GetOptions()?.windowId == "side_pots") return;
        var template = autoClose ? R.data.metro.MetroWindowRoomBox_Low : R.data.metro.MetroWindowSlideMaterial_Small;
        panels.ShowWindow(template, new MetroWindowOptions
        {
            windowId = "side_pots",
            title = Term("room/table_pots"),
            widgets = [new(R.data.poker.SidePotsWidget, new SidePotsWidgetOptions { autoClose = autoClose })],
            widgetsStaticBottom = [new(R.data.poker.SidePotsHeaderPanel, new SidePotsHeaderPanelOptions())],
        });
    }

    /// <summary>The hands that were played here, and who won them.</summary>
    public static void ShowPokerHandsHistory() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Room_ExtraLarge, new MetroWindowOptions
        {
            windowId = "hands_history",
            title = Term("room/hands_history"),
            widgets = [new(R.data.poker.PokerHandHistoryPanel, new PokerHandHistoryPanelOptions())],
        });

    /// <summary>Who put in and won what in a recorded hand.</summary>
    public static void ShowPokerRoomStats(string? replayId, int tableId, string replayType)
    {
        if (!ReplayRecords.IsId(replayId, replayType))
        {
            ReplayRecords.ShowNotFound(null);
            return;
        }
        WindowOverlayManager.instance.ShowWindow(R.data.poker.PokerGameStatsWindow, new PokerGameStatsWindowOptions
        {
            replayId = replayId!, replayType = replayType, closableOnExitButton = true, closeOnMaskClick = true,
        });
    }

    /// <summary>Other tables worth joining.</summary>
    public static void ShowOtherTableSuggestions() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlide, new MetroWindowOptions
        {
            windowId = "other_tables",
            title = Term("room/other_tables"),
            widgets = [new(R.data.poker.SuggestedTablesPanel, new SuggestedTablesPanelOptions())],
        });

    /// <summary>How often each hand was made on a day.</summary>
    public static void ShowFairPlayHandWindow(int currentDayOffset) => _ShowFairPlay(currentDayOffset, showsCards: false);

    /// <summary>How often each card was dealt on a day.</summary>
    public static void ShowFairPlayCardWindow(int currentDayOffset) => _ShowFairPlay(currentDayOffset, showsCards: true);

    static void _ShowFairPlay(int currentDayOffset, bool showsCards) =>
        WindowOverlayManager.instance.ShowWindow(R.data.fairPlay.FairPlayWindow, new FairPlayWindowOptions
        {
            windowId = "FairPlay", currentDayOffset = currentDayOffset, showsCards = showsCards,
            noQueue = true, closableOnExitButton = true, closeOnMaskClick = true,
        });
}
