using Fenwaith.Net;

namespace Fenwaith.Game;

// The moment in which the battle starts everywhere: the room keeps the first proposal that leaves everybody the time to come.
public sealed partial class GameNetManager
{
    /// <summary>Seconds on the clock that all players of the room share.</summary>
    public double GameStartTime { get; private set; }
    public bool IsGameStartCountDownActivated { get; private set; }

    /// <summary>Proposes a start to everybody. It counts when the room tells it.</summary>
    public static void ProposeStart(double gameStartTime) => GameNetwork.Client.Write(RoomKeys.StartsAt, gameStartTime);

    public void SetGameStartTime(double gameStartTime)
    {
        GameStartTime = gameStartTime;
        IsGameStartCountDownActivated = true;
    }

    /// <summary>Seconds left.</summary>
    public float GetStartCountDown() => (float)Math.Max(0, GameStartTime - GameNetwork.GetTime());
    public bool ShouldBeGameStarted() => IsGameStartCountDownActivated && GameNetwork.GetTime() >= GameStartTime;
    public float GetGameTimeElapsed() => (float)(GameNetwork.GetTime() - GameStartTime);

    /// <summary>Whoever was away or still loaded the map finds it in the room.</summary>
    private void FollowStart(IReadOnlyDictionary<string, Value> told)
    {
        if (told.TryGetValue(RoomKeys.StartsAt, out var time)) SetGameStartTime(time.Double);
    }
}
