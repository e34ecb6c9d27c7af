namespace Fenwaith.Net;

/// <summary>What both ends agree on. A client over one of these limits is turned out.</summary>
public static class Wire
{
    /// <summary>Grows whenever the two ends would misunderstand each other.</summary>
    public const int Protocol = 1;

    public const int TextBytes = 16 * 1024;
    public const int MessageBytes = 64 * 1024;
    public const int KeyLength = 32;
    public const int NameBytes = 1024;
    public const int StateBytes = 512;
    public const int RoomProperties = 512;
    public const int RoomObjects = 64;

    /// <summary>An unreliable message must fit into one datagram.</summary>
    public const int LooseBytes = 1000;

    /// <summary>Ids below belong to views that are placed in scenes; above, a player's number times this begins its own.</summary>
    public const int ViewsOfPlayer = 1000;

    /// <summary>Only templates below this path may be made in a room.</summary>
    public const string ObjectPaths = "UNITS/";
}

/// <summary>The first byte of each record; a message holds one or more of them.</summary>
internal enum Record : byte
{
    // Client to server.
    Hello = 1, SetName, Create, Join, JoinOrCreate, JoinRandom, Leave, Bye, Write, Instantiate, Call, AskOwner, GiveOwner, Ping,

    // Both ways.
    State = 64,

    // Server to client.
    Welcome = 128, Refused, NameChanged, Joined, Failed, Left, PlayerJoined, PlayerLeft, Changed, Created, Called, OwnerAsked, OwnerIs, Pong,

    // Notes that a client leaves for itself, so that they come in order with what the server sent.
    Ended = 192, NotNow,
}
