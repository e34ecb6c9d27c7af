using System.IO;
using Fenwaith.Engine;
using Fenwaith.Game;

/// <summary>The command-line options with which the player has started the game.</summary>
internal sealed class LaunchOptions
{
    public const string AddToMenuOption = "add-to-menu";

    private readonly CommandLine _commandLine;
    private readonly Tank? _vehicle;

    public LaunchOptions(string[] arguments, GameContent content)
    {
        _commandLine = CommandLine.Parse(arguments, GetKnownOptions());
        IsBotHost = HasOption(MenuAiManager.HostKeyOption);
        WindowSize = _commandLine.GetSize("size");
        Seed = _commandLine.GetInteger("seed");
        ScreenshotDelay = _commandLine.GetSeconds("after") ?? 3;
        _vehicle = _commandLine.GetChoice("vehicle", Tanks.All, static tank => [tank.Name, GetId(tank)]);
        Scene = _commandLine.GetChoice("scene", content.SceneNames, static scene => [scene, GetMapName(scene)]) ?? GetFirstScene();
        _ = _commandLine.GetAddress("server"); // only validates the address; the game reads it later
        ErrorMessage = _commandLine.ErrorMessage != "" ? _commandLine.ErrorMessage : FindProblem();

        // The game expects ids, but the player may have typed names.
        if (_vehicle != null) _commandLine.Options["vehicle"] = GetId(_vehicle);
        _commandLine.Options["scene"] = Scene;
    }

    /// <summary>What is wrong with the options, as a message for the player; empty if they are valid.</summary>
    public string ErrorMessage { get; }

    /// <summary>Whether this program only runs bots for a server.</summary>
    public bool IsBotHost { get; }

    public (int Width, int Height)? WindowSize { get; }
    public int? Seed { get; }

    /// <summary>The file in which to save a screenshot, or null to run the game normally.</summary>
    public string? ScreenshotPath => HasOption("photo") ? _commandLine.GetText("photo") : null;

    /// <summary>Seconds after which the screenshot is taken.</summary>
    public double ScreenshotDelay { get; }

    /// <summary>The first scene after the title screen.</summary>
    public string Scene { get; }

    /// <summary>All options by name, for the game.</summary>
    public Dictionary<string, string> Values => _commandLine.Options;
    public string[] OtherArguments => [.. _commandLine.Arguments];

    /// <summary>The scene and the template that are needed first.</summary>
    public string[] PathsToPrepare => _vehicle == null ? [Scene] : [Scene, _vehicle.TemplatePath];

    /// <summary>Bots get their own folder, because they must not change a player's files.</summary>
    public string DataFolderName => GetText("data", "player") + (IsBotHost ? "-bots" : "");

    public bool HasOption(string name) => _commandLine.HasOption(name);
    public string GetText(string name, string defaultValue = "") => _commandLine.GetText(name, defaultValue);

    private static List<CommandOption> GetKnownOptions()
    {
        List<CommandOption> options =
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
        ];
        if (OperatingSystem.IsLinux())
            options.Add(new(AddToMenuOption, ValuePlaceholder: null, "add the game to the application menu, with the other options given"));
        options.Add(new("licenses", ValuePlaceholder: null, "show the licenses of third-party components"));
        options.Add(new("help", ValuePlaceholder: null, "show this help"));
        return options;
    }

    private string GetFirstScene()
    {
        if (IsBotHost) return AppConstant.SceneMenuAI;
        return _vehicle == null ? AppConstant.SceneMainMenu : AppConstant.SceneLobby;
    }

    /// <summary>Returns what is wrong with the combination of options, or an empty text.</summary>
    private string FindProblem()
    {
        if (_commandLine.Arguments is [var argument, ..]) return $"Unexpected argument \"{argument}\".";
        if (IsBotHost && !HasOption("server")) return $"--{MenuAiManager.HostKeyOption} only works together with --server.";
        if (IsBotHost && HasOption("scene"))
            return $"--scene can't be used with --{MenuAiManager.HostKeyOption}: the players choose the map.";
        if (HasOption("trust") && !HasOption("server")) return "--trust only works together with --server.";
        var isFingerprint = GetText("trust") is { Length: 64 } fingerprint && fingerprint.All(char.IsAsciiHexDigit);
        if (HasOption("trust") && !isFingerprint) return "--trust needs the 64 hexadecimal digits that the server printed.";
        if (ScreenshotPath == null) return "";
        if (HasOption("no-window")) return "--photo needs a window, so it can't be used with --no-window.";
        var folder = Path.GetDirectoryName(Path.GetFullPath(ScreenshotPath));
        return Directory.Exists(folder) ? "" : $"The folder {folder} for the screenshot doesn't exist.";
    }

    public string GetHelpText() => $"""
        Fenwaith: armed drones, six against six.

        {_commandLine.GetHelpText()}

        Maps: {string.Join(", ", AppConstant.SceneGames.Select(GetMapName))}

        Vehicles by tier:
        {ListVehicles()}
        """;

    private static string ListVehicles() => string.Join('\n', Tanks.PlayableTanks
        .GroupBy(static tank => tank.Tier)
        .OrderBy(static tier => tier.Key)
        .Select(static tier => $"{tier.Key,4}  {string.Join(", ", tier.Select(GetDisplayName))}"));

    private static string GetId(Tank tank) => tank.GetTankID().ToString(CultureInfo.InvariantCulture);
    private static string GetMapName(string scene) => scene[(scene.IndexOf('_') + 1)..];
    private static string GetDisplayName(Tank tank) => CultureInfo.InvariantCulture.TextInfo.ToTitleCase(tank.Name.ToLowerInvariant());
}
