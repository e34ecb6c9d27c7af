namespace Fenwaith.Tests;

/// <summary>A game client with its own static fields. Several clients can run in the same process.</summary>
public sealed class Client : IsolatedGame
{
    private readonly Action<double> _runFrame;
    private readonly Action _endGame;

    /// <param name="dataFolder">The data folder. If it is empty, the game uses a temporary one.</param>
    /// <param name="hasContent">Whether the game has its vehicles, maps and screens, or only the engine.</param>
    /// <param name="serverAddress">The server address on the game's command line.</param>
    /// <param name="hostKey">The host key on the game's command line. With a key, the game provides bots for other players.</param>
    /// <param name="vehicleName">The vehicle name on the game's command line.</param>
    public Client(
        int seed, string dataFolder = "", bool hasContent = false, string serverAddress = "", string hostKey = "", string vehicleName = "")
    {
        _runFrame = BindToGame<Action<double>>(ClientActions.RunFrame);
        _endGame = BindToGame<Action>(ClientActions.EndGame);
        BindToGame<Action<Action<string, string>>>(ClientActions.ReportErrorsTo)(LoggedErrorsFailAttribute.AddError);
        BindToGame<Action<int, string, bool, string, string, string>>(ClientActions.StartGame)
            (seed, dataFolder, hasContent, serverAddress, hostKey, vehicleName);
    }

    /// <summary>Runs one frame.</summary>
    public void RunFrame(double seconds) => _runFrame(seconds);

    public override void Dispose()
    {
        _endGame();
        base.Dispose();
    }
}

/// <summary>Static methods that <see cref="Client"/> calls inside its game, where they see that game's static fields.</summary>
internal static class ClientActions
{
    private static GameHost? _game;

    public static void StartGame(int seed, string dataFolder, bool hasContent, string serverAddress, string hostKey, string vehicleName) =>
        _game = GameHost.Start(new()
        {
            Seed = seed,
            DataFolder = dataFolder == "" ? null : dataFolder,
            Options = serverAddress == ""
                ? []
                : new() { ["server"] = serverAddress, [Game.MenuAiManager.HostKeyOption] = hostKey, ["vehicle"] = vehicleName },
            Assemblies = hasContent ? GameAssemblies.Content : [],
        });

    public static void ReportErrorsTo(Action<string, string> onError)
    {
        Log.ErrorLogged -= onError; // an earlier client in this context may have added the same handler
        Log.ErrorLogged += onError;
    }

    public static void PressKey(Key key) => _game!.Press(key);
    public static void ReleaseKey(Key key) => _game!.Release(key);
    public static void RunFrame(double seconds) => _game!.Advance(seconds, seconds);
    public static void EndGame() => _game!.Dispose();
}
