namespace Quillmoor.Net;

// News that the player is to see for himself before anybody tells them: what a spin or a hand has brought him.
partial class SharedState
{
    static readonly List<Hold> _holds = [];
    static readonly Queue<Action> _untold = [];

    /// <summary>
    /// Keeps back what follows from the player's own news: purse, level and notices change when the result is disposed of, or
    /// at the end of the life. All that the server has said is in place meanwhile, so that nothing can get lost and nobody
    /// reckons with old numbers. A view writes this.HoldNews(…).
    /// </summary>
    /// <param name="life">That of the view.</param>
    /// <param name="paths">
    /// The calls whose replies wait as well. All others were asked for by the player, who wants to see what they do.
    /// </param>
    public static IDisposable HoldBack(CancellationToken life, params string[] paths) => new Hold(life, paths);

    /// <summary>Tells something as soon as the player has seen what it is about: at once, unless a view holds the news back.</summary>
    public static void WhenSeen(Action tell)
    {
        _untold.Enqueue(tell);
        _TellSeen();
    }

    static bool _IsHeld(News news) => _holds.Any(hold => news.Path is null || hold.Paths.Contains(news.Path));

    static void _TellSeen()
    {
        while (_holds.Count == 0 && _untold.TryDequeue(out var tell)) ErrorTrace.TellAll("What was held back", tell, waiting => waiting());
    }

    sealed class Hold : IDisposable
    {
        readonly CancellationTokenRegistration _atEnd;

        public Hold(CancellationToken life, string[] paths)
        {
            Paths = paths;
            _holds.Add(this);
            _atEnd = life.Register(Dispose); // at once, for a view that is gone already
        }

        public string[] Paths { get; }

        public void Dispose()
        {
            if (!_holds.Remove(this)) return;
            _atEnd.Dispose();
            _TellSeen();
        }
    }
}
