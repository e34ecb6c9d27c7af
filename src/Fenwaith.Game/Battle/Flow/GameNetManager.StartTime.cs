using Fenwaith.Net;

namespace Fenwaith.Game;

// Agrees with the other clients on a start time. The server accepts the first proposal that leaves everyone enough time to arrive.
public sealed partial class GameNetManager
{
    /// <summary>When the battle starts, in seconds on the clock that all clients in the room share.</summary>
    public double GameStartTime { get; private set; }
    public bool IsGameStartCountDownActivated { get; private set; }

    /// <summary>Proposes a start time. It takes effect once the room announces it.</summary>
    public static void ProposeStartTime(double gameStartTime) => GameNetwork.Client.Write(RoomKeys.StartsAt, gameStartTime);

    public void SetGameStartTime(double gameStartTime)
    {
        GameStartTime = gameStartTime;
        IsGameStartCountDownActivated = true;
    }

    /// <summary>Seconds until the battle starts.</summary>
    public float GetStartCountDown() => (float)Math.Max(0, GameStartTime - GameNetwork.GetTime());
    public bool ShouldBeGameStarted() => IsGameStartCountDownActivated && GameNetwork.GetTime() >= GameStartTime;
    public float GetGameTimeElapsed() => (float)(GameNetwork.GetTime() - GameStartTime);

    /// <summary>
    /// Reads the start time from the room's properties. It may have been set while this client was disconnected or loading the map.
    /// </summary>
    private void ReadStartTime(IReadOnlyDictionary<string, Value> properties)
    {
        if (properties.TryGetValue(RoomKeys.StartsAt, out var startTime)) SetGameStartTime(startTime.Double);
    }
}
