using System.IO;
using System.Reflection;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Engine;
using Fenwaith.Game;
using Fenwaith.Platform;
using Fenwaith.Server;

IcuFallback.ApplyIfNeeded();
Terminal.AttachToTerminal();
if (NativeLibraries.RepairAndRestart(args) is { } exitCode) return exitCode;

Assembly[] contentAssemblies = [typeof(MapScenes).Assembly, typeof(AppConstant).Assembly];
var options = new LaunchOptions(args, new GameContent(contentAssemblies));
if (options.ErrorMessage != "")
{
    Terminal.ShowError($"{options.ErrorMessage} See --help.");
    return 2;
}
if (options.HasOption("help"))
{
    Console.WriteLine(options.GetHelpText());
    return 0;
}
if (options.HasOption("licenses"))
{
    Console.WriteLine(Licenses.ReadLicenses());
    return 0;
}
if (options.HasOption(LaunchOptions.AddToMenuOption))
{
    ApplicationMenu.AddGame(args.Where(static argument => argument.Split('=')[0] != $"--{LaunchOptions.AddToMenuOption}"));
    return 0;
}

try
{
    using var game = StartGame();
    if (options.HasOption("trust")) Http.TrustCertificate(GameServer.BackEndUrl, options.GetText("trust"));
    GameServer.HasAccounts = true;
    OfferLocalServer(Path.Combine(game.DataFolderPath, "server"));
    ExternalServices.Store = new TrialStore();
    ExternalServices.Videos = new TrialVideos();
    if (options.ScreenshotPath == null)
    {
        Scenes.Root.Add(TitleScreen.Build());
        game.Advance(1 / 60.0); // shows the title screen while the scene is being built
    }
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

GameHost StartGame() => GameHost.Start(new GameOptions
{
    Platform = options.HasOption("no-window") ? null : new RaylibPlatform
    {
        WindowSize = options.WindowSize,
        HasNoFrameLimit = options.ScreenshotPath != null,
        Icon = GameIcon.Images,
        ShowError = Terminal.ShowError,
    },
    Assemblies = contentAssemblies,
    DataFolder = DataFolder.GetPath(options.DataFolderName),
    WritesLogFile = true,
    Seed = options.Seed,
    UsesTouch = options.HasOption("touch"),
    Options = options.Values,
    PathsToPrepare = options.PathsToPrepare,
    Arguments = options.OtherArguments,
});

// Starts a server in this process as soon as the game asks for its port, which it does unless the player has chosen another server.
static void OfferLocalServer(string dataFolder)
{
    var settings = new HostSettings { DataFolder = dataFolder, AllowsAnyName = true, Log = Log.Error };
    Task<ServerHost>? server = null;
    GameServer.GetLocalServerPort = () =>
        (server ??= Task.Run(() => new ServerHost(settings))).IsCompleted ? server.Result.Port : null;
    App.Quitting += () => server?.Result.Dispose();
}

int SaveScreenshot(GameHost game, string path)
{
    game.Advance(Math.Max(options.ScreenshotDelay, 0.1)); // the first frame is empty
    var timeSinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
    if (Screen.TakeScreenshot() is not { Length: > 0 } screenshot)
    {
        Terminal.ShowError("The screenshot failed, because the window is minimized.");
        return 1;
    }
    File.WriteAllBytes(path, screenshot);
    Console.WriteLine($"Saved {path}, {timeSinceStart.TotalMilliseconds:0} ms after the game was started.");
    return 0;
}
