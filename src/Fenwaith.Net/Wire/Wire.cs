namespace Fenwaith.Net;

/// <summary>
/// Constants and limits of the protocol between clients and the room server. A client that exceeds a limit is disconnected, unless the
/// limit's comment says otherwise.
/// </summary>
public static class Wire
{
    /// <summary>The protocol's version. Increase it with every change that older clients or servers would misunderstand.</summary>
    public const int ProtocolVersion = 4;

    /// <summary>Only clients with the same text meet in a room. The server also sends it to clients as the newest version.</summary>
    public const string NetVersion = "2018091802";

    public const int MaxTextBytes = 16 * 1024;
    public const int MaxMessageBytes = 64 * 1024;
    public const int MaxKeyLength = 32;
    public const int MaxNameBytes = 256;
    public const int MaxStateBytes = 512;

    /// <summary>The most properties in one write, values in a search for a room, and keys of a room that searches can use.</summary>
    public const int MaxRoomProperties = 512, MaxSearchKeys = 8, MaxLobbyKeys = 32;

    /// <summary>
    /// The most players in any room, even when its creator sets no limit. Everything that one player sends goes to all others, so a crowd
    /// would be expensive. Battles have half as many.
    /// </summary>
    public const int MaxRoomPlayers = 24;

    /// <summary>The chat room that everybody in the menu joins, which is why it has more places.</summary>
    public const string LobbyRoom = "all_chat_room";
    public const int MaxLobbyPlayers = 5000;

    /// <summary>
    /// The remote call that announces a new line in the public chat. The other clients then fetch the line from the backend.
    /// </summary>
    public const string ChatLineCall = "SendAllChatMessage";

    /// <summary>Prefix of the names of rooms for clan wars.</summary>
    public const string WarRoomPrefix = "war ";

    /// <summary>
    /// The most bytes that one player, and all twelve players, may write into a room's properties. Only the player who exceeds the limit is
    /// refused; the others can still write.
    /// </summary>
    public const int MaxPlayerBytes = 16 * 1024, MaxRoomBytes = 12 * MaxPlayerBytes;

    /// <summary>
    /// The largest description of a new object in bytes, and the most objects of one player and of a room. A player brings a vehicle and up
    /// to eleven bots.
    /// </summary>
    public const int MaxObjectBytes = 4 * 1024, MaxPlayerObjects = 16, MaxRoomObjects = 12 * MaxPlayerObjects;

    /// <summary>
    /// The remote call with which a vehicle reports a hit. Its arguments are the vehicle's own view, the target's view, and the hit points
    /// that the hit takes.
    /// </summary>
    public const string HitCall = "RPC_EnemyIsHit";

    /// <summary>The most bytes of an unreliable message, which has to fit into one datagram.</summary>
    public const int MaxUnreliableBytes = 1000;

    /// <summary>
    /// Ids below this belong to views that are placed in scenes. A player's own ids begin at the player's number times this.
    /// </summary>
    public const int ViewsPerPlayer = 1000;

    /// <summary>Clients may only create objects from templates below this path.</summary>
    public const string ObjectPathPrefix = "UNITS/";
}
