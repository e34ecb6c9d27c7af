namespace Fenwaith.Tests;

/// <summary>One of several games in this process.</summary>
public sealed class Client : IsolatedGame
{
    private readonly Action<double> _step;
    private readonly Action _end;

    /// <param name="folder">The data folder. By default a temporary one.</param>
    /// <param name="hasContent">Whether the game has its vehicles, maps and screens.</param>
    /// <param name="server">The server on the game's command line.</param>
    /// <param name="hostKey">The host key on the command line, which makes the game a bot host.</param>
    /// <param name="vehicle">The vehicle on the command line.</param>
    public Client(int seed, string folder = "", bool hasContent = false, string server = "", string hostKey = "", string vehicle = "")
    {
        _step = Own<Action<double>>(ClientActions.Step);
        _end = Own<Action>(ClientActions.End);
        Own<Action<Action<string, string>>>(ClientActions.ReportErrorsTo)(LoggedErrorsFailAttribute.AddError);
        Own<Action<int, string, bool, string, string, string>>(ClientActions.Start)(seed, folder, hasContent, server, hostKey, vehicle);
    }

    /// <summary>Runs one frame.</summary>
    public void Step(double seconds) => _step(seconds);

    public override void Dispose()
    {
        _end();
        base.Dispose();
    }
}

/// <summary>The code that runs inside a game's own context.</summary>
internal static class ClientActions
{
    private static GameHost? _game;

    public static void Start(int seed, string folder, bool hasContent, string server, string hostKey, string vehicle) =>
        _game = GameHost.Start(new()
        {
            Seed = seed,
            DataFolder = folder == "" ? null : folder,
            Options = server == "" ? [] : new() { ["server"] = server, [Game.MenuAiManager.KeyOption] = hostKey, ["vehicle"] = vehicle },
            Content = hasContent ? WholeGame.Content : [],
        });

    public static void ReportErrorsTo(Action<string, string> hear)
    {
        Log.Failed -= hear; // in case an earlier client used this context
        Log.Failed += hear;
    }

    public static void Press(Key key) => _game!.Press(key);
    public static void Release(Key key) => _game!.Release(key);
    public static void Step(double seconds) => _game!.Advance(seconds, seconds);
    public static void End() => _game!.Dispose();
}
