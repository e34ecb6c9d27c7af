namespace Fenwaith.Game;

/// <summary>A server in this process, which the game starts when it needs one.</summary>
/// <param name="StartOrGetPort">Starts the server when first called. Returns its port, or null until it's ready.</param>
public sealed record LocalServer(Func<int?> StartOrGetPort)
{
    public bool HasAccounts { get; init; } // whether the server also manages accounts, and not only battles
    public bool SendsMail { get; init; } // whether the server's operator has enabled e-mails to players
}

/// <summary>The server that the game connects to. Battle rooms and web requests use the same address.</summary>
/// <remarks>
/// <list type="bullet">
/// <item>By default, the game uses a local server, which runs in the same process.</item>
/// <item>With the option "server", it uses a shared one, which other players may use too.</item>
/// <item>While the shared server can't be reached, battles use the local one, but web requests don't.</item>
/// </list>
/// </remarks>
public static class GameServer
{
    public const string LocalName = "own"; // stands for the local server in stored credentials
    private const string LocalHost = "127.0.0.1";

    static GameServer() => GameHost.GameStarting += static () =>
    {
        Local = null;
        IsUnreachable = false;
    };

    public static LocalServer? Local { get; set; } // the server that this program offers, if any

    private static (string Host, int Port)? SharedAddress => CommandLine.ParseAddress(App.GetOption("server"));
    private static string FingerprintOption => App.GetOption("trust"); // empty if the player has given none
    public static bool IsShared => SharedAddress != null;
    public static bool IsUnreachable { get; set; } // whether the game has failed to connect to the shared server
    public static bool AreBattlesLocal => !IsShared || IsUnreachable; // then players don't have to sign in
    public static bool CanSendMail => IsShared || Local is { SendsMail: true };

    /// <summary>Whether there is a server for web requests. Never for a bot host, which has no account.</summary>
    public static bool HasBackEnd => !BotHostSettings.Current.IsActive && (IsShared || Local is { HasAccounts: true });

    /// <summary>Starts the local server if battles use it. Call this after the first frame, which it would delay.</summary>
    /// <returns>Whether the server's address is already known. If not, call this again later.</returns>
    public static bool TryPrepareAddress()
    {
        if (!AreBattlesLocal || Local == null) return true;
        return Local.StartOrGetPort() != null;
    }

    /// <summary>Returns the address of the battle rooms' server. The port is 0 while a local server starts.</summary>
    /// <param name="usesLocalServer">Whether to use the local server, even if the player has chosen a shared one.</param>
    public static (string Host, int Port) GetAddress(bool usesLocalServer)
    {
        if (!usesLocalServer && SharedAddress is { } address) return address;
        return (LocalHost, Local?.StartOrGetPort() ?? 0);
    }

    /// <summary>Base address of all web requests; empty without a server. Reading it may start the local server.</summary>
    public static string BackEndUrl
    {
        get
        {
            if (!HasBackEnd) return "";
            var (host, port) = GetAddress(usesLocalServer: false);
            var scheme = host is LocalHost or "localhost" ? "http" : "https"; // other machines require HTTPS
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }

    /// <summary>The server's identity for web requests: the fingerprint the player trusts, or else the host.</summary>
    public static string VerifiedName => TrustedFingerprint ?? new Uri(BackEndUrl).Host;

    /// <summary>Name for stored credentials. May contain the port, because a host can run several servers.</summary>
    public static string CredentialName
    {
        get
        {
            if (!IsShared || !HasBackEnd) return LocalName;
            return TrustedFingerprint ?? new Uri(BackEndUrl).Authority;
        }
    }

    /// <summary>Fingerprint of the certificate the player trusts. Null if there is none, or without HTTPS.</summary>
    private static string? TrustedFingerprint =>
        FingerprintOption != "" && BackEndUrl.StartsWith("https:", StringComparison.Ordinal) ? FingerprintOption : null;
}
