using System.Globalization;
using System.Security.Cryptography;

namespace Quillmoor.Session;

/// <summary>The player who is signed in.</summary>
public sealed partial class User : UserBase
{
    const int SessionNumbers = 99_999_999;

    static User? _instance;

    public User()
    {
        _instance = this;
        _ReadNews();
        session_id = string.Create(CultureInfo.InvariantCulture,
            $"{__Config.versionCode}:{_DeviceTime:0.0######}_{RandomNumberGenerator.GetInt32(SessionNumbers)}");
    }

    public Change StatsChanged { get; } = new();

    public Change AtomicChanged { get; } = new();

    public Change InfoChanged { get; } = new();

    /// <summary>Something is offered to the player, or no more.</summary>
    public Change OffersChanged { get; } = new();

    public Change SettingsChanged { get; } = new();

    /// <summary>The server has told something new about the player's own club.</summary>
    public Change ClanDataChanged { get; } = new();

    /// <summary>Told with true after a new set of tasks, with false after progress.</summary>
    public Change<bool> DailyTaskChanged { get; } = new();

    /// <summary>A spin or a gift to the buddies has brought a task on. The lobby collects what is done by itself.</summary>
    public Change DailyTaskFinished { get; } = new();

    // No handler is registered twice.
    public event Action? OnStatsUpdate { add => StatsChanged.Listen(value!); remove => StatsChanged.Leave(value!); }

    public event Action? OnAtomicUpdate { add => AtomicChanged.Listen(value!); remove => AtomicChanged.Leave(value!); }

    public event Action? OnInfoUpdate { add => InfoChanged.Listen(value!); remove => InfoChanged.Leave(value!); }

    public event Action? OnSettingsUpdate { add => SettingsChanged.Listen(value!); remove => SettingsChanged.Leave(value!); }

    public event Action? OnClanDataUpdate { add => ClanDataChanged.Listen(value!); remove => ClanDataChanged.Leave(value!); }

    public event Action<bool>? OnDailyTaskUpdate { add => DailyTaskChanged.Listen(value!); remove => DailyTaskChanged.Leave(value!); }

    public event Action? OnDailyTaskAutoCollect { add => DailyTaskFinished.Listen(value!); remove => DailyTaskFinished.Leave(value!); }

    public static User instance => _instance ?? new User();

    /// <summary>The server's clock in seconds since 1970. Every countdown reads it.</summary>
    public static double Now => _DeviceTime - instance.config.serverTimeOffset;

    /// <summary>How a request is sent in the player's name. Who waits for the answer also hears that the player has given up.</summary>
    internal static IORequestOptions Signed => new() { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true };

    /// <summary>Names this run of the game. Who signs in by his browser is handed out to whoever knows it.</summary>
    public string session_id { get; }

    public Config config { get; } = new();

    public Settings settings { get; } = new();

    public AccountsList accounts { get; } = new();

    public Atomic atomic { get; } = new();

    public OffersList offers { get; } = new();

    public MobsList mobs { get; } = new();

    public FeedBlockList blocked { get; } = new();

    /// <summary>The latest tournament rewards: "trnmdvrw" of the division, "trnmwlrw" of the world.</summary>
    public JsonObject tournamentRewards { get; } = [];

    public ProfileLikes profileLikes { get; } = new();

    public PlayerRelation playerRelation { get; } = new();

    public DailyTask dailyTask { get; } = new();

    static double _DeviceTime => (GameClock.Main.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;

    public bool HasName() => info.name is not "";

    public void TriggerOnClanDataUpdate() => ClanDataChanged.Tell();
}
