namespace Fenwaith.Net;

/// <summary>The kind of a record, which is its first byte. A message holds one or more records.</summary>
internal enum RecordKind : byte
{
    // Records from client to server
    Hello = 1, SetName,
    Create, Join, JoinOrCreate, JoinRandom, JoinRandomOrCreate, Leave,
    Bye, Write, Instantiate, Call, RequestOwnership, TransferOwnership, Ping, AllowTakeover,

    // Records in both directions
    State = 64,

    // Records from server to client
    Welcome = 128, Refused, NameChanged,
    Joined, Failed, Left, PlayerJoined, PlayerLeft,
    Changed, Created, Called, OwnershipRequested, OwnerChanged, Pong,

    // Records that a client adds to its own inbox, so that they are handled in order with the server's.
    Ended = 192, NotNow,
}
