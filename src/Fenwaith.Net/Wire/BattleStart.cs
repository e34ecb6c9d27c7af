namespace Fenwaith.Net;

/// <summary>
/// Rules for when a battle begins: at once when players and bots have taken all places, otherwise after a while with free places. Any
/// client in the room may announce the start, and the server checks that it is allowed. All times are seconds.
/// </summary>
public static class BattleStart
{
    /// <summary>
    /// Time for other players to join before bots take the free places. It is enough for friends who press Play together, and nobody waits
    /// long.
    /// </summary>
    public const int SecondsToBots = 15;

    /// <summary>
    /// Bots come at once when everybody who is online is already waiting in the room. For this long, a player who has gone offline still
    /// counts as online, and friends are expected to follow a player who has just come online.
    /// </summary>
    public const int OnlineGraceSeconds = 300;

    /// <summary>
    /// How long a player still counts as online after leaving a battle. They are disconnected while they read the results, and may join the
    /// next battle from there.
    /// </summary>
    public const int ResultsGraceSeconds = 1800;

    /// <summary>
    /// After this time a battle begins with free places if it has enough players. That is for clan wars, which have no bots, and for rooms
    /// whose bots failed to come. In a war the time counts from the first player's arrival, so that everybody sees the same countdown, and
    /// one player is enough.
    /// </summary>
    public const int StartGameWithMinPlayersInTime = 55, MinPlayersForGame = 2;

    /// <summary>
    /// A player who joins a clan war that is overdue waits this long for the others: everybody may have lost the connection, and each
    /// client reconnects on its own.
    /// </summary>
    public const int ReconnectWaitSeconds = 15;

    /// <summary>A platoon's players join under their plain nicks. The others wait this long for them to announce their vehicles.</summary>
    public const int VehicleWaitSeconds = 5;

    /// <summary>After this time any player does what the room's master should have done.</summary>
    public const int HowLongWaitForSlowMaster = 3;

    /// <param name="waiting">The number of players and bots in the room.</param>
    /// <param name="places">The room's maximum number of players.</param>
    public static bool IsFull(int waiting, int places) => waiting >= Math.Min(places, RoomKeys.Players);
}
