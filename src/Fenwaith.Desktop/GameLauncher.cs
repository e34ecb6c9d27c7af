using System.Reflection;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Platform;

/// <summary>Connects the engine, the game's content, the window and the server, and runs the game.</summary>
internal sealed class GameLauncher(LaunchOptions options)
{
    /// <summary>The first frame is empty, so a screenshot has to wait for this many seconds.</summary>
    private const double MinScreenshotDelay = 0.1;

    public static Assembly[] ContentAssemblies { get; } = [typeof(MapScenes).Assembly, typeof(AppConstant).Assembly];

    public int Run()
    {
        try
        {
            using var game = StartGame();
            ConnectServices(game);
            if (options.ScreenshotPath is { } screenshotPath) return SaveScreenshot(game, screenshotPath);
            ShowTitle(game);
            LoadFirstScene();
            game.Run();
            return 0;
        }
        catch (Exception error) when (error is NoWindowException or IOException or UnauthorizedAccessException)
        {
            Terminal.ShowError(error.Message);
            return 1;
        }
    }

    private GameHost StartGame() => GameHost.Start(new GameOptions
    {
        Platform = options.Has(KnownOptions.NoWindow) ? null : new RaylibPlatform
        {
            WindowSize = options.WindowSize,
            IsUnattended = options.ScreenshotPath != null,
            Icon = GameIcon.Images,
            ShowError = Terminal.ShowError,
        },
        Assemblies = ContentAssemblies,
        DataFolder = DataFolder.GetPath(options.DataFolderName),
        WritesLogFile = true,
        Seed = options.Seed,
        UsesTouch = options.Has(KnownOptions.Touch),
        Options = options.GameOptions,
        PathsToPrepare = options.PathsToPrepare,
    });

    /// <summary>Gives the game the services outside of it: servers, and trial versions of the store and the adverts.</summary>
    private void ConnectServices(GameHost game)
    {
        if (options.Has(KnownOptions.TrustedCertificate))
            Http.TrustCertificate(GameServer.BackEndUrl, options.GetText(KnownOptions.TrustedCertificate));
        var ownServer = new InProcessServer(Path.Combine(game.DataFolderPath, "server"));
        GameServer.Local = new(ownServer.StartAndGetPort) { HasAccounts = true };
        App.Quitting += ownServer.Stop;
        ExternalServices.Store = new TrialStore(); // takes no money
        ExternalServices.Videos = new TrialVideos();
    }

    private static void ShowTitle(GameHost game)
    {
        Scenes.Root.Add(TitleScreen.Build());
        game.Advance(1 / 60.0);
    }

    /// <summary>Loads the chosen scene. If it is a battle map, the lobby comes first, and reads the map from the same options.</summary>
    private void LoadFirstScene()
    {
        var isBattleMap = AppConstant.SceneGames.Contains(options.Scene);
        Scenes.Load(isBattleMap ? AppConstant.SceneLobby : options.Scene);
    }

    private int SaveScreenshot(GameHost game, string path)
    {
        LoadFirstScene();
        game.Advance(Math.Max(options.ScreenshotDelay, MinScreenshotDelay));
        // Measured here, so that it doesn't include the time for saving the file.
        var timeSinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
        var screenshot = Screen.TakeScreenshot();
        if (screenshot is not { Length: > 0 })
        {
            Terminal.ShowError("The screenshot failed, because the window is minimized.");
            return 1;
        }
        File.WriteAllBytes(path, screenshot);
        Console.WriteLine($"Saved {path}, {timeSinceStart.TotalMilliseconds:0} ms after the game was started.");
        return 0;
    }
}
