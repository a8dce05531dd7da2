using Avalonia.Controls;
using Quillmoor.Table.Live;

namespace Quillmoor.Lobby;

public sealed record PokerLobbyControlsOptions : ClosableWindowOptions;

/// <summary>Lies over the lobby: the player and his purse, what waits for him, and the ways to all other places.</summary>
public sealed partial class PokerLobbyControlsCtrl : ClosableWindowCtrl<PokerLobbyControlsOptions>
{
    const int LongestName = 10, MostFlyingChips = 10;
    const double RingSeconds = 1.1;

    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly ImageItemCtrl _avatarFrame = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _level = null!;
    [Part] readonly NumberTweenCtrl _chips = null!;
    [Part] readonly TextBlock _chipsInfo = null!;
    [Part] readonly NumberTweenCtrl _spCoins = null!;
    [Part] readonly ParticleEffect _flyChipsToSeat = null!;
    [Part] readonly FittingRow _offerButtonsPanel = null!;
    [Part] readonly Panel _playerCountPanel = null!;
    [Part] readonly Panel _extras = null!;

    ButtonSetCtrl _playerCountSelector = null!;
    double _shownProgress;

    /// <summary>The player has come to the lobby: features put their own views into <see cref="extras"/>.</summary>
    public static Change Opened { get; } = new();

    /// <summary>The open controls, or null.</summary>
    public static PokerLobbyControlsCtrl? instance => Shown<PokerLobbyControlsCtrl>();

    /// <summary>The whole surface, for what other features show here.</summary>
    public Panel extras => _extras;

    /// <summary>The player chooses a table: the lower half belongs to his buy-in.</summary>
    public bool IsChoosingTable { get; private set; }

    public Change ModeChanged { get; } = new();

    /// <summary>The server has told all that a stored start didn't know.</summary>
    public void InitUserDataComplete() => _OnUserAtomicUpdate();

    /// <summary>Something stands at the left of the quiet buttons, so wide.</summary>
    public void KeepFree(double width) => _offerButtonsPanel.TakenLeft = width;

    /// <summary>Something stands between the player and his purse, and ends there. Offers have the rest.</summary>
    public void KeepFreeBeforePurse(double end) => _endingOffers.Margin = new(end + _extras.Margin.Left, 0, 0, 0);

    public void OnSetLobbyMode(PokerLobbyModes lobbyMode)
    {
        var isChoosingTable = lobbyMode == PokerLobbyModes.TableSelector;
        IsChoosingTable = isChoosingTable;
        ModeChanged.Tell();
        _offerButtonsPanel.IsVisible = !isChoosingTable;
        _playerCountPanel.IsVisible = isChoosingTable && PokerLobbyCtrl.selectedGameType != PokerLobbyGameTypes.Showdown;
        if (!isChoosingTable || PokerLobbyCtrl.instance is not { } lobby) return;
        var index = lobby.GetSelectedPlayerCount() == 5 ? 0 : 1;
        if (_playerCountSelector.GetSelectedIndex() != index) _playerCountSelector.SelectButton(index);
    }

    /// <summary>Shows the player's chips, and those that he has just taken to a table.</summary>
    public void UpdateChips(bool onBuyIn)
    {
        _chips.AnimateValue(User.instance.stats.cash);
        if (onBuyIn && PokerLobbyCtrl.instance is { } lobby)
        {
            var isCashTable = PokerLobbyCtrl.selectedGameType == PokerLobbyGameTypes.TexasHoldem;
            _chipsInfo.Text = $"+ {lobby.GetBuyInAmount():N0}{(isCashTable ? $" {Term("room/on_table")}" : "")}";
            SoundController.instance.Play("number_scroll");
            return;
        }
        if (!_IsAtTable()) _chipsInfo.Text = "";
    }

    /// <summary>Lets chips fly from the purse to a table.</summary>
    public void SendChipsToSeat(long cash, Control target)
    {
        if (cash == 0) return;
        Util.PlayParticleEffect(_flyChipsToSeat, CountFlyingChips(PokerLobbyCtrl.instance?.GetTableConf(), cash), target);
    }

    /// <summary>The more they are worth at the table and the dearer it is, the more fly.</summary>
    public static int CountFlyingChips(Items.ItemConf? table, long cash) => table?.pokerTableInfo is { bigBlind: > 0 and var bigBlind }
        ? (int)Math.Clamp(cash / bigBlind, 1, MostFlyingChips) + 2 * Util.GetSortedTableIndex(table) : 1;

    protected override void OnCreated()
    {
        base.OnCreated();
        _AttachButtons();
        _MakePlayerCountSelector();
        _AttachOffers();
    }

    protected override void _SetOptions(PokerLobbyControlsOptions options)
    {
        Follow(User.instance.StatsChanged, _OnUserStatsUpdate);
        Follow(User.instance.InfoChanged, _RenderUserInfo);
        Follow(User.instance.AtomicChanged, _OnUserAtomicUpdate);
        Follow(Main.instance?.Second, _UpdateAnyTimeBonus);
        Follow(Main.instance?.Second, _UpdateOffers);
        Follow(User.instance.DailyTaskChanged, _OnDailyTaskUpdate);
        Follow(User.instance.DailyTaskFinished, _OnDailyTaskAutoCollect);
        _OnDailyTaskUpdate(isNewSet: true);
        _OnUserAtomicUpdate();
        _OnUserStatsUpdate();
        _UpdateAnyTimeBonus();
        User.instance.WaitForFullUserDataInit(InitLobbyControls);
        Follow(Tour.Changed, InitLobbyControls);
        Opened.Tell();
    }

    /// <summary>Looks after what waits for the player, unless he is being shown around.</summary>
    public void InitLobbyControls()
    {
        if (!IsDestroyed && !Tour.IsOn) Run(_CheckUserState);
    }

    static bool _IsAtTable()
    {
        if (!User.instance.info.HasRoomId()) return false;
        var room = PokerRoomManager.instance.GetRoomInstance(User.instance.info.roomId);
        return room is null || room.data.seats.GetViewerSeatInfo() is not null;
    }

    void _OnUserStatsUpdate()
    {
        Badge.SetCount(_questsButton, User.instance.stats.questRewardsCount);
        _UpdateOffers();
        _RenderUserInfo();
    }

    void _RenderUserInfo()
    {
        var user = User.instance;
        UpdateChips(onBuyIn: false);
        _spCoins.AnimateValue(user.stats.specialCash);
        RichText.Show(_name, RichText.Escape(Util.ShortString(user.info.name, LongestName)));
        _level.Text = Term("lobby/user_level", ("userLevel", $"{user.stats.level:N0}"));
        _playerThumb.Level = $"{user.stats.level}";
        _playerThumb.ShowPlayer(user);
        _avatarFrame.SetUrl(Util.GetFrameUrlFromAvatarFrameHash(user.info.avatarFrameHash));
        Pose.Of(_avatarFrame).Scale = Util.GetAvatarFrameScale(user.info.avatarFrameHash);
        _FillRing(Math.Clamp(user.GetLevelProgress(), 0, 1));
    }

    void _FillRing(double progress)
    {
        if (progress == _shownProgress) return;
        var from = _playerThumb.Progress;
        _shownProgress = progress;
        Run(() => Count(from, progress, RingSeconds, share =>
        {
            if (progress == _shownProgress) _playerThumb.Progress = share;
        }));
    }
}
