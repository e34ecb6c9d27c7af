namespace Fenwaith.Net;

/// <summary>Constants of the protocol between clients and the room server, and its limits.</summary>
/// <remarks>A client that exceeds a limit is disconnected, unless the limit's comment says otherwise.</remarks>
public static class Protocol
{
    // ---- Versions ----

    /// <summary>The protocol's version. Increase it with every change that older ones would misunderstand.</summary>
    public const int Version = 4;

    /// <summary>The client's version. Only clients with the same one can meet.</summary>
    /// <remarks>The server also reports it as the newest one.</remarks>
    public const string ClientVersion = "2018091802";

    // ---- Messages ----

    public const int MaxMessageBytes = 64 * 1024; // maximum length of a message, which can contain several records

    /// <summary>Maximum number of bytes in an unreliable message, which has to fit into one datagram.</summary>
    public const int MaxUnreliableBytes = 1000;

    /// <summary>Maximum length of a text or an array of bytes, unless there is a lower limit for its content.</summary>
    public const int MaxTextBytes = 16 * 1024;
    public const int MaxNameBytes = 256;

    // ---- Rooms ----

    /// <summary>Maximum number of players in a room. Each one adds traffic for all others.</summary>
    public const int MaxRoomPlayers = 24;
    public const string LobbyRoom = "all_chat_room";

    /// <summary>Maximum number of players in the menu's chat room, which may be much larger than other rooms.</summary>
    public const int MaxLobbyPlayers = 5000;
    public const string WarRoomPrefix = "war ";
    public const int MaxLobbyKeys = 32; // maximum number of properties of a room that searches may ask for
    public const int MaxSearchKeys = 8; // maximum number of property values that a search for a room may ask for

    // ---- Room properties ----

    public const int MaxKeyLength = 32;
    public const int MaxRoomProperties = 512; // maximum number of properties that a client may write at once

    /// <summary>Maximum size of all room properties that one player has written. Further writes are ignored.</summary>
    public const int MaxPlayerPropertyBytes = 16 * 1024;

    /// <summary>Maximum number of bytes of all properties of a room. Further writes are ignored.</summary>
    public const int MaxRoomPropertyBytes = 12 * MaxPlayerPropertyBytes;

    // ---- Networked objects ----

    public const string ObjectPathPrefix = "UNITS/"; // clients may only create objects from templates below this path

    /// <summary>Maximum number of bytes in a new object's description. Larger objects are ignored.</summary>
    public const int MaxObjectBytes = 4 * 1024;

    /// <summary>Maximum number of objects per player, such as a vehicle and bots. More are ignored.</summary>
    public const int MaxPlayerObjects = 16;

    /// <summary>Maximum number of objects in a room. Further ones are ignored.</summary>
    public const int MaxRoomObjects = 12 * MaxPlayerObjects;
    public const int MaxStateBytes = 512;

    // ---- Remote calls. Their names are those of the game's methods. ----

    /// <summary>Reports a hit. The arguments are the vehicle's view, the target's view, and the damage.</summary>
    public const string HitCall = "RPC_EnemyIsHit";

    /// <summary>Announces a new public chat message. The other clients then fetch it from the backend.</summary>
    public const string ChatLineCall = "SendAllChatMessage";

    /// <summary>Stands for all other clients in the room, in place of the id of the player who is called.</summary>
    internal const int AllOthers = 0;
}
