namespace Fenwaith.Net;

/// <summary>The pending announcements of new chat messages, one for each crowded menu.</summary>
internal sealed class ChatAnnouncements
{
    /// <summary>Minimum interval between announcements of new messages in a crowded room.</summary>
    /// <remarks>Clients fetch all of them at once.</remarks>
    private const double IntervalSeconds = 0.5;

    private readonly Dictionary<ServerRoom, ChatAnnouncement> _pending = [];
    private double _nextTime;

    /// <summary>Adds a call that announces a new message, or merges it with the pending one.</summary>
    public void Add(ServerRoom menuRoom, MenuCall call)
    {
        var isPending = _pending.TryGetValue(menuRoom, out var announcement);
        _pending[menuRoom] = isPending ? announcement.Merge(call) : new(call, OnlyWriter: call.Caller);
    }

    /// <summary>Removes and returns all announcements, unless the last ones were too recent.</summary>
    public KeyValuePair<ServerRoom, ChatAnnouncement>[] TakeDue(double now)
    {
        if (_pending.Count == 0 || now < _nextTime) return [];
        _nextTime = now + IntervalSeconds;
        var announcements = _pending.ToArray();
        _pending.Clear();
        return announcements;
    }

    /// <summary>Removes and returns the pending announcement if it is this client's call.</summary>
    public ChatAnnouncement? TryTake(ServerRoom menuRoom, ClientSession caller)
    {
        var isPending = _pending.TryGetValue(menuRoom, out var announcement);
        if (!isPending || announcement.Call.Caller != caller) return null;
        _pending.Remove(menuRoom);
        return announcement;
    }
}

/// <summary>One call that announces all chat messages of the last moment.</summary>
/// <param name="Call">
/// The call of one of the writers. They take turns, because clients ignore calls from players they have blocked.
/// </param>
/// <param name="OnlyWriter">The writer of all messages, who doesn't need the call; null if there are several.</param>
internal readonly record struct ChatAnnouncement(MenuCall Call, ClientSession? OnlyWriter)
{
    public ChatAnnouncement Merge(MenuCall newCall) => new(
        Call: newCall.QueuePosition < Call.QueuePosition ? newCall : Call,
        OnlyWriter: newCall.Caller == OnlyWriter ? OnlyWriter : null);
}
