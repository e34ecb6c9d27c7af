using Fenwaith.Net;

namespace Fenwaith.Game;

// The moment when the battle starts on all clients. The first proposed time that leaves everyone long enough to arrive is accepted.
public sealed partial class GameNetManager
{
    /// <summary>Seconds on the clock that all players of the room share.</summary>
    public double GameStartTime { get; private set; }
    public bool IsGameStartCountDownActivated { get; private set; }

    /// <summary>Proposes a start time. It applies when the room announces it.</summary>
    public static void ProposeStart(double gameStartTime) => GameNetwork.Client.Write(RoomKeys.StartsAt, gameStartTime);

    public void SetGameStartTime(double gameStartTime)
    {
        GameStartTime = gameStartTime;
        IsGameStartCountDownActivated = true;
    }

    /// <summary>Seconds until the start.</summary>
    public float GetStartCountDown() => (float)Math.Max(0, GameStartTime - GameNetwork.GetTime());
    public bool ShouldBeGameStarted() => IsGameStartCountDownActivated && GameNetwork.GetTime() >= GameStartTime;
    public float GetGameTimeElapsed() => (float)(GameNetwork.GetTime() - GameStartTime);

    /// <summary>Takes over the start time, also if it was set while this client was disconnected or loading the map.</summary>
    private void ReadStartTime(IReadOnlyDictionary<string, Value> told)
    {
        if (told.TryGetValue(RoomKeys.StartsAt, out var time)) SetGameStartTime(time.Double);
    }
}
