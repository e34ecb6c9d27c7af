namespace Fenwaith.Game;

/// <summary>The server that the game connects to. Battle rooms and web requests use the same address.</summary>
/// <remarks>
/// The player can specify a server that others use too. Otherwise, the game starts a server of its own, in this process. If the specified
/// server can't be reached, battles temporarily run in this process, while web requests still go to the specified server.
/// </remarks>
public static class GameServer
{
    /// <summary>The <see cref="CredentialName"/> of the server in this process.</summary>
    public const string OwnServerName = "own";

    private const string LocalHost = "127.0.0.1";

    static GameServer() => GameHost.GameStarting += static () =>
    {
        GetLocalServerPort = null;
        HasAccounts = false;
        CanSendMail = false;
        IsUnreachable = false;
    };

    // The server in this process

    /// <summary>Returns the port of the server in this process, or null while it is starting. The first call starts it.</summary>
    public static Func<int?>? GetLocalServerPort { get; set; }

    /// <summary>Whether the server in this process also manages accounts.</summary>
    public static bool HasAccounts { get; set; }

    /// <summary>Starts the server in this process if needed. Call this after the first frame, which it would delay.</summary>
    /// <returns>Whether the server's address is already known. If not, call this again later.</returns>
    public static bool TryStart() => !IsLocal || GetLocalServerPort == null || GetLocalServerPort() != null;

    // The server that the player has specified

    private static (string Host, int Port)? SpecifiedAddress => CommandLine.ParseAddress(App.GetOption("server"));

    /// <summary>The certificate that the player trusts, or an empty string if they have specified none.</summary>
    private static string TrustedCertificate => App.GetOption("trust");

    /// <summary>Whether the player has specified a server, which other players may use too.</summary>
    public static bool IsShared => SpecifiedAddress != null;

    /// <summary>Whether the specified server couldn't be reached, so that battles temporarily run in this process.</summary>
    public static bool IsUnreachable { get; set; }

    // The server that the game currently uses

    /// <summary>Whether this process hosts the battle rooms. If so, players don't have to sign in.</summary>
    public static bool IsLocal => !IsShared || IsUnreachable;

    /// <summary>Returns the address of the server that hosts the battle rooms.</summary>
    /// <param name="usesOwnServer">Whether to use the server in this process, even if the player has specified another one.</param>
    public static (string Host, int Port) GetAddress(bool usesOwnServer)
    {
        if (!usesOwnServer && SpecifiedAddress is { } address) return address;
        return (LocalHost, GetLocalServerPort?.Invoke() ?? 0);
    }

    /// <summary>Whether the server sends e-mails to players. The one in this process only does if its operator set that up.</summary>
    public static bool CanSendMail { get => field || IsShared; set; }

    /// <summary>Whether there is a server for web requests. Always false for a bot host, because it has no account.</summary>
    public static bool HasBackEnd => !BotHostSettings.Current.IsActive && (IsShared || HasAccounts);

    /// <summary>Base address of all web requests. Empty if there is no server. Requests that leave this machine use HTTPS.</summary>
    public static string BackEndUrl
    {
        get
        {
            if (!HasBackEnd) return "";
            var (host, port) = GetAddress(usesOwnServer: false);
            var scheme = host is LocalHost or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }

    /// <summary>Identity of the server for web requests: the certificate that the player trusts, or else the host name.</summary>
    public static string VerifiedName
    {
        get
        {
            var server = new Uri(BackEndUrl);
            return HasTrustedCertificate(server) ? TrustedCertificate : server.Host;
        }
    }

    /// <summary>Name for stored credentials. Without a certificate, it has the port, because a host may run several servers.</summary>
    public static string CredentialName
    {
        get
        {
            if (!IsShared || !HasBackEnd) return OwnServerName;
            var server = new Uri(BackEndUrl);
            return HasTrustedCertificate(server) ? TrustedCertificate : server.Authority;
        }
    }

    private static bool HasTrustedCertificate(Uri server) => server.Scheme == Uri.UriSchemeHttps && TrustedCertificate != "";
}
