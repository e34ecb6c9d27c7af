namespace Fenwaith.Tests;

/// <summary>A game client that runs in the same process as others, with static fields of its own.</summary>
public sealed class Client : IsolatedGame
{
    private readonly Action<double> _step;
    private readonly Action _end;

    /// <param name="folder">The data folder. If it is empty, the game uses a temporary one.</param>
    /// <param name="hasContent">Whether the game has its vehicles, maps and screens, or only the engine.</param>
    /// <param name="server">The server address on the game's command line.</param>
    /// <param name="hostKey">The host key on the game's command line. With a key, the game provides bots for other players.</param>
    /// <param name="vehicle">The vehicle name on the game's command line.</param>
    public Client(
        int seed, string folder = "", bool hasContent = false, string server = "", string hostKey = "", string vehicle = "")
    {
        _step = Own<Action<double>>(ClientActions.Step);
        _end = Own<Action>(ClientActions.End);
        Own<Action<Action<string, string>>>(ClientActions.ReportErrorsTo)(LoggedErrorsFailAttribute.AddError);
        Own<Action<int, string, bool, string, string, string>>(ClientActions.Start)
            (seed, folder, hasContent, server, hostKey, vehicle);
    }

    /// <summary>Runs one frame.</summary>
    public void Step(double seconds) => _step(seconds);

    public override void Dispose()
    {
        _end();
        base.Dispose();
    }
}

/// <summary>Static methods that <see cref="Client"/> calls inside its game, where they see that game's static fields.</summary>
internal static class ClientActions
{
    private static GameHost? _game;

    public static void Start(int seed, string folder, bool hasContent, string server, string hostKey, string vehicle) =>
        _game = GameHost.Start(new()
        {
            Seed = seed,
            DataFolder = folder == "" ? null : folder,
            Options = server == ""
                ? []
                : new() { ["server"] = server, [Game.MenuAiManager.KeyOption] = hostKey, ["vehicle"] = vehicle },
            Content = hasContent ? WholeGame.Content : [],
        });

    public static void ReportErrorsTo(Action<string, string> hear)
    {
        Log.Failed -= hear; // an earlier client in this context may have added the same handler
        Log.Failed += hear;
    }

    public static void Press(Key key) => _game!.Press(key);
    public static void Release(Key key) => _game!.Release(key);
    public static void Step(double seconds) => _game!.Advance(seconds, seconds);
    public static void End() => _game!.Dispose();
}
