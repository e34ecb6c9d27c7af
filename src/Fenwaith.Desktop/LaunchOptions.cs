using Fenwaith.Game;

/// <summary>The command-line options with which the player has started the game, such as the map.</summary>
/// <remarks>Check <see cref="ErrorMessage"/> first: if it isn't empty, the game must not start.</remarks>
internal sealed class LaunchOptions
{
    private const double DefaultScreenshotDelay = 3; // in seconds
    private const int FingerprintLength = 64;

    private readonly CommandLine _commandLine;
    private readonly Tank? _vehicle;

    public LaunchOptions(string[] arguments, GameContent content)
    {
        _commandLine = CommandLine.Parse(arguments, KnownOptions.All);

        // Read all values before the error message, because reading an invalid one sets it.
        WindowSize = _commandLine.GetSize(KnownOptions.WindowSize.Name);
        Seed = _commandLine.GetInteger(KnownOptions.Seed.Name);
        ScreenshotDelay = _commandLine.GetSeconds(KnownOptions.ScreenshotDelay.Name) ?? DefaultScreenshotDelay;
        _vehicle = _commandLine.GetChoice(KnownOptions.Vehicle.Name, Tanks.All, static tank => [tank.Name, GetId(tank)]);
        var chosenScene = _commandLine.GetChoice(
            KnownOptions.Scene.Name, content.SceneNames, static scene => [scene, HelpText.GetMapName(scene)]);
        _ = _commandLine.GetAddress(KnownOptions.Server.Name); // only to check it: the game reads the address later

        ErrorMessage = _commandLine.ErrorMessage != "" ? _commandLine.ErrorMessage : FindConflict();

        Scene = chosenScene ?? GetDefaultScene();
        GameOptions = new(_commandLine.Options) { [KnownOptions.Scene.Name] = Scene };
        if (_vehicle != null) GameOptions[KnownOptions.Vehicle.Name] = GetId(_vehicle);
    }

    /// <summary>What is wrong with the command line; empty if it is valid.</summary>
    public string ErrorMessage { get; }

    /// <summary>All options by name, for the game. Names of vehicles and maps have been replaced by ids.</summary>
    public Dictionary<string, string> GameOptions { get; }

    /// <summary>Whether this program only runs bots for a server. It signs in with the server's key.</summary>
    public bool IsBotHost => Has(KnownOptions.HostKey);

    public (int Width, int Height)? WindowSize { get; }
    public int? Seed { get; }

    /// <summary>The file in which to save a screenshot, or null to run the game normally.</summary>
    public string? ScreenshotPath => Has(KnownOptions.Screenshot) ? GetText(KnownOptions.Screenshot) : null;
    public double ScreenshotDelay { get; }
    public string Scene { get; }
    public string[] PathsToPrepare => _vehicle == null ? [Scene] : [Scene, _vehicle.TemplatePath];

    /// <summary>Bots get their own folder, because they must not change a player's files.</summary>
    public string DataFolderName =>
        _commandLine.GetText(KnownOptions.Profile.Name, "player") + (IsBotHost ? "-bots" : "");

    public bool Has(CommandOption option) => _commandLine.HasOption(option.Name);
    public string GetText(CommandOption option) => _commandLine.GetText(option.Name);
    public string GetHelpText() => HelpText.Build(_commandLine.GetHelpText());

    private string GetDefaultScene()
    {
        if (IsBotHost) return AppConstant.SceneMenuAI;
        // Players who have chosen a vehicle skip the main menu and go straight into battle.
        return _vehicle == null ? AppConstant.SceneMainMenu : AppConstant.SceneLobby;
    }

    private string FindConflict()
    {
        if (_commandLine.Arguments.Count > 0) return $"Unexpected argument \"{_commandLine.Arguments[0]}\".";
        if (IsBotHost && !Has(KnownOptions.Server)) return "--host-key only works together with --server.";
        if (IsBotHost && Has(KnownOptions.Scene)) return "--scene can't be used with --host-key: the players choose the map.";
        if (Has(KnownOptions.TrustedCertificate))
        {
            if (!Has(KnownOptions.Server)) return "--trust only works together with --server.";
            var fingerprint = GetText(KnownOptions.TrustedCertificate);
            var isValid = fingerprint.Length == FingerprintLength && fingerprint.All(char.IsAsciiHexDigit);
            if (!isValid) return $"--trust needs the {FingerprintLength} hexadecimal digits that the server printed.";
        }
        if (ScreenshotPath == null) return "";
        if (Has(KnownOptions.NoWindow)) return "--photo needs a window, so it can't be used with --no-window.";
        var folder = Path.GetDirectoryName(Path.GetFullPath(ScreenshotPath));
        return Directory.Exists(folder) ? "" : $"The folder {folder} for the screenshot doesn't exist.";
    }

    private static string GetId(Tank tank) => tank.Id.ToString(CultureInfo.InvariantCulture);
}
