using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>Runs the one game of this process: in a window, or on a clock that a test moves by hand.</summary>
public sealed partial class GameHost : IDisposable
{
    private static GameHost? _running;

    private readonly IPlatform? _platform;
    private readonly Stage _stage = new();
    private bool _hasQuit;

    /// <summary>A new game starts in this process: static state goes back to its beginning.</summary>
    public static event Action? Fresh;

    private GameHost(GameOptions options) => _platform = options.Platform;

    /// <summary>Where this game's files are, which may be beside the folder that it was given.</summary>
    public string Folder { get; } = Storage.Place;

    /// <summary>Starts the game. There is one at a time.</summary>
    public static GameHost Start(GameOptions? options = null)
    {
        if (_running != null) throw new InvalidOperationException("A game is running in this process already. Dispose of it first.");
        options ??= new GameOptions();
        if (options.Platform != null) Fonts.Prepare();
        Reset(options);
        var game = _running = new GameHost(options);
        try { game._platform?.Open(options.Width, options.Height); }
        catch
        {
            game.Dispose(); // the folder must be free again for whoever goes on without a window
            throw;
        }
        Device.Remember();
        return game;
    }

    private static void Reset(GameOptions options)
    {
        Log.Reset();
        Clock.Reset();
        Dice.Reset(options.Seed);
        App.Reset(options);
        Controls.Reset();
        Passes.Reset();
        Routines.Reset();
        Endings.Reset();
        Library.Reset();
        Storage.Reset(options);
        Device.Reset(options);
        Outside.Reset();
        Http.Reset();
        Screen.Follow(options.Width, options.Height);
        Simulation.Reset();
        Drawing.Reset();
        Widgets.Reset();
        Sounds.Reset();
        Scenes.Reset();
        Library.Scan(options.Content);
        foreach (var path in options.Prepare) Library.Prepare(path);
        Fresh?.Invoke();
        Library.TellFaults(options.Content);
    }

    /// <summary>Runs frame after frame until the program quits.</summary>
    public void Run()
    {
        using var stop = PosixSignalRegistration.Create(PosixSignal.SIGTERM, QuitOnSignal);
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, QuitOnSignal);
        using var quit = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, QuitOnSignal);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, QuitOnSignal); // the terminal was closed
        Clock.FollowRealTime();
        for (var hasLoaded = true; !App.IsQuitting;)
        {
            var begun = Stopwatch.GetTimestamp();
            hasLoaded = Frame(hasLoaded ? 1 / 60.0 : null);
            if (_platform == null) RestUntil(begun + Stopwatch.Frequency / 60);
        }
        Quit();
    }

    private static void QuitOnSignal(PosixSignalContext context)
    {
        context.Cancel = true;
        App.Quit();
        // When this returns, Windows ends the program of a closed console at once. The game ends it some frames later, with all saved.
        if (OperatingSystem.IsWindows() && context.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM)
            System.Threading.Thread.Sleep(System.Threading.Timeout.Infinite);
    }

    /// <summary>Without a window nothing holds the frames back, so the processor would never rest.</summary>
    private static void RestUntil(long timestamp)
    {
        var left = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), timestamp);
        if (left > TimeSpan.Zero) System.Threading.Thread.Sleep(left);
    }

    /// <summary>Plays so many seconds at once.</summary>
    /// <param name="frame">Seconds of each frame.</param>
    public void Advance(double seconds, double frame = 1 / 60.0)
    {
        for (var left = seconds; left > 1e-6 && !App.IsQuitting; left -= frame) Frame(Math.Min(frame, left));
        if (App.IsQuitting) Quit();
    }

    private void Quit()
    {
        if (_hasQuit) return;
        _hasQuit = true;
        App.TellQuitting();
        Scenes.EndAll();
        Storage.Finish();
        Http.Finish();
    }

    public void Dispose()
    {
        if (_running != this) return;
        Quit();
        Sounds.Reset();
        Simulation.Reset();
        _platform?.Dispose();
        Storage.Close();
        _running = null;
    }
}
