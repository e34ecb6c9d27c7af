namespace Fenwaith.Net;

/// <summary>Why a room could not be made or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>The client can't ask for a room now: it has one, or no connection.</summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
