namespace Fenwaith.Net;

/// <summary>Why a room could not be made or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>
    /// The client can't join a room now: it is already in one, isn't connected, or may not create one with such properties.
    /// </summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
