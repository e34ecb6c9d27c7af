namespace Fenwaith.Tests;

/// <summary>One of several game clients in this process.</summary>
public sealed class Client : GameCopy
{
    private readonly Action<double> _step;
    private readonly Action _end;

    /// <param name="folder">For its files; none: a temporary one.</param>
    /// <param name="hasContent">It knows the game's vehicles, maps and screens.</param>
    /// <param name="server">What its player names on the command line.</param>
    /// <param name="hostKey">It is a bot host.</param>
    /// <param name="vehicle">Also from the command line.</param>
    public Client(int seed, string folder = "", bool hasContent = false, string server = "", string hostKey = "", string vehicle = "")
    {
        _step = Own<Action<double>>(ClientSide.Step);
        _end = Own<Action>(ClientSide.End);
        Own<Action<Action<string, string>>>(ClientSide.TellErrors)(LoggedErrorsFailAttribute.Hear);
        Own<Action<int, string, bool, string, string, string>>(ClientSide.Start)(seed, folder, hasContent, server, hostKey, vehicle);
    }

    /// <summary>One frame.</summary>
    public void Step(double seconds) => _step(seconds);

    public override void Dispose()
    {
        _end();
        base.Dispose();
    }
}

/// <summary>What runs inside a client's own context.</summary>
internal static class ClientSide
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

    public static void TellErrors(Action<string, string> hear)
    {
        Log.Failed -= hear; // an earlier client may have been here
        Log.Failed += hear;
    }

    public static void Press(Key key) => _game!.Press(key);
    public static void Release(Key key) => _game!.Release(key);
    public static void Step(double seconds) => _game!.Advance(seconds, seconds);
    public static void End() => _game!.Dispose();
}
