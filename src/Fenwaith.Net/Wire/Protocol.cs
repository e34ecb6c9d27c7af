namespace Fenwaith.Net;

/// <summary>
/// Constants and limits of the protocol between clients and the room server. A client that exceeds a limit is disconnected, unless the
/// limit's comment says otherwise.
/// </summary>
public static class Protocol
{
    /// <summary>The protocol's version. Increase it with every change that older clients or servers would misunderstand.</summary>
    public const int ProtocolVersion = 4;

    /// <summary>
    /// The client's version as a string. Only clients with the same version can meet in a room. The server also reports it to clients as
    /// the newest version.
    /// </summary>
    public const string NetVersion = "2018091802";

    public const int MaxTextBytes = 16 * 1024;
    public const int MaxMessageBytes = 64 * 1024;
    public const int MaxKeyLength = 32;
    public const int MaxNameBytes = 256;
    public const int MaxStateBytes = 512;

    /// <summary>Maximum number of room properties that a client may write at once.</summary>
    public const int MaxRoomProperties = 512;

    /// <summary>Maximum number of property values that a search for a room may ask for.</summary>
    public const int MaxSearchKeys = 8;

    /// <summary>Maximum number of properties of a room that searches may ask for.</summary>
    public const int MaxLobbyKeys = 32;

    /// <summary>
    /// Maximum number of players in a room, even if its creator sets no limit. Everything that one player sends goes to all others, so
    /// large rooms are expensive. Battles have half as many.
    /// </summary>
    public const int MaxRoomPlayers = 24;

    /// <summary>The chat room that everybody in the menu joins.</summary>
    public const string LobbyRoom = "all_chat_room";

    /// <summary>Maximum number of players in the menu's chat room, which may be much larger than other rooms.</summary>
    public const int MaxLobbyPlayers = 5000;

    /// <summary>
    /// The remote call that announces a new message in the public chat. The other clients then fetch the message from the backend.
    /// </summary>
    public const string ChatLineCall = "SendAllChatMessage";

    /// <summary>Prefix of the names of rooms for clan wars.</summary>
    public const string WarRoomPrefix = "war ";

    /// <summary>
    /// Maximum number of bytes of room properties that one player may write. Writes beyond the limit are ignored, but the client isn't
    /// disconnected.
    /// </summary>
    public const int MaxPlayerPropertyBytes = 16 * 1024;

    /// <summary>
    /// Maximum number of bytes that all properties of a room may have. Writes beyond the limit are ignored, but the client isn't
    /// disconnected.
    /// </summary>
    public const int MaxRoomPropertyBytes = 12 * MaxPlayerPropertyBytes;

    /// <summary>
    /// Maximum number of bytes in the description of a new object. Larger objects aren't created, but the client isn't disconnected.
    /// </summary>
    public const int MaxObjectBytes = 4 * 1024;

    /// <summary>
    /// Maximum number of objects that one player may create in a room. A player needs a vehicle and up to eleven bots. Objects beyond the
    /// limit aren't created, but the client isn't disconnected.
    /// </summary>
    public const int MaxPlayerObjects = 16;

    /// <summary>Maximum number of objects in a room. Further ones aren't created, but the client isn't disconnected.</summary>
    public const int MaxRoomObjects = 12 * MaxPlayerObjects;

    /// <summary>
    /// The remote call with which a vehicle reports a hit. Its arguments are the vehicle's own view, the target's view, and the damage in
    /// hit points.
    /// </summary>
    public const string HitCall = "RPC_EnemyIsHit";

    /// <summary>Maximum number of bytes in an unreliable message, which has to fit into one datagram.</summary>
    public const int MaxUnreliableBytes = 1000;

    /// <summary>
    /// The number of view ids that each player has. A player's view ids begin at the player's id times this number. Lower view ids belong
    /// to views in scenes.
    /// </summary>
    public const int ViewIdsPerPlayer = 1000;

    /// <summary>Stands for everybody else in the room, in place of a player's id.</summary>
    internal const int Everybody = 0;

    /// <summary>Clients may only create objects from templates below this path.</summary>
    public const string ObjectPathPrefix = "UNITS/";

    /// <param name="viewNumber">How many objects the player has created in the room, including this one.</param>
    internal static int GetViewId(int playerId, int viewNumber) => playerId * ViewIdsPerPlayer + viewNumber;

    /// <summary>Whether the player may create an object with this view id.</summary>
    internal static bool IsViewIdOf(int playerId, int viewId) =>
        viewId / ViewIdsPerPlayer == playerId && viewId % ViewIdsPerPlayer != 0;
}
