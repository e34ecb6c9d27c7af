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
    /// Returns the port of the server in this process, or null while that is starting. The first call starts it. Only called when the
    /// player has named no server.
    /// </summary>
    public static Func<int?>? GetLocalServerPort { get; set; }

    /// <summary>Whether the server in this process keeps accounts too.</summary>
    public static bool HasAccounts { get; set; }

    /// <summary>Whether battles run in this process for now, because the named server can't be reached.</summary>
    public static bool IsLeft { get; set; }

    /// <summary>Whether the player has named a server, which others may use as well.</summary>
    public static bool IsShared => CommandLine.ParseAddress(App.Option(Option)) != null;

    /// <summary>Whether the server sends mail to players. By default, the game's own server doesn't.</summary>
    public static bool SendsMail { get => field || IsShared; set; }

    /// <summary>Whether rooms are in this process, where nobody has to sign in.</summary>
    public static bool IsLocal => !IsShared || IsLeft;

    /// <summary>
    /// Whether the server has an address yet. Not to be called before the first frame has been drawn: it may start a server, which would
    /// slow that down.
    /// </summary>
    public static bool HasAddress => !IsLocal || GetLocalServerPort == null || GetLocalServerPort() != null;

    /// <summary>Address of the server with the rooms.</summary>
    public static (string Host, int Port) Address
    {
        get
        {
            if (!IsLeft && CommandLine.ParseAddress(App.Option(Option)) is { } named) return named;
            return (LocalHost, GetLocalServerPort?.Invoke() ?? 0);
        }
    }

    /// <summary>Whether there is a server for requests. A bot host has no account and sends none.</summary>
    public static bool HasWeb => !MenuAiManager.IsActiveAI && (IsShared || HasAccounts);

    /// <summary>The identity that the server has proved: its certificate if the player has named one, otherwise its host name.</summary>
    public static string VerifiedName
    {
        get
        {
            var server = new Uri(Web);
            if (server.Scheme != Uri.UriSchemeHttps) return server.Host;
            return App.Option("trust") is { Length: > 0 } certificate ? certificate : server.Host;
        }
    }

    /// <summary>
    /// Name under which this machine stores its login at the server. One host may run several servers, so it includes the port, unless a
    /// certificate identifies the server.
    /// </summary>
    public static string Identity
    {
        get
        {
            if (!IsShared || !HasWeb) return "own";
            var name = VerifiedName;
            return name == App.Option("trust") ? name : new Uri(Web).Authority;
        }
    }

    /// <summary>Start of every request's address; empty without a server. Requests that leave this machine use HTTPS.</summary>
    public static string Web
    {
        get
        {
            if (!HasWeb) return "";
            var (host, port) = CommandLine.ParseAddress(App.Option(Option)) ?? Address;
            var scheme = host is LocalHost or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }
}
