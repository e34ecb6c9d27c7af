using System.IO;
using System.Reflection;
using System.Threading.Tasks;
using Fenwaith.Content;
using Fenwaith.Engine;
using Fenwaith.Game;
using Fenwaith.Platform;
using Fenwaith.Server;

IcuFallback.Apply();
Terminal.Attach();
if (NativeLibraries.RepairAndRestart(args) is { } ended) return ended;
List<CommandOption> known =
[
    new("vehicle", "NAME", "go straight into battle with this vehicle"),
    new("scene", "NAME", "go straight into battle on this map"),
    new("server", "HOST:PORT", "play with others on this server (default: the game runs its own)"),
    new("trust", "FINGERPRINT", "fingerprint of the server's certificate, as the server printed it"),
    new(MenuAiManager.KeyOption, "KEY", "bring bots to players who are waiting on the server; use the server's own --host-key"),
    new("size", "WxH", "window size, such as 1280x720"),
    new("data", "NAME", "use a separate player profile with this name"),
    new("touch", Value: null, "show touch controls; the mouse acts as a finger"),
    new("no-window", Value: null, "run without a window or sound"),
    new("seed", "N", "seed for random numbers, to repeat a run"),
    new("photo", "FILE", "save a screenshot and quit"),
    new("after", "SECONDS", "when to take the screenshot (default: 3)"),
    new("licenses", Value: null, "show the licenses of third-party components"),
    new("help", Value: null, "show this help"),
];
if (OperatingSystem.IsLinux())
    known.Insert(
        known.Count - 2, new("add-to-menu", Value: null, "add the game to the application menu, with the other options given"));
Assembly[] content = [typeof(MapScenes).Assembly, typeof(AppConstant).Assembly];
var line = CommandLine.Parse(args, known);
var isBotHost = line.Has(MenuAiManager.KeyOption);
var size = line.GetSize("size");
var seed = line.GetInteger("seed");
var after = line.GetSeconds("after") ?? 3;
var vehicle = line.GetChoice("vehicle", Tanks.All, static tank => [tank.Name, Id(tank)]);
var scene = line.GetChoice("scene", Library.ScenesIn(content), static scene => [scene, MapName(scene)]) ?? FirstScene();
_ = line.Address("server"); // only validates the address; the game reads it later
if (line.Problem == "") line.Problem = OtherProblem();
if (line.Problem != "")
{
    Terminal.ShowError($"{line.Problem} See --help.");
    return 2;
}
if (line.Has("help"))
{
    Console.WriteLine($"""
        Fenwaith: armed drones, six against six.

        {line.Help()}

        Maps: {string.Join(", ", AppConstant.SceneGames.Select(MapName))}

        Vehicles by tier:
        {Vehicles()}
        """);
    return 0;
}
if (line.Has("licenses"))
{
    Console.WriteLine(Licenses.Read());
    return 0;
}
if (line.Has("add-to-menu"))
{
    ApplicationMenu.Add(args.Where(static word => word.Split('=')[0] != "--add-to-menu"));
    return 0;
}

// The game expects ids, but the player may have typed names.
if (vehicle != null) line.Options["vehicle"] = Id(vehicle);
line.Options["scene"] = scene;
try
{
    using var game = GameHost.Start(new GameOptions
    {
        Platform = line.Has("no-window") ? null : new RaylibPlatform
        {
            WindowSize = size,
            HasNoFrameLimit = line.Has("photo"),
            Icon = GameIcon.Pictures,
            ShowError = Terminal.ShowError,
        },
        Content = content,
        // Bots get their own folder, because they must not change a player's files.
        DataFolder = DataFolder.GetPath(line.GetText("data", "player") + (isBotHost ? "-bots" : "")),
        WritesLogFile = true,
        Seed = seed,
        UsesTouch = line.Has("touch"),
        Options = line.Options,
        PathsToPrepare = vehicle == null ? [scene] : [scene, vehicle.TemplatePath],
        Arguments = [.. line.Arguments],
    });
    if (line.Has("trust")) Http.Trust(GameServer.BackEndUrl, line.GetText("trust"));
    Task<ServerHost>? own = null;
    GameServer.HasAccounts = true;
    var ownSettings = new HostSettings { Folder = Path.Combine(game.Folder, "server"), AllowsAnyName = true, Log = Log.Error };
    GameServer.GetLocalServerPort = () =>
        (own ??= Task.Run(() => new ServerHost(ownSettings))).IsCompleted ? own.Result.Port : null;
    App.Quitting += () => own?.Result.Dispose();
    ExternalServices.Store = new TrialStore();
    ExternalServices.Videos = new TrialVideos();
    if (!line.Has("photo"))
    {
        Scenes.Root.Add(TitleScreen.Build());
        game.Advance(1 / 60.0); // shows the title screen while the scene is being built
    }
    Scenes.Load(AppConstant.SceneGames.Contains(scene) ? AppConstant.SceneLobby : scene); // battles on all maps start in the lobby
    if (line.GetText("photo") is not { Length: > 0 } photo) game.Run();
    else
    {
        game.Advance(Math.Max(after, 0.1)); // the first frame is empty
        var sinceStart = DateTime.Now - System.Diagnostics.Process.GetCurrentProcess().StartTime;
        if (Screen.TakeScreenshot() is not { Length: > 0 } picture)
        {
            Terminal.ShowError("The screenshot failed, because the window is minimized.");
            return 1;
        }
        File.WriteAllBytes(photo, picture);
        Console.WriteLine($"Saved {photo}, {sinceStart.TotalMilliseconds:0} ms after the game was started.");
    }
    return 0;
}
catch (Exception error) when (error is NoWindowException or IOException or UnauthorizedAccessException)
{
    Terminal.ShowError(error.Message);
    return 1;
}

string FirstScene()
{
    if (isBotHost) return AppConstant.SceneMenuAI;
    return vehicle == null ? AppConstant.SceneMainMenu : AppConstant.SceneLobby;
}

string OtherProblem()
{
    if (line.Arguments is [var word, ..]) return $"Unexpected argument \"{word}\".";
    if (isBotHost && !line.Has("server")) return $"--{MenuAiManager.KeyOption} only works together with --server.";
    if (isBotHost && line.Has("scene"))
        return $"--scene can't be used with --{MenuAiManager.KeyOption}: the players choose the map.";
    if (line.Has("trust") && !line.Has("server")) return "--trust only works together with --server.";
    var isFingerprint = line.GetText("trust") is { Length: 64 } trust && trust.All(char.IsAsciiHexDigit);
    if (line.Has("trust") && !isFingerprint) return "--trust needs the 64 hexadecimal digits that the server printed.";
    if (!line.Has("photo")) return "";
    if (line.Has("no-window")) return "--photo needs a window, so it can't be used with --no-window.";
    var folder = Path.GetDirectoryName(Path.GetFullPath(line.GetText("photo")));
    return Directory.Exists(folder) ? "" : $"The folder {folder} for the screenshot doesn't exist.";
}

static string Id(Tank tank) => tank.GetTankID().ToString(CultureInfo.InvariantCulture);
static string MapName(string scene) => scene[(scene.IndexOf('_') + 1)..];

static string Vehicles() => string.Join('\n', Tanks.ForPlayers
    .GroupBy(static tank => tank.Tier)
    .OrderBy(static tier => tier.Key)
    .Select(static tier => $"{tier.Key,4}  {string.Join(", ", tier.Select(NameOf))}"));

static string NameOf(Tank tank) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(tank.Name.ToLowerInvariant());
