using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>Runs the game in this process, either in real time or at a pace that the caller controls, such as a test.</summary>
public sealed partial class GameHost : IDisposable
{
    private static GameHost? _current;

    private readonly IPlatform? _platform;
    private readonly Stage _stage = new();
    private bool _hasQuit;

    /// <summary>Raised whenever a game starts in this process, so that static state can be reset.</summary>
    public static event Action? GameStarting;

    private GameHost(GameOptions options) => _platform = options.Platform;

    /// <summary>
    /// The folder with this game's files. If another running game already uses the requested folder, this is a separate one next to it.
    /// </summary>
    public string DataFolderPath { get; } = Storage.FolderPath;

    /// <summary>Starts the game. Only one can run at a time.</summary>
    public static GameHost Start(GameOptions? options = null)
    {
        if (_current != null) throw new InvalidOperationException("A game is already running in this process. Dispose it first.");
        options ??= new GameOptions();
        if (options.Platform != null) Fonts.Prepare();
        Reset(options);
        var game = _current = new GameHost(options);
        try { game._platform?.Open(options.Width, options.Height); }
        catch
        {
            game.Dispose(); // unlocks the data folder, in case the caller tries again without a window
            throw;
        }
        Device.SaveOrRestoreTexts();
        return game;
    }

    private static void Reset(GameOptions options)
    {
        Log.Reset();
        Clock.Reset();
        Dice.Reset(options.Seed);
        App.Reset(options);
        Controls.Reset();
        UpdatePasses.Reset();
        Routines.Reset();
        DestructionQueue.Reset();
        Library.Reset();
        Storage.Reset(options);
        Device.Reset(options);
        ExternalServices.Reset();
        Http.Reset();
        Screen.Resize(options.Width, options.Height);
        Simulation.Reset();
        Drawables.Reset();
        Widgets.Reset();
        Sounds.Reset();
        Scenes.Reset();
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

    /// <summary>Runs frames until the program quits.</summary>
    public void Run()
    {
        using var terminateHandler = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitOnSignal);
        using var interruptHandler = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitOnSignal);
        using var quitHandler = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, QuitOnSignal);
        using var hangUpHandler = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitOnSignal); // sent when the terminal is closed
        Clock.FollowRealTime();
        for (var hasOpenedScene = true; !App.IsQuitting;)
        {
            var startTimestamp = Stopwatch.GetTimestamp();
            hasOpenedScene = RunFrame(hasOpenedScene ? 1 / 60.0 : null);
            if (_platform == null) SleepUntil(startTimestamp + Stopwatch.Frequency / 60);
        }
        Quit();
    }

    private static void QuitOnSignal(PosixSignalContext context)
    {
        context.Cancel = true;
        App.Quit();
        // When a console is closed, Windows ends the program as soon as this handler returns. So it never returns, and the game saves its
        // data and quits within a few frames.
        if (OperatingSystem.IsWindows() && context.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM)
            System.Threading.Thread.Sleep(System.Threading.Timeout.Infinite);
    }

    /// <summary>Limits the frame rate when there is no window, because there is no display to wait for.</summary>
    private static void SleepUntil(long timestamp)
    {
        var remaining = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), timestamp);
        if (remaining > TimeSpan.Zero) System.Threading.Thread.Sleep(remaining);
    }

    /// <summary>Runs the game for the given game time, as fast as possible.</summary>
    /// <param name="frameSeconds">Length of each frame in seconds.</param>
    public void Advance(double seconds, double frameSeconds = 1 / 60.0)
    {
        for (var remaining = seconds; remaining > 1e-6 && !App.IsQuitting; remaining -= frameSeconds)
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
        Http.Finish();
    }

    public void Dispose()
    {
        if (_current != this) return;
        Quit();
        Sounds.Reset();
        Simulation.Reset();
        _platform?.Dispose();
        Storage.Close();
        _current = null;
    }
}
