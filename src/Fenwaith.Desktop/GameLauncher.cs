using System.Reflection;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Platform;
using Fenwaith.Server;

/// <summary>Connects the engine, the game's content, the window and the server, and runs the game.</summary>
internal sealed class GameLauncher(LaunchOptions options)
{
    /// <summary>The first frame is empty, so a screenshot has to wait for this many seconds.</summary>
    private const double MinScreenshotDelay = 0.1;

    public static Assembly[] ContentAssemblies { get; } = [typeof(MapScenes).Assembly, typeof(AppConstant).Assembly];

    /// <returns>The exit code of the program.</returns>
    public int Run()
    {
        try
        {
            using var game = StartGame();
            ConnectServices(game);
            if (options.ScreenshotPath == null) ShowTitle(game);
            var isBattleMap = AppConstant.SceneGames.Contains(options.Scene);
            Scenes.Load(isBattleMap ? AppConstant.SceneLobby : options.Scene); // every battle map is entered through the lobby
            if (options.ScreenshotPath is { } screenshotPath) return SaveScreenshot(game, screenshotPath);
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
        Options = options.Values,
        PathsToPrepare = options.PathsToPrepare,
        Arguments = options.OtherArguments,
    });

    private void ConnectServices(GameHost game)
    {
        if (options.Has(KnownOptions.TrustedCertificate)) Http.TrustCertificate(GameServer.BackEndUrl, options.GetText(KnownOptions.TrustedCertificate));
        OfferLocalServer(Path.Combine(game.DataFolderPath, "server"));
        ExternalServices.Store = new TrialStore(); // takes no money
        ExternalServices.Videos = new TrialVideos();
    }

    /// <summary>Starts a server in this process when the game asks for its port, so only if the player hasn't chosen another one.</summary>
    private static void OfferLocalServer(string dataFolder)
    {
        var settings = new HostSettings { DataFolder = dataFolder, AllowsAnyName = true, Log = Log.Error };
        Task<ServerHost>? server = null;
        GameServer.Local = new(GetPort) { HasAccounts = true };
        App.Quitting += () => server?.Result.Dispose();

        int? GetPort()
        {
            server ??= Task.Run(() => new ServerHost(settings));
            return server.IsCompleted ? server.Result.Port : null; // null while the server is starting
        }
    }

    /// <summary>Shows the title screen while the first scene is being built.</summary>
    private static void ShowTitle(GameHost game)
    {
        Scenes.Root.Add(TitleScreen.Build());
        game.Advance(1 / 60.0);
    }

    private int SaveScreenshot(GameHost game, string path)
    {
        game.Advance(Math.Max(options.ScreenshotDelay, MinScreenshotDelay));
        var timeSinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime; // without saving the file
        if (Screen.TakeScreenshot() is not { Length: > 0 } screenshot)
        {
            Terminal.ShowError("The screenshot failed, because the window is minimized.");
            return 1;
        }
        File.WriteAllBytes(path, screenshot);
        Console.WriteLine($"Saved {path}, {timeSinceStart.TotalMilliseconds:0} ms after the game was started.");
        return 0;
    }
}
