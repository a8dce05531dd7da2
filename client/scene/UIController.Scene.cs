namespace Quillmoor.Scene;

// The change from one screen to another. A table asks before it is left.
partial class UIController
{
    static readonly Dictionary<SceneKind, ClosableWindowCtrl> _scenes = [];

    /// <summary>True while a table is open, live or in a replay.</summary>
    public static bool IsTableOpen => _scenes.ContainsKey(SceneKind.Table);

    /// <summary>True from the moment a screen begins to go until the next one may open; another change is ignored meanwhile.</summary>
    public static bool IsChangingScene { get; private set; }

    /// <summary>The open screen of that kind, or null.</summary>
    public static ClosableWindowCtrl? GetScene(SceneKind kind) => _scenes.GetValueOrDefault(kind);

    /// <summary>Leaves the present screen and opens another one. Nothing happens when the player stays where he is.</summary>
    public static void OpenScene(
        SceneKind kind, IViewTemplate<ClosableWindowCtrl> template, ClosableWindowOptions options, bool forceQuitRoom = false) =>
        SwitchSceneMode(isFree =>
        {
            if (!isFree) return;
            _ShowScene(kind, template, options);
            if (kind == SceneKind.Table && !IsTableOpen) ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom); // it has failed
        }, forceQuitRoom);

    /// <summary>
    /// Leaves the present screen and reports whether the next one may open. It doesn't report when the player
    /// decides to stay, nor while another change is under way.
    /// </summary>
    public static void SwitchSceneMode(Action<bool>? callback, bool forceQuitRoom = false)
    {
        if (IsChangingScene) return;
        IsChangingScene = true;
        var isFirst = _scenes.Count == 0; // nobody waits for a change that can't be seen
        _SwitchSceneMode(isFree =>
        {
            if (!isFree)
            {
                End(false);
                return;
            }
            var placeholder = new ClosableWindowOptions { soundEffect = false, animate = !isFirst };
            _ShowScene(SceneKind.Placeholder, R.data.poker.PokerLobbyDummy, placeholder);
            _SwitchSceneMode(End, forceQuitRoom);
        }, forceQuitRoom);

        void End(bool isFree)
        {
            IsChangingScene = false;
            callback?.Invoke(isFree);
        }
    }

    public static void ShowTransitionWindow() =>
        EffectsOverlayManager.instance.ShowWindow(R.data.poker.TransitionWindow, new ClosableWindowOptions
        {
            hasMask = false,
            noQueue = true,
            soundEffect = false,
            singleton = "TransitionWindow",
        });

    static void _ShowScene(SceneKind kind, IViewTemplate<ClosableWindowCtrl> template, ClosableWindowOptions options) =>
        SceneOverlayManager.instance.ShowWindow(template, options with
        {
            siblingIndex = 0,
            noQueue = true,
            hasMask = false,
            initCallback = window =>
            {
                _scenes[kind] = window;
                _WhenClosed(window, () =>
                {
                    if (GetScene(kind) == window) _scenes.Remove(kind);
                });
                options.initCallback?.Invoke(window);
            },
        });

    static void _SwitchSceneMode(Action<bool> callback, bool forceQuitRoom)
    {
        SceneTopOverlayManager.instance.CloseAllActiveWindows();
        WindowOverlayBackManager.instance.CloseAllActiveWindows();
        foreach (var kind in Enum.GetValues<SceneKind>())
        {
            if (GetScene(kind) is not { } window) continue;
            if (kind == SceneKind.Table) _ConfirmTableExitOnSwitchScene(hasLeft => LeaveTable(window, hasLeft), forceQuitRoom);
            else Close(window, hasTransition: kind != SceneKind.Placeholder);
            return;
        }
        callback(true);

        void LeaveTable(ClosableWindowCtrl window, bool hasLeft)
        {
            if (hasLeft || !User.instance.info.HasRoomId()) Close(window, hasTransition: true);
            else callback(false);
        }

        void Close(ClosableWindowCtrl window, bool hasTransition)
        {
            if (hasTransition) ShowTransitionWindow();
            _CallAtLastFrame(window, () => callback(true));
            window.Close();
        }
    }

    /// <summary>The next screen comes while the last frame of this one still stands. A window without a hide has none.</summary>
    static void _CallAtLastFrame(ClosableWindowCtrl window, Action callback)
    {
        var isCalled = false;
        window.OnCloseLastFrame += _ => Call();
        _WhenClosed(window, Call);

        void Call()
        {
            if (isCalled) return;
            isCalled = true;
            callback();
        }
    }

    /// <summary>Also calls when the window ends by a mistake of its own: somebody waits for the way to be free.</summary>
    static void _WhenClosed(ClosableWindowCtrl window, Action callback) => window.WhenGone(() =>
    {
        if (!SceneOverlayManager.instance.IsDestroyed) callback(); // else the whole game starts anew
    });

    static void _ConfirmTableExitOnSwitchScene(Action<bool> callback, bool forceQuitRoom)
    {
        if (OpenTable.instance is not { IsSeated: true, IsSyncing: false })
        {
            callback(true);
        }
        else if (forceQuitRoom)
        {
            ShowPokerLeaveRoomWindow(callback);
        }
        else
        {
            MainSteps.Run(_ => _AskToLeaveTable(callback));
        }
    }

    static async Task _AskToLeaveTable(Action<bool> callback)
    {
        if (await ConfirmLeave(Term("room/leave_table_confirm"), Term("room/leave_table"))) ShowPokerLeaveRoomWindow(callback);
        else IsChangingScene = false;
    }
}
