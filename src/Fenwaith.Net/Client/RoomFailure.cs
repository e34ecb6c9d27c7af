namespace Fenwaith.Net;

/// <summary>Why a room could not be created or joined.</summary>
public enum RoomFailure : byte
{
    /// <summary>The client is already in a room, isn't connected, or may not create a room with these properties.</summary>
    NotNow,
    NameTaken,
    NoSuchRoom,
    Full,
    Closed,
    NoMatch,
}
