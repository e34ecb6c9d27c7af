namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected, but not in a room.</summary>
    Master,

    /// <summary>Like <see cref="Master"/>, after joining the lobby automatically.</summary>
    Lobby,
    Joining,
    Room,
    Leaving,
    Disconnecting,
}
