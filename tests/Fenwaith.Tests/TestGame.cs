using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Starts a game with an empty scene, which contains only the objects that every scene has.</summary>
internal static class TestGame
{
    public static GameHost StartGame(GameOptions? options = null)
    {
        var game = GameHost.Start(options);
        Scenes.Root.Add(CreateBackEnd());
        return game;
    }

    /// <summary>Creates the node that sends the game's requests to the server. Without a server, it sends nothing.</summary>
    public static Node CreateBackEnd() => new("BackEndManager") { new BackEndManager() };
}
