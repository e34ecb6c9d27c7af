namespace Fenwaith.Game;

/// <summary>Makes a client wait for the room's response to a request, for at most a second, before it repeats that.</summary>
internal sealed class ResponseWait
{
    private const double MaxSeconds = 1;
    private double _deadline;

    public bool IsOver => Clock.Now >= _deadline;
    public void Begin() => _deadline = Clock.Now + MaxSeconds;

    /// <summary>Begins to wait, unless the client is still waiting for the response to an earlier request.</summary>
    public bool TryBegin()
    {
        if (!IsOver) return false;
        Begin();
        return true;
    }

    /// <summary>Called when the room has responded.</summary>
    public void End() => _deadline = 0;
}
