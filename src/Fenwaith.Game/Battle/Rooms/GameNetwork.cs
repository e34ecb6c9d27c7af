namespace Fenwaith.Game;

/// <summary>Where components find the game's network session. They pass it on to what they create.</summary>
public static partial class GameNetwork
{
    static GameNetwork() => GameHost.GameStarting += static () => Session.Reset();

    public static NetworkSession Session { get; } = new();
}
