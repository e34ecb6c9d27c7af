namespace Fenwaith.Game;

/// <summary>Where components find the game's <see cref="NetworkSession"/>. They pass it on to the classes that they create.</summary>
public static partial class GameNetwork
{
    static GameNetwork() => GameHost.GameStarting += static () => Session.Reset();

    public static NetworkSession Session { get; } = new();
}
