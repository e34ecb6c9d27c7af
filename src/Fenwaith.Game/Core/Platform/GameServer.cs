namespace Fenwaith.Game;

/// <summary>The server that the game connects to. Battle rooms and web requests use the same address.</summary>
public static class GameServer
{
    private const string LocalHost = "127.0.0.1";

    static GameServer() => GameHost.GameStarting += static () =>
    {
        GetLocalServerPort = null;
        HasAccounts = false;
        IsLeft = false;
        CanSendMail = false;
    };

    /// <summary>
    /// Returns the port of the game server in this process, or null while that server is still starting. The first call starts it. Only
    /// called if the player hasn't specified a server, or if the specified server can't be reached.
    /// </summary>
    public static Func<int?>? GetLocalServerPort { get; set; }

    /// <summary>Whether the server in this process also manages accounts.</summary>
    public static bool HasAccounts { get; set; }

    /// <summary>Whether battles temporarily run in this process, because the specified server can't be reached.</summary>
    public static bool IsLeft { get; set; }

    /// <summary>Address of the server that the player has chosen, if any.</summary>
    private static (string Host, int Port)? SpecifiedAddress => CommandLine.ParseAddress(App.GetOption("server"));

    /// <summary>The certificate that the player trusts, or an empty string if they have specified none.</summary>
    private static string TrustedCertificate => App.GetOption("trust");

    /// <summary>Whether the game uses a server that other players may use too, and not its own.</summary>
    public static bool IsShared => SpecifiedAddress != null;

    /// <summary>
    /// Whether the server sends e-mails to players. The server in this process doesn't, unless its operator has set that up.
    /// </summary>
    public static bool CanSendMail { get => field || IsShared; set; }

    /// <summary>Whether this process hosts the battle rooms. If so, players don't have to sign in.</summary>
    public static bool IsLocal => !IsShared || IsLeft;

    /// <summary>
    /// Starts the server in this process if the game uses it. That would delay the first frame, so don't call this before it has been drawn.
    /// </summary>
    /// <returns>Whether the server's address is already known. If not, call this again later.</returns>
    public static bool TryStart() => !IsLocal || GetLocalServerPort == null || GetLocalServerPort() != null;

    /// <summary>Address of the server that hosts the battle rooms.</summary>
    public static (string Host, int Port) Address => GetAddress(IsLeft);

    /// <param name="isServerLeft">Whether to use this process as the server, even if the player has chosen another one.</param>
    public static (string Host, int Port) GetAddress(bool isServerLeft)
    {
        if (!isServerLeft && SpecifiedAddress is { } address) return address;
        return (LocalHost, GetLocalServerPort?.Invoke() ?? 0);
    }

    /// <summary>Whether there is a server for web requests. Always false for a bot host, because it has no account.</summary>
    public static bool HasBackEnd => !BotHostSettings.Current.IsActive && (IsShared || HasAccounts);

    /// <summary>
    /// Identity of the server: the certificate that the player trusts if there is one, otherwise the host name.
    /// </summary>
    public static string VerifiedName
    {
        get
        {
            var serverUrl = new Uri(BackEndUrl);
            if (serverUrl.Scheme != Uri.UriSchemeHttps) return serverUrl.Host;
            return TrustedCertificate != "" ? TrustedCertificate : serverUrl.Host;
        }
    }

    /// <summary>
    /// Name under which this machine stores its credentials for the server. Unless a certificate identifies the server, the name includes
    /// the port, because one host may run several servers.
    /// </summary>
    public static string CredentialName
    {
        get
        {
            if (!IsShared || !HasBackEnd) return "own";
            var name = VerifiedName;
            return name == TrustedCertificate ? name : new Uri(BackEndUrl).Authority;
        }
    }

    /// <summary>Base address of all web requests. Empty if there is no server. Requests that leave this machine use HTTPS.</summary>
    public static string BackEndUrl
    {
        get
        {
            if (!HasBackEnd) return "";
            var (host, port) = SpecifiedAddress ?? Address;
            var scheme = host is LocalHost or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }
}
