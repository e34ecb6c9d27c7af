using Fenwaith.Game;

/// <summary>The game's command-line options, with a placeholder for the value and a description for the help text.</summary>
internal static class KnownOptions
{
    public static readonly CommandOption
        Vehicle = new("vehicle", "NAME", "go straight into battle with this vehicle"),
        Scene = new("scene", "NAME", "go straight into battle on this map"),
        Server = new("server", "HOST:PORT", "play with others on this server (default: the game runs its own)"),
        TrustedCertificate = new("trust", "FINGERPRINT", "fingerprint of the server's certificate, as the server printed it"),
        HostKey = new(
            MenuAiManager.HostKeyOption, "KEY", "bring bots to players who are waiting on the server; use the server's own --host-key"),
        WindowSize = new("size", "WxH", "window size, such as 1280x720"),
        Profile = new("data", "NAME", "use a separate player profile with this name"),
        Touch = new("touch", ValuePlaceholder: null, "show touch controls; the mouse acts as a finger"),
        NoWindow = new("no-window", ValuePlaceholder: null, "run without a window or sound"),
        Seed = new("seed", "N", "seed for random numbers, to repeat a run"),
        Screenshot = new("photo", "FILE", "save a screenshot and quit"),
        ScreenshotDelay = new("after", "SECONDS", "when to take the screenshot (default: 3)"),
        AddToMenu = new("add-to-menu", ValuePlaceholder: null, "add the game to the application menu, with the other options given"),
        Licenses = new("licenses", ValuePlaceholder: null, "show the licenses of third-party components"),
        Help = new("help", ValuePlaceholder: null, "show this help");

    /// <summary>All options that work on this system, in the order of the help text.</summary>
    public static IReadOnlyList<CommandOption> All { get; } =
    [
        Vehicle, Scene, Server, TrustedCertificate, HostKey, WindowSize, Profile, Touch, NoWindow, Seed, Screenshot, ScreenshotDelay,
        .. OperatingSystem.IsLinux() ? [AddToMenu] : Array.Empty<CommandOption>(),
        Licenses, Help,
    ];
}
