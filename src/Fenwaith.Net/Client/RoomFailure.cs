namespace Fenwaith.Net;

/// <summary>Why a room could not be made or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>The client can't have this room now: it is in one, has no connection, or may not make one with such properties.</summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
