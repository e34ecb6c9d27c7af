using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>For tests that need no scene: a game in an empty one, which still has what every scene of the game has.</summary>
internal static class TestGame
{
    public static GameHost Start(GameOptions? options = null)
    {
        var game = GameHost.Start(options);
        Scenes.Root.Add(BackEnd());
        return game;
    }

    /// <summary>Sends the game's requests. Without a server it is silent.</summary>
    public static Node BackEnd() => new("BackEndManager") { new BackEndManager() };
}
