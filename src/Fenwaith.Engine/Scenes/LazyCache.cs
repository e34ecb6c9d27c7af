using System.Collections.Concurrent;

namespace Fenwaith.Engine;

/// <summary>A thread-safe cache: each value is made when it is first asked for, and kept.</summary>
public sealed class LazyCache<TKey, T> where TKey : notnull
{
    private readonly ConcurrentDictionary<TKey, Lazy<T>> _values = [];

    public bool Has(TKey key) => _values.TryGetValue(key, out var made) && made.IsValueCreated;

    /// <summary>Returns the value, and makes it if necessary. Threads that ask meanwhile wait for the first one.</summary>
    public T Get(TKey key, Func<T> make) => _values.GetOrAdd(key, static (_, make) => new(make), make).Value;
}
