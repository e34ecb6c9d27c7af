namespace Fenwaith.Net;

/// <summary>The first byte of each record; a message holds one or more of them.</summary>
internal enum RecordKind : byte
{
    // Client to server.
    Hello = 1, SetName,
    Create, Join, JoinOrCreate, JoinRandom, JoinRandomOrCreate, Leave,
    Bye, Write, Instantiate, Call, AskOwner, GiveOwner, Ping, Bequeath,

    // Both ways.
    State = 64,

    // Server to client.
    Welcome = 128, Refused, NameChanged,
    Joined, Failed, Left, PlayerJoined, PlayerLeft,
    Changed, Created, Called, OwnerAsked, OwnerIs, Pong,

    // Notes that a client leaves for itself, so that they come in order with what the server sent.
    Ended = 192, NotNow,
}
