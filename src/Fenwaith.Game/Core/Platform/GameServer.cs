namespace Fenwaith.Game;

/// <summary>The server that this game plays on: one address for rooms and requests.</summary>
public static class GameServer
{
    private const string Option = "server", OwnMachine = "127.0.0.1";

    static GameServer() => GameHost.Fresh += static () =>
    {
        HostsItself = null;
        HasAccounts = false;
        IsLeft = false;
        SendsLetters = false;
    };

    /// <summary>
    /// Answers the port of a server in this process, which starts when this is first asked, and nothing while it opens beside the game.
    /// Asked when the player names no server.
    /// </summary>
    public static Func<int?>? HostsItself { get; set; }

    /// <summary>Whether the server in this process keeps accounts too.</summary>
    public static bool HasAccounts { get; set; }

    /// <summary>The named server can't be reached, so battles are fought in this process for now.</summary>
    public static bool IsLeft { get; set; }

    /// <summary>The player has named a server, which others may use as well.</summary>
    public static bool IsShared => CommandLine.AddressIn(App.Option(Option)) != null;

    /// <summary>Somebody looks after the letters to players. Nobody does for the game's own server.</summary>
    public static bool SendsLetters { get => field || IsShared; set; }

    /// <summary>Rooms are in this process, where nobody has to show who he is.</summary>
    public static bool IsOwn => !IsShared || IsLeft;

    /// <summary>
    /// Whether it has an address already. Nobody asks before the first picture, which must not share the processor with a server.
    /// </summary>
    public static bool IsOpen => !IsOwn || HostsItself == null || HostsItself() != null;

    /// <summary>Where rooms are.</summary>
    public static (string Host, int Port) Address
    {
        get
        {
            if (!IsLeft && CommandLine.AddressIn(App.Option(Option)) is { } named) return named;
            return (OwnMachine, HostsItself?.Invoke() ?? 0);
        }
    }

    /// <summary>Whether there is somebody to answer requests. A bot host has no account and makes none.</summary>
    public static bool HasWeb => !MenuAiManager.IsActiveAI && (IsShared || HasAccounts);

    /// <summary>What the server has proved to be: its certificate, if the player has named one, or else its address.</summary>
    public static string ProvedName
    {
        get
        {
            var server = new Uri(Web);
            if (server.Scheme != Uri.UriSchemeHttps) return server.Host;
            return App.Option("trust") is { Length: > 0 } certificate ? certificate : server.Host;
        }
    }

    /// <summary>What this machine keeps its login under. One machine may have several servers, but no two have one certificate.</summary>
    public static string Identity
    {
        get
        {
            if (!IsShared || !HasWeb) return "own";
            var name = ProvedName;
            return name == App.Option("trust") ? name : new Uri(Web).Authority;
        }
    }

    /// <summary>Begins the address of each request; empty when there is no server. What leaves this machine is enciphered.</summary>
    public static string Web
    {
        get
        {
            if (!HasWeb) return "";
            var (host, port) = CommandLine.AddressIn(App.Option(Option)) ?? Address;
            var scheme = host is OwnMachine or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }
}
