using System.Collections;

namespace Quillmoor.Foundation;

/// <summary>A map that forgets its oldest entry when it is full. Adding a key again keeps its age.</summary>
public class FIFODictionary<TKey, TValue>(int capacity) : IEnumerable<KeyValuePair<TKey, TValue>> where TKey : notnull
{
    readonly int _capacity = Math.Max(capacity, 1);
    readonly Dictionary<TKey, TValue> _dict = [];
    readonly Queue<TKey> _order = [];

    /// <param name="key">Its value is replaced when it is there already.</param>
    /// <param name="value">The new value.</param>
    /// <param name="removedItem">Called with the entry that has to go, before it goes.</param>
    public void Add(TKey key, TValue value, Action<TKey, TValue>? removedItem = null)
    {
        if (_dict.ContainsKey(key))
        {
            _dict[key] = value;
            return;
        }
        if (_dict.Count >= _capacity)
        {
            var oldest = _order.Dequeue();
            removedItem?.Invoke(oldest, _dict[oldest]);
            _dict.Remove(oldest);
        }
        _dict[key] = value;
        _order.Enqueue(key);
    }

    public TValue? Get(TKey key) => _dict.GetValueOrDefault(key);

    public bool ContainsKey(TKey key) => _dict.ContainsKey(key);

    public int Count() => _dict.Count;

    public void Clear()
    {
        _dict.Clear();
        _order.Clear();
    }

    public virtual IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() =>
        _order.Select(key => KeyValuePair.Create(key, _dict[key])).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
