namespace Fenwaith.Net;

internal sealed class RecurringTimer(double intervalSeconds)
{
    private double _dueTime;

    /// <summary>If the task is due, returns true and starts waiting for the next time. Small delays don't add up.</summary>
    public bool TryRestart(double now)
    {
        if (now < _dueTime) return false;
        var nextTime = _dueTime + intervalSeconds;
        _dueTime = nextTime > now ? nextTime : now + intervalSeconds;
        return true;
    }
}
