namespace Fenwaith.Game;

/// <summary>The server that this game plays on: one address for rooms and requests.</summary>
public static class GameServer
{
    private const string Option = "server", LocalHost = "127.0.0.1";

    static GameServer() => GameHost.Starting += static () =>
    {
        GetLocalServerPort = null;
        HasAccounts = false;
        IsLeft = false;
        SendsMail = false;
    };

    /// <summary>
    /// Returns the port of the server in this process, or null while the server is starting. The first call starts it. Only called if the
    /// player hasn't specified a server, or if that server can't be reached.
    /// </summary>
    public static Func<int?>? GetLocalServerPort { get; set; }

    /// <summary>Whether the server in this process also manages accounts.</summary>
    public static bool HasAccounts { get; set; }

    /// <summary>Whether battles run in this process for now, because the specified server can't be reached.</summary>
    public static bool IsLeft { get; set; }

    /// <summary>Whether the player has chosen a server, which other players may use too.</summary>
    public static bool IsShared => CommandLine.ParseAddress(App.Option(Option)) != null;

    /// <summary>Whether the server sends mail to players. By default, the game's own server doesn't.</summary>
    public static bool SendsMail { get => field || IsShared; set; }

    /// <summary>Whether this process hosts the rooms. Players don't have to sign in then.</summary>
    public static bool IsLocal => !IsShared || IsLeft;

    /// <summary>
    /// Whether the server's address is known yet. Don't call this before the first frame has been drawn: it may start a server, which would
    /// delay that frame.
    /// </summary>
    public static bool HasAddress => !IsLocal || GetLocalServerPort == null || GetLocalServerPort() != null;

    /// <summary>Address of the server that hosts the rooms.</summary>
    public static (string Host, int Port) Address
    {
        get
        {
            if (!IsLeft && CommandLine.ParseAddress(App.Option(Option)) is { } named) return named;
            return (LocalHost, GetLocalServerPort?.Invoke() ?? 0);
        }
    }

    /// <summary>Whether there is a server for web requests. Bot hosts have no account, so they don't send any.</summary>
    public static bool HasBackEnd => !MenuAiManager.IsActiveAI && (IsShared || HasAccounts);

    /// <summary>
    /// The identity that the server has proved: its certificate if the player has given one, otherwise its host name.
    /// </summary>
    public static string VerifiedName
    {
        get
        {
            var server = new Uri(BackEndUrl);
            if (server.Scheme != Uri.UriSchemeHttps) return server.Host;
            return App.Option("trust") is { Length: > 0 } certificate ? certificate : server.Host;
        }
    }

    /// <summary>
    /// Name under which this machine stores its credentials for the server. It includes the port, because one host may run several servers,
    /// unless a certificate identifies the server.
    /// </summary>
    public static string Identity
    {
        get
        {
            if (!IsShared || !HasBackEnd) return "own";
            var name = VerifiedName;
            return name == App.Option("trust") ? name : new Uri(BackEndUrl).Authority;
        }
    }

    /// <summary>Base address of all web requests, or empty without a server. Requests that leave this machine use HTTPS.</summary>
    public static string BackEndUrl
    {
        get
        {
            if (!HasBackEnd) return "";
            var (host, port) = CommandLine.ParseAddress(App.Option(Option)) ?? Address;
            var scheme = host is LocalHost or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }
}
