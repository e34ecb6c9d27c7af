namespace Fenwaith.Net;

/// <summary>Constants and limits of the protocol. Who exceeds a limit is disconnected, unless its comment says otherwise.</summary>
public static class Protocol
{
    /// <summary>The protocol's version. Increase it with every change that older clients or servers would misunderstand.</summary>
    public const int Version = 4;

    /// <summary>The client's version. Only clients with the same one can meet. The server also reports it as the newest one.</summary>
    public const string ClientVersion = "2018091802";

    public const int MaxTextBytes = 16 * 1024;
    public const int MaxMessageBytes = 64 * 1024;

    /// <summary>Maximum length of a room property's key, in characters.</summary>
    public const int MaxKeyLength = 32;

    /// <summary>Maximum length of the name of a player, a room or a remote call.</summary>
    public const int MaxNameBytes = 256;

    /// <summary>Maximum length of the state of a networked object.</summary>
    public const int MaxStateBytes = 512;

    /// <summary>Maximum number of room properties that a client may write at once.</summary>
    public const int MaxRoomProperties = 512;

    /// <summary>Maximum number of property values that a search for a room may ask for.</summary>
    public const int MaxSearchKeys = 8;

    /// <summary>Maximum number of properties of a room that searches may ask for.</summary>
    public const int MaxLobbyKeys = 32;

    /// <summary>Maximum number of players in a room. Everything that one sends goes to all others, so it is expensive.</summary>
    public const int MaxRoomPlayers = 24;

    /// <summary>The chat room that everybody in the menu joins.</summary>
    public const string LobbyRoom = "all_chat_room";

    /// <summary>Maximum number of players in the menu's chat room, which may be much larger than other rooms.</summary>
    public const int MaxLobbyPlayers = 5000;

    /// <summary>The remote call that announces a new public chat message. The other clients then fetch it from the backend.</summary>
    public const string ChatLineCall = "SendAllChatMessage";

    /// <summary>Prefix of the names of rooms for clan wars.</summary>
    public const string WarRoomPrefix = "war ";

    /// <summary>Maximum number of bytes of room properties per player. Writes beyond the limit are ignored without a penalty.</summary>
    public const int MaxPlayerPropertyBytes = 16 * 1024;

    /// <summary>Maximum number of bytes of a room's properties. Writes beyond the limit are ignored without a penalty.</summary>
    public const int MaxRoomPropertyBytes = 12 * MaxPlayerPropertyBytes;

    /// <summary>Maximum number of bytes in a new object's description. Larger objects are ignored without a penalty.</summary>
    public const int MaxObjectBytes = 4 * 1024;

    /// <summary>Maximum number of objects per player: a vehicle, up to eleven bots, and some room. Others are ignored.</summary>
    public const int MaxPlayerObjects = 16;

    /// <summary>Maximum number of objects in a room. Further ones aren't created, but the client isn't disconnected.</summary>
    public const int MaxRoomObjects = 12 * MaxPlayerObjects;

    /// <summary>The remote call that reports a hit. Its arguments are the vehicle's view, the target's view, and the damage.</summary>
    public const string HitCall = "RPC_EnemyIsHit";

    /// <summary>Maximum number of bytes in an unreliable message, which has to fit into one datagram.</summary>
    public const int MaxUnreliableBytes = 1000;

    /// <summary>The number of view ids that each player has. Lower ids than this belong to views in scenes.</summary>
    public const int ViewIdsPerPlayer = 1000;

    /// <summary>Stands for everybody else in the room, in place of a player's id.</summary>
    internal const int AllOthers = 0;

    /// <summary>Clients may only create objects from templates below this path.</summary>
    public const string ObjectPathPrefix = "UNITS/";

    /// <param name="viewNumber">How many objects the player has created in the room, including this one.</param>
    internal static int GetViewId(int playerId, int viewNumber) => playerId * ViewIdsPerPlayer + viewNumber;

    /// <summary>Whether the player may create an object with this view id.</summary>
    internal static bool IsViewIdOf(int playerId, int viewId) =>
        viewId / ViewIdsPerPlayer == playerId && viewId % ViewIdsPerPlayer != 0;
}
