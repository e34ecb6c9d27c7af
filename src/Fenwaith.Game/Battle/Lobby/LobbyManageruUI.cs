namespace Fenwaith.Game;

/// <summary>Gathers players for a battle. Until it does, <see cref="QuickBattle"/> stands in its place.</summary>
public sealed class LobbyManageruUI : Component
{
    /// <summary>The lobby has already moved to the server for slow connections.</summary>
    public static bool IsBadPing => false;

    public static LobbyManageruUI? Instance => null;

    public void ConnectToBadPingServer() => StillToCome.Tell(nameof(LobbyManageruUI));
}
