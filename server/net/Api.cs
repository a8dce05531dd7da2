using System.Security.Cryptography;
using System.Text;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.WebUtilities;

namespace Quillmoor.Server;

/// <summary>
/// The paths of the HTTP API; each area adds its own. A repeated call gets its first answer, so that nothing is
/// charged twice.
/// </summary>
public sealed class Api(GameServer server)
{
    internal const int MaxBodyBytes = 4_000_000;
    const int MostRemembered = 8_000_000; // characters of answers
    const int LongBodyBytes = 200_000;
    static readonly TimeSpan _repeatsRemembered = TimeSpan.FromMinutes(5), _repeatsStored = TimeSpan.FromDays(2);

    // a blocked player can look at his account, but not play
    static readonly string[] _openToBlocked = ["user/", "accounts/", "settings/", "socket_server/", "push/"];

    enum Caller { Anyone, Game, Player }

    readonly Dictionary<string, (Func<Call, Reply> Handle, Caller For)> _paths = [];
    readonly Dictionary<string, Action<Call>> _preparations = [];
    readonly Dictionary<string, string> _answers = [];
    readonly Queue<(string Signature, DateTimeOffset At)> _answered = [];
    readonly SemaphoreSlim _longCalls = new(1);
    long _remembered;

    /// <summary>Sees each answer to a player before it leaves.</summary>
    public event Action<Call, Reply>? Answered;

    internal IReadOnlyCollection<string> Paths => _paths.Keys;

    /// <summary>Adds a path for players who are signed in.</summary>
    public void Add(string path, Func<Call, Reply> handle) => _paths.Add(path, (handle, Caller.Player));

    /// <summary>
    /// Does what takes long before a path is handled, beside the game: nobody else waits for it. It must touch nothing that
    /// steps change.
    /// </summary>
    public void Prepare(string path, Action<Call> prepare) => _preparations.Add(path, prepare);

    /// <summary>Adds a path that the game calls also before anybody is signed in.</summary>
    public void AddForGame(string path, Func<Call, Reply> handle) => _paths.Add(path, (handle, Caller.Game));

    /// <summary>Adds a path that is called without a signature.</summary>
    public void AddForAnyone(string path, Func<Call, Reply> handle) => _paths.Add(path, (handle, Caller.Anyone));

    internal async Task HandleAsync(HttpContext context)
    {
        // a long call needs many times its size: they take turns, each when all of it is here
        var isLong = context.Request.HasFormContentType && context.Request.ContentLength is null or > LongBodyBytes;
        string? answer = null;
        if (!isLong || await _HasComeAsync(context.Request))
        {
            if (isLong) await _longCalls.WaitAsync(context.RequestAborted);
            try
            {
                if (await _ReadAsync(context.Request) is { } call) answer = await _AnswerAsync(call);
            }
            finally
            {
                if (isLong) _longCalls.Release();
            }
        }
        if (answer is null)
        {
            context.Response.StatusCode = StatusCodes.Status400BadRequest;
            return;
        }
        context.Response.ContentType = "application/json";
        await context.Response.WriteAsync(answer);
    }

    /// <summary>Handles a call whose sender is known by his token.</summary>
    internal Reply HandleForPlayer(Call call)
    {
        if (!server.Logins.IsValid(call.Text("__u"), call.Text("__t"))) return Reply.Error("insig");
        call.User = call.Text("__u");
        if (server.Players.Info(call.User, "blk") == "1" && !_openToBlocked.Any(call.Path.StartsWith)) return Reply.Error("blk");
        var reply = _paths[call.Path].Handle(call);
        Answered?.Invoke(call, reply);
        return reply;
    }

