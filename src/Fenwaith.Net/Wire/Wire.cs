namespace Fenwaith.Net;

/// <summary>What both ends agree on. A client over one of these limits is turned out, unless it says something else.</summary>
public static class Wire
{
    /// <summary>Grows whenever the two ends would misunderstand each other.</summary>
    public const int Protocol = 4;

    /// <summary>Only games with the same text meet in a room, and the server tells them which is the newest.</summary>
    public const string NetVersion = "2018091802";

    public const int TextBytes = 16 * 1024;
    public const int MessageBytes = 64 * 1024;
    public const int KeyLength = 32;
    public const int NameBytes = 256;
    public const int StateBytes = 512;

    /// <summary>Properties that are written at once, and values that a search for a room may ask for.</summary>
    public const int RoomProperties = 512, SearchKeys = 8, LobbyKeys = 32;

    /// <summary>
    /// In any room, also when its maker names no limit. All that one says goes to all others,
    /// so a crowd would be dear; battles have half of it.
    /// </summary>
    public const int RoomPlayers = 24;

    /// <summary>Everybody who is in the menu meets there, so it has more places.</summary>
    public const string LobbyRoom = "all_chat_room";
    public const int LobbyPlayers = 5000;

    /// <summary>What a game calls there when its player has said something to everybody. The others fetch it.</summary>
    public const string LineCall = "SendAllChatMessage";

    /// <summary>With this begin the names of rooms where two clans have their war.</summary>
    public const string WarRooms = "war ";

    /// <summary>What one player may write into a room, and what twelve may: who writes more is refused, and the others are not.</summary>
    public const int PlayerBytes = 16 * 1024, RoomBytes = 12 * PlayerBytes;

    /// <summary>The same for objects. A player brings a vehicle and up to eleven bots.</summary>
    public const int ObjectBytes = 4 * 1024, PlayerObjects = 16, RoomObjects = 12 * PlayerObjects;

    /// <summary>By this call a vehicle tells what it has hit: its own view, the other one's, and the hit points that it takes.</summary>
    public const string HitCall = "RPC_EnemyIsHit";

    /// <summary>An unreliable message must fit into one datagram.</summary>
    public const int LooseBytes = 1000;

    /// <summary>Ids below belong to views that are placed in scenes; above, a player's number times this begins its own.</summary>
    public const int ViewsOfPlayer = 1000;

    /// <summary>Only templates below this path may be made in a room.</summary>
    public const string ObjectPaths = "UNITS/";
}
