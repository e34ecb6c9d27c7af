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
List<CommandOption> knownOptions =
[
    new("vehicle", "NAME", "go straight into battle with this vehicle"),
    new("scene", "NAME", "go straight into battle on this map"),
    new("server", "HOST:PORT", "play with others on this server (default: the game runs its own)"),
    new("trust", "FINGERPRINT", "fingerprint of the server's certificate, as the server printed it"),
    new(MenuAiManager.HostKeyOption, "KEY", "bring bots to players who are waiting on the server; use the server's own --host-key"),
    new("size", "WxH", "window size, such as 1280x720"),
    new("data", "NAME", "use a separate player profile with this name"),
    new("touch", ValuePlaceholder: null, "show touch controls; the mouse acts as a finger"),
    new("no-window", ValuePlaceholder: null, "run without a window or sound"),
    new("seed", "N", "seed for random numbers, to repeat a run"),
    new("photo", "FILE", "save a screenshot and quit"),
    new("after", "SECONDS", "when to take the screenshot (default: 3)"),
    new("licenses", ValuePlaceholder: null, "show the licenses of third-party components"),
    new("help", ValuePlaceholder: null, "show this help"),
];
if (OperatingSystem.IsLinux())
    knownOptions.Insert(
        knownOptions.Count - 2,
        new("add-to-menu", ValuePlaceholder: null, "add the game to the application menu, with the other options given"));
Assembly[] contentAssemblies = [typeof(MapScenes).Assembly, typeof(AppConstant).Assembly];
var commandLine = CommandLine.Parse(args, knownOptions);
var isBotHost = commandLine.HasOption(MenuAiManager.HostKeyOption);
var windowSize = commandLine.GetSize("size");
var seed = commandLine.GetInteger("seed");
var screenshotDelay = commandLine.GetSeconds("after") ?? 3;
var vehicle = commandLine.GetChoice("vehicle", Tanks.All, static tank => [tank.Name, GetId(tank)]);
var scene = commandLine.GetChoice("scene", new GameContent(contentAssemblies).SceneNames, static scene => [scene, GetMapName(scene)])
    ?? GetFirstScene();
_ = commandLine.GetAddress("server"); // only validates the address; the game reads it later
if (commandLine.ErrorMessage == "") commandLine.ErrorMessage = FindOptionProblem();
if (commandLine.ErrorMessage != "")
{
    Terminal.ShowError($"{commandLine.ErrorMessage} See --help.");
    return 2;
}
if (commandLine.HasOption("help"))
{
    Console.WriteLine($"""
        Fenwaith: armed drones, six against six.

        {commandLine.GetHelpText()}

        Maps: {string.Join(", ", AppConstant.SceneGames.Select(GetMapName))}

        Vehicles by tier:
        {ListVehicles()}
        """);
    return 0;
}
if (commandLine.HasOption("licenses"))
{
    Console.WriteLine(Licenses.ReadLicenses());
    return 0;
}
if (commandLine.HasOption("add-to-menu"))
{
    ApplicationMenu.AddGame(args.Where(static argument => argument.Split('=')[0] != "--add-to-menu"));
    return 0;
}

