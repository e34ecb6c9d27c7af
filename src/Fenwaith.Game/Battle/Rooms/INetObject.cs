using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>A component of a node that all players of a room have.</summary>
public interface INetObject
{
    /// <summary>Called once, before the component starts: through the view it talks to its copies.</summary>
    void Joined(NetView view);
}
