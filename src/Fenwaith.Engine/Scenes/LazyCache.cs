using System.Collections.Concurrent;

namespace Fenwaith.Engine;

/// <summary>A thread-safe cache. Each value is created on first access and then kept.</summary>
public sealed class LazyCache<TKey, T> where TKey : notnull
{
    private readonly ConcurrentDictionary<TKey, Lazy<T>> _values = [];

    public bool HasValue(TKey key) => _values.TryGetValue(key, out var lazyValue) && lazyValue.IsValueCreated;

    /// <summary>Returns a value, and creates it if necessary. Other threads that need it wait until then.</summary>
    public T Get(TKey key, Func<T> create) => _values.GetOrAdd(key, static (_, create) => new(create), create).Value;
}
