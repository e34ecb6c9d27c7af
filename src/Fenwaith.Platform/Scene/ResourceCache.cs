namespace Fenwaith.Platform;

/// <summary>Resources on the graphics card, by the object from which they were created. They are created on first use.</summary>
/// <param name="delete">Deletes a resource that hasn't been used for a while.</param>
internal sealed class ResourceCache<TSource, T>(Func<TSource, T> create, Action<T> delete) where TSource : class
{
    private sealed class Entry(T resource)
    {
        public T Resource { get; } = resource;
        public long LastUsedFrame { get; set; }
    }

    private readonly Dictionary<TSource, Entry> _entries = [];
    private readonly List<TSource> _unusedSources = [];

    public T Get(TSource source, long frame)
    {
        if (!_entries.TryGetValue(source, out var entry)) _entries[source] = entry = new(create(source));
        entry.LastUsedFrame = frame;
        return entry.Resource;
    }

    public void DeleteUnusedSince(long frame)
    {
        foreach (var (source, entry) in _entries)
            if (entry.LastUsedFrame < frame) _unusedSources.Add(source);
        foreach (var source in _unusedSources)
            if (_entries.Remove(source, out var entry)) delete(entry.Resource);
        _unusedSources.Clear();
    }
}
