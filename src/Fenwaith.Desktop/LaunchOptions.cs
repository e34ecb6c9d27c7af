using Fenwaith.Game;

/// <summary>The command-line options with which the player has started the game.</summary>
internal sealed class LaunchOptions
{
    private readonly CommandLine _commandLine;
    private readonly Tank? _vehicle;

    public LaunchOptions(string[] arguments, GameContent content)
    {
        _commandLine = CommandLine.Parse(arguments, KnownOptions.All);
        IsBotHost = Has(KnownOptions.HostKey); // with this key, it signs in to the server
        WindowSize = _commandLine.GetSize(KnownOptions.WindowSize.Name);
        Seed = _commandLine.GetInteger(KnownOptions.Seed.Name);
        ScreenshotDelay = _commandLine.GetSeconds(KnownOptions.ScreenshotDelay.Name) ?? 3;
        _vehicle = _commandLine.GetChoice(KnownOptions.Vehicle.Name, Tanks.All, static tank => [tank.Name, GetId(tank)]);
        var scene = _commandLine.GetChoice(
            KnownOptions.Scene.Name, content.SceneNames, static scene => [scene, HelpText.GetMapName(scene)]);
        Scene = scene ?? GetFirstScene();
        _ = _commandLine.GetAddress(KnownOptions.Server.Name); // only validates the address; the game reads it later
        ErrorMessage = _commandLine.ErrorMessage != "" ? _commandLine.ErrorMessage : FindProblem();

        // The game expects ids, but the player may have typed names.
        if (_vehicle != null) _commandLine.Options[KnownOptions.Vehicle.Name] = GetId(_vehicle);
        _commandLine.Options[KnownOptions.Scene.Name] = Scene;
    }

    /// <summary>What is wrong with the options, as a message for the player; empty if they are valid.</summary>
    public string ErrorMessage { get; }

    /// <summary>Whether this program only runs bots for a server.</summary>
    public bool IsBotHost { get; }

    public (int Width, int Height)? WindowSize { get; }
    public int? Seed { get; }

    /// <summary>The file in which to save a screenshot, or null to run the game normally.</summary>
    public string? ScreenshotPath => Has(KnownOptions.Screenshot) ? _commandLine.GetText(KnownOptions.Screenshot.Name) : null;

    public double ScreenshotDelay { get; }

    /// <summary>The first scene after the title screen.</summary>
    public string Scene { get; }

    /// <summary>All options by name, for the game.</summary>
    public Dictionary<string, string> Values => _commandLine.Options;
    public string[] OtherArguments => [.. _commandLine.Arguments];

    /// <summary>The scene and the template that are needed first.</summary>
    public string[] PathsToPrepare => _vehicle == null ? [Scene] : [Scene, _vehicle.TemplatePath];

    /// <summary>Bots get their own folder, because they must not change a player's files.</summary>
    public string DataFolderName => GetText(KnownOptions.Profile, "player") + (IsBotHost ? "-bots" : "");

    public bool Has(CommandOption option) => _commandLine.HasOption(option.Name);
    public string GetText(CommandOption option, string defaultValue = "") => _commandLine.GetText(option.Name, defaultValue);
    public string GetHelpText() => HelpText.Build(_commandLine.GetHelpText());

    private string GetFirstScene()
    {
        if (IsBotHost) return AppConstant.SceneMenuAI;
        return _vehicle == null ? AppConstant.SceneMainMenu : AppConstant.SceneLobby;
    }

    /// <summary>Returns what is wrong with the combination of options, or an empty text.</summary>
    private string FindProblem()
    {
        if (_commandLine.Arguments is [var argument, ..]) return $"Unexpected argument \"{argument}\".";
        if (IsBotHost && !Has(KnownOptions.Server)) return $"--{MenuAiManager.HostKeyOption} only works together with --server.";
        if (IsBotHost && Has(KnownOptions.Scene))
            return $"--{KnownOptions.Scene.Name} can't be used with --{MenuAiManager.HostKeyOption}: the players choose the map.";
        if (Has(KnownOptions.TrustedCertificate) && !Has(KnownOptions.Server)) return "--trust only works together with --server.";
        var isFingerprint = GetText(KnownOptions.TrustedCertificate) is { Length: 64 } fingerprint && fingerprint.All(char.IsAsciiHexDigit);
        if (Has(KnownOptions.TrustedCertificate) && !isFingerprint) return "--trust needs the 64 hexadecimal digits that the server printed.";
        if (ScreenshotPath == null) return "";
        if (Has(KnownOptions.NoWindow)) return "--photo needs a window, so it can't be used with --no-window.";
        var folder = Path.GetDirectoryName(Path.GetFullPath(ScreenshotPath));
        return Directory.Exists(folder) ? "" : $"The folder {folder} for the screenshot doesn't exist.";
    }

    private static string GetId(Tank tank) => tank.Id.ToString(CultureInfo.InvariantCulture);
}
