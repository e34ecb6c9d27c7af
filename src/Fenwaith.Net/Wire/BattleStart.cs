namespace Fenwaith.Net;

/// <summary>Rules for when a battle begins: once all slots are taken, or after a maximum waiting time. Times are in seconds.</summary>
public static class BattleStart
{
    /// <summary>How long other players can join before bots fill the free slots. Enough for friends who press Play together.</summary>
    public const int BotDelaySeconds = 15;

    /// <summary>How long players still count as online after disconnecting. Bots join at once if everybody online is in the room.</summary>
    public const int OnlineGraceSeconds = 300;

    /// <summary>How long players still count as online after a battle, because they are offline while they read the results.</summary>
    public const int ResultsGraceSeconds = 1800;

    /// <summary>
    /// The maximum waiting time, after which a battle begins even if some slots are still free. Used for clan wars, which have no bots, and
    /// for rooms whose bots failed to join. In a war, the time counts from the first player's arrival, so that everybody sees the same
    /// countdown.
    /// </summary>
    public const int StartGameWithMinPlayersInTime = 55;

    /// <summary>The minimum number of players for a battle with free slots. In a clan war, one player is enough.</summary>
    public const int MinPlayersForGame = 2;

    /// <summary>How long a player who joins a clan war late waits for others, who may be reconnecting too.</summary>
    public const int ReconnectWaitSeconds = 15;

    /// <summary>How long players wait for a platoon to announce its vehicles. Until then, they only see its players' nicks.</summary>
    public const int VehicleWaitSeconds = 5;

    /// <summary>The time after which any player takes over a task that the room's master should have done.</summary>
    public const int HowLongWaitForSlowMaster = 3;

    public static bool IsFull(int participantCount, int maxPlayers) => participantCount >= Math.Min(maxPlayers, RoomKeys.MaxParticipants);
}
