namespace Fenwaith.Net;

internal sealed class BoundMethod(RemoteMethod method, object behaviour)
{
    private readonly CallRateLimit _rateLimit = new(method.MaxCallsPerSecond);

    /// <summary>Counts a call towards its caller's limit. Returns false if the caller has already made too many.</summary>
    public bool TryCount(in CallInfo info)
    {
        var callerId = info.Sender?.Id ?? 0; // all callers who have left the room share a limit
        return _rateLimit.TryCount(callerId, info.Time);
    }

    public bool TryInvoke(Value[] arguments, CallInfo info) => method.TryInvoke(behaviour, arguments, info);
}

/// <summary>Limits how many calls per second each caller can make. After a lag, the calls of several seconds can arrive at once.</summary>
/// <remarks>With a limit of ten calls per second, each call uses up a tenth of a second. Time older than the longest lag is lost.</remarks>
internal sealed class CallRateLimit(double maxCallsPerSecond)
{
    private const double MaxLagSeconds = 5;

    private readonly Dictionary<int, double> _usedUntilByCaller = []; // the time until which each caller has used it up

    public bool TryCount(int callerId, double now)
    {
        var usedUntil = _usedUntilByCaller.GetValueOrDefault(callerId);
        var hasServerRestarted = usedUntil > now; // its clock may be behind then
        if (hasServerRestarted) usedUntil = 0;
        var newUsedUntil = Math.Max(usedUntil, now - MaxLagSeconds) + 1 / maxCallsPerSecond;
        if (newUsedUntil > now) return false;
        _usedUntilByCaller[callerId] = newUsedUntil;
        return true;
    }
}