// The game expects ids, but the player may have typed names.
if (vehicle != null) commandLine.Options["vehicle"] = GetId(vehicle);
commandLine.Options["scene"] = scene;
try
{
    using var game = GameHost.Start(new GameOptions
    {
        Platform = commandLine.HasOption("no-window") ? null : new RaylibPlatform
        {
            WindowSize = windowSize,
            HasNoFrameLimit = commandLine.HasOption("photo"),
            Icon = GameIcon.Images,
            ShowError = Terminal.ShowError,
        },
        Assemblies = contentAssemblies,
        // Bots get their own folder, because they must not change a player's files.
        DataFolder = DataFolder.GetPath(commandLine.GetText("data", "player") + (isBotHost ? "-bots" : "")),
        WritesLogFile = true,
        Seed = seed,
        UsesTouch = commandLine.HasOption("touch"),
        Options = commandLine.Options,
        PathsToPrepare = vehicle == null ? [scene] : [scene, vehicle.TemplatePath],
        Arguments = [.. commandLine.Arguments],
    });
    if (commandLine.HasOption("trust")) Http.TrustCertificate(GameServer.BackEndUrl, commandLine.GetText("trust"));
    Task<ServerHost>? localServer = null;
    GameServer.HasAccounts = true;
    var localServerSettings = new HostSettings
    {
        DataFolder = Path.Combine(game.DataFolderPath, "server"),
        AllowsAnyName = true,
        Log = Log.Error,
    };
    GameServer.GetLocalServerPort = () =>
        (localServer ??= Task.Run(() => new ServerHost(localServerSettings))).IsCompleted ? localServer.Result.Port : null;
    App.Quitting += () => localServer?.Result.Dispose();
    ExternalServices.Store = new TrialStore();
    ExternalServices.Videos = new TrialVideos();
    if (!commandLine.HasOption("photo"))
    {
        Scenes.Root.Add(TitleScreen.Build());
        game.Advance(1 / 60.0); // shows the title screen while the scene is being built
    }
    Scenes.Load(AppConstant.SceneGames.Contains(scene) ? AppConstant.SceneLobby : scene); // every battle map is entered through the lobby
    if (commandLine.GetText("photo") is not { Length: > 0 } screenshotPath) game.Run();
    else
    {
        game.Advance(Math.Max(screenshotDelay, 0.1)); // the first frame is empty
        var timeSinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
        if (Screen.TakeScreenshot() is not { Length: > 0 } screenshot)
        {
            Terminal.ShowError("The screenshot failed, because the window is minimized.");
            return 1;
        }
        File.WriteAllBytes(screenshotPath, screenshot);
        Console.WriteLine($"Saved {screenshotPath}, {timeSinceStart.TotalMilliseconds:0} ms after the game was started.");
    }
    return 0;
}
catch (Exception error) when (error is NoWindowException or IOException or UnauthorizedAccessException)
{
    Terminal.ShowError(error.Message);
    return 1;
}

string GetFirstScene()
{
    if (isBotHost) return AppConstant.SceneMenuAI;
    return vehicle == null ? AppConstant.SceneMainMenu : AppConstant.SceneLobby;
}

string FindOptionProblem()
{
    if (commandLine.Arguments is [var argument, ..]) return $"Unexpected argument \"{argument}\".";
    if (isBotHost && !commandLine.HasOption("server")) return $"--{MenuAiManager.HostKeyOption} only works together with --server.";
    if (isBotHost && commandLine.HasOption("scene"))
        return $"--scene can't be used with --{MenuAiManager.HostKeyOption}: the players choose the map.";
    if (commandLine.HasOption("trust") && !commandLine.HasOption("server")) return "--trust only works together with --server.";
    var isFingerprint = commandLine.GetText("trust") is { Length: 64 } fingerprint && fingerprint.All(char.IsAsciiHexDigit);
    if (commandLine.HasOption("trust") && !isFingerprint) return "--trust needs the 64 hexadecimal digits that the server printed.";
    if (!commandLine.HasOption("photo")) return "";
    if (commandLine.HasOption("no-window")) return "--photo needs a window, so it can't be used with --no-window.";
    var folder = Path.GetDirectoryName(Path.GetFullPath(commandLine.GetText("photo")));
    return Directory.Exists(folder) ? "" : $"The folder {folder} for the screenshot doesn't exist.";
}

static string GetId(Tank tank) => tank.GetTankID().ToString(CultureInfo.InvariantCulture);
static string GetMapName(string scene) => scene[(scene.IndexOf('_') + 1)..];

static string ListVehicles() => string.Join('\n', Tanks.PlayableTanks
    .GroupBy(static tank => tank.Tier)
    .OrderBy(static tier => tier.Key)
    .Select(static tier => $"{tier.Key,4}  {string.Join(", ", tier.Select(GetDisplayName))}"));

static string GetDisplayName(Tank tank) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(tank.Name.ToLowerInvariant());
