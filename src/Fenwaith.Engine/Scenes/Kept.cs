using System.Collections.Concurrent;

namespace Fenwaith.Engine;

/// <summary>Things that follow from their key alone: each is made when it is first asked for, on whatever thread, and kept.</summary>
public sealed class Kept<TKey, T> where TKey : notnull
{
    private readonly ConcurrentDictionary<TKey, Lazy<T>> _made = [];

    public bool Has(TKey key) => _made.TryGetValue(key, out var made) && made.IsValueCreated;

    /// <summary>Who asks while it is being made waits for it.</summary>
    public T Get(TKey key, Func<T> make) => _made.GetOrAdd(key, static (_, make) => new(make), make).Value;
}