    async Task<string> _AnswerAsync(Call call)
    {
        if (!_paths.TryGetValue(call.Path, out var entry))
        {
            server.Log("Nobody answers " + call.Path);
            return Reply.Error("unknown").ToString();
        }
        if (entry.For == Caller.Anyone) return await server.RunForCallerAsync(() => entry.Handle(call).ToString());
        var signature = call.Text("__h");
        if (!_IsSigned(call, signature))
        {
            server.Log("Wrong signature: " + call.Path);
            return Reply.Error("insig", "keys").ToString(); // the game has other ones than this server
        }
        if (server.IsUnderMaintenance) return Reply.Error("mntc").With("_mntc", 1).ToString();
        _preparations.GetValueOrDefault(call.Path)?.Invoke(call);
        return await server.RunForCallerAsync(() =>
        {
            if (_FirstAnswer(signature) is { } first)
                return entry.For == Caller.Player ? server.Players.Refresh(call.Text("__u"), first) : first;
            var reply = entry.For == Caller.Player ? HandleForPlayer(call) : entry.Handle(call);
            server.Players.MoveChanges(call.User, reply.Json);
            server.Players.SetOrder(reply.Json);
            var answer = reply.ToString();
            _Remember(signature, answer, isStored: entry.For == Caller.Player && server.Database.HasChanges);
            return answer;
        });
    }

    /// <summary>
    /// An answer that changed something outlives the server: the game may have missed it and ask again. One that
    /// signs somebody in holds his token and is never stored.
    /// </summary>
    string? _FirstAnswer(string signature) =>
        _answers.GetValueOrDefault(signature)
        ?? server.Database.Get<string>("SELECT answer FROM answers WHERE signature = ?1", signature);

    void _Remember(string signature, string answer, bool isStored)
    {
        var now = server.Time.GetUtcNow();
        if (isStored)
        {
            server.Database.Execute("DELETE FROM answers WHERE at < ?1", (now - _repeatsStored).ToUnixTimeSeconds());
            server.Database.Execute(
                "INSERT INTO answers (signature, answer, at) VALUES (?1, ?2, ?3)", signature, answer, now.ToUnixTimeSeconds());
        }
        server.WhenSaved(() =>
        {
            _answers[signature] = answer;
            _answered.Enqueue((signature, now));
            _remembered += answer.Length;
            while (_answered.TryPeek(out var oldest) && (now - oldest.At > _repeatsRemembered || _remembered > MostRemembered))
            {
                _answers.Remove(_answered.Dequeue().Signature, out var forgotten);
                _remembered -= forgotten?.Length ?? 0;
            }
        });
    }

    bool _IsSigned(Call call, string signature)
    {
        var signed = call.Parameters
            .Where(entry => entry.Key is not ("__h" or "__hparams"))
            .OrderBy(entry => entry.Key, StringComparer.Ordinal)
            .Select(entry => entry.Key + "=" + entry.Value);
        var key = Encoding.ASCII.GetBytes(string.Join('&', signed));
        var hash = HMACSHA256.HashData(key, Encoding.ASCII.GetBytes(server.Deployment.SigningKey));
        return CryptographicOperations.FixedTimeEquals(
            Encoding.ASCII.GetBytes("a::" + Convert.ToHexStringLower(hash)), Encoding.ASCII.GetBytes(signature));
    }

    /// <summary>Waits on the disk until a call is complete; false when it breaks off.</summary>
    static async Task<bool> _HasComeAsync(HttpRequest request)
    {
        try
        {
            request.EnableBuffering();
            await request.Body.DrainAsync(request.HttpContext.RequestAborted);
            request.Body.Position = 0;
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    static async Task<Call?> _ReadAsync(HttpRequest request)
    {
        var parameters = request.Query.ToDictionary(entry => entry.Key, entry => entry.Value.ToString());
        byte[]? file = null;
        if (request.HasFormContentType)
        {
            try
            {
                var limits = new FormOptions { BufferBodyLengthLimit = MaxBodyBytes, ValueLengthLimit = MaxBodyBytes };
                var form = await request.ReadFormAsync(limits);
                foreach (var (key, value) in form) parameters[key] = value.ToString();
                if (form.Files.GetFile("file") is { } sent)
                {
                    using var content = new MemoryStream();
                    await sent.CopyToAsync(content);
                    file = content.ToArray();
                }
            }
            catch (Exception e) when (e is InvalidDataException or IOException)
            {
                return null;
            }
        }
        var isEncrypted = request.IsHttps || request.Headers["X-Forwarded-Proto"] == "https"; // up to the proxy before this server
        return new Call((string?)request.RouteValues["path"] ?? "", parameters)
        {
            File = file,
            Server = $"{(isEncrypted ? "https" : "http")}://{request.Host}",
        };
    }
}
