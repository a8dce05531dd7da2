/*
 * Turns a term in a template into a binding whose value is the term's text. Each subscription
 * makes a Reader, which pushes the text at once and again whenever LocalizationHandler reports
 * another language. The static list reaches readers through weak references only, so it keeps none
 * of them alive.
 */
using Avalonia;
using Avalonia.Data;

namespace Quillmoor.Language;

/// <summary>A text in a template: Text="{s:Term common/yes}". It follows a change of the language.</summary>
public sealed class TermExtension(string term)
{
    public string Term { get; } = term;

    public BindingBase ProvideValue() => new TermText(Term).ToBinding();

    /// <summary>Holds no control: a view that is gone is forgotten with its subscription.</summary>
    sealed class TermText(string term) : IObservable<string>
    {
        static readonly List<WeakReference<Reader>> _readers = [];
        static int _pruneAt = 256;

        static TermText() => LocalizationHandler.OnLanguageChanged += () =>
        {
            // Works on a copy, since a write can make new bindings subscribe and so change the
            // list during the loop.
            foreach (var reader in _readers.ToArray())
            {
                if (reader.TryGetTarget(out var found)) found.Write();
            }
        };

        public IDisposable Subscribe(IObserver<string> observer)
        {
            var reader = new Reader(term, observer);
            reader.Write();
            if (_readers.Count >= _pruneAt)
            {
                // Dead entries go only when the list reaches the limit. With 200 of 256 still
                // alive, the next sweep comes at 400.
                _readers.RemoveAll(other => !other.TryGetTarget(out _));
                _pruneAt = Math.Max(256, _readers.Count * 2);
            }
            _readers.Add(new WeakReference<Reader>(reader));
            return reader;
        }
    }

    sealed class Reader(string term, IObserver<string> observer) : IDisposable
    {
        bool _isDisposed;

        public void Write()
        {
            if (!_isDisposed) observer.OnNext(Term(term));
        }

        public void Dispose() => _isDisposed = true;
    }
}
