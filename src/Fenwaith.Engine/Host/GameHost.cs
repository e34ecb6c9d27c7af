using System.Diagnostics;

namespace Fenwaith.Engine;

/// <summary>Runs the game in this process, in real time or, for tests, step by step.</summary>
public sealed partial class GameHost : IDisposable
{
    private const int DefaultFrameRate = 60;
    private const double DefaultFrameSeconds = 1.0 / DefaultFrameRate;

    private bool _hasQuit;

    /// <summary>Raised whenever a game starts, so that the game's own static state can be reset.</summary>
    public static event Action? GameStarting;

    private GameHost(GameOptions options) => Platform = options.Platform;

    internal static GameHost? Current { get; private set; }
    internal IPlatform? Platform { get; }

    /// <summary>The folder with this game's files. If two games run at once, each has its own.</summary>
    public string DataFolderPath { get; } = Storage.FolderPath;

    public static GameHost Start(GameOptions? options = null)
    {
        if (Current != null)
            throw new InvalidOperationException("A game is already running in this process. Dispose it first.");
        options ??= new GameOptions();
        if (options.Platform != null) Fonts.Prepare(); // in the background; without a window, they may never be needed
        EngineState.Reset(options); // also opens the data folder
        LoadContent(options);
        var game = Current = new GameHost(options);
        try { game.Platform?.Open(options.Width, options.Height); }
        catch
        {
            game.Dispose(); // unlocks the data folder, in case the caller tries again without a window
            throw;
        }
        Device.KeepFirstIdentity(); // only now is the graphics card known, which is part of it
        return game;
    }

    private static void LoadContent(GameOptions options)
    {
        var content = new GameContent(options.Assemblies);
        content.Register();
        foreach (var path in options.PathsToPrepare) Library.Prepare(path);
        GameStarting?.Invoke();
        LogFaults(content);
    }

    [Conditional("DEBUG")]
    private static void LogFaults(GameContent content)
    {
        foreach (var fault in content.FindFaults()) Log.Error(fault);
    }

    /// <summary>Runs frames (see GameHost.Frame.cs) until the program quits.</summary>
    public void Run()
    {
        using var quitSignals = new QuitSignals();
        Clock.FollowRealTime();
        var hasOpenedScene = true;
        while (!App.IsQuitting)
        {
            var startTimestamp = Stopwatch.GetTimestamp();
            // The first frame of a scene always has the same length, however long loading took.
            hasOpenedScene = RunFrame(hasOpenedScene ? DefaultFrameSeconds : null);
            if (Platform == null) SleepUntil(startTimestamp + Stopwatch.Frequency / DefaultFrameRate);
        }
        Quit();
    }

    /// <summary>Limits the frame rate when there is no window, because there is no display to wait for.</summary>
    private static void SleepUntil(long timestamp)
    {
        var remaining = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), timestamp);
        if (remaining > TimeSpan.Zero) System.Threading.Thread.Sleep(remaining);
    }

    /// <summary>Runs the game for the given game time, as fast as possible.</summary>
    /// <param name="frameSeconds">Length of each frame in seconds.</param>
    public void Advance(double seconds, double frameSeconds = DefaultFrameSeconds)
    {
        const double tolerance = 1e-6; // rounding errors must not cause another frame
        for (var remaining = seconds; remaining > tolerance && !App.IsQuitting; remaining -= frameSeconds)
            RunFrame(Math.Min(frameSeconds, remaining));
        if (App.IsQuitting) Quit();
    }

    private void Quit()
    {
        if (_hasQuit) return;
        _hasQuit = true;
        App.RaiseQuitting();
        Scenes.CloseAll();
        Storage.Finish();
        Http.WaitForRequests();
    }

    public void Dispose()
    {
        if (Current != this) return;
        Quit();
        Sounds.Reset();
        Simulation.Reset();
        Platform?.Dispose();
        Storage.Close();
        Current = null;
    }
}
