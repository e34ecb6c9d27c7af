using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A component of a node that exists on every client in the room.</summary>
public interface INetObject
{
    /// <summary>
    /// Called once, before the component starts. The network view connects the component to its counterparts on the other clients.
    /// </summary>
    void OnAttachedToView(NetView view);
}
