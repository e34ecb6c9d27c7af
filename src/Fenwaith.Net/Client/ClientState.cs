namespace Fenwaith.Net;

public enum ClientState
{
    Disconnected,
    Connecting,

    /// <summary>Connected, in no room.</summary>
    Master,

    /// <summary>As <see cref="Master"/>, reached by joining the lobby automatically.</summary>
    Lobby,
    Joining,
    Room,
    Leaving,
    Disconnecting,
}
