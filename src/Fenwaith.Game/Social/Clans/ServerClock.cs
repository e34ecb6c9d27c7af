namespace Fenwaith.Game;

/// <summary>The current time according to the server, because this computer's clock may be wrong.</summary>
public sealed class ServerClock
{
    private TimeSpan _offset;

    public DateTime Now => Clock.Utc + _offset;

    public void Set(DateTime serverTime) => _offset = serverTime - Clock.Utc;
}
