namespace Quillmoor.Ui.Lists;

/// <summary>Somebody would like to be let in, as a buddy or into a club.</summary>
/// <param name="userId">Who asks.</param>
/// <param name="sentAt">Since when, in seconds of the server's clock.</param>
public abstract class Request(string userId, long sentAt)
{
    string? _answer;
    bool _isClosed;

    public string UserId => userId;

    public long SentAt => sentAt;

    /// <summary>What has become of it; null as long as he waits.</summary>
    public string? Answer => _answer ?? (_isClosed && !IsBeingAnswered ? Outcome : null);

    /// <summary>The player has answered, and the server hasn't heard of it yet.</summary>
    public bool IsBeingAnswered { get; private set; }

    /// <summary>What helps to decide.</summary>
    public abstract string Describe(UserBase user);

    /// <summary>Answers him. It counts also when nobody looks at the list any more.</summary>
    public async Task AnswerAsync(bool isWelcome)
    {
        if (IsBeingAnswered || Answer is not null) return;
        IsBeingAnswered = true;
        try
        {
            _answer = await SendAsync(isWelcome);
        }
        finally
        {
            IsBeingAnswered = false;
        }
    }

    /// <summary>He waits no longer, and it wasn't this row that answered him.</summary>
    internal void Close() => _isClosed = true;

    /// <summary>What has become of him when somebody else has answered, or he has changed his mind.</summary>
    protected abstract string Outcome { get; }

    /// <returns>What stands in the row from now on; null when he still waits, and the player knows why.</returns>
    protected abstract Task<string?> SendAsync(bool isWelcome);
}

/// <summary>
/// Requests in the order of their rows. Who was answered keeps his place until the list is opened again, and others come
/// below: no row moves away from under the pointer.
/// </summary>
public sealed class RequestList
{
    readonly List<Request> _requests = [];

    public IReadOnlyList<Request> Rows => [.. _requests];

    /// <param name="waiting">All who wait now.</param>
    public void Update(IReadOnlyCollection<Request> waiting)
    {
        foreach (var gone in _requests.Where(request => !waiting.Any(other => _AreSame(request, other)))) gone.Close();
        _requests.AddRange([.. waiting.Where(request => !_requests.Exists(other => _AreSame(request, other)))]);
    }

    static bool _AreSame(Request one, Request other) => one.UserId == other.UserId && one.SentAt == other.SentAt;
}
