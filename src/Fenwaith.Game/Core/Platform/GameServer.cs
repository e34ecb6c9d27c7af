namespace Fenwaith.Game;

/// <summary>The server that this game plays on: one address for rooms and requests.</summary>
public static class GameServer
{
    private const string Option = "server", OwnMachine = "127.0.0.1";

    static GameServer() => GameHost.Fresh += static () => HostsItself = null;

    /// <summary>Starts a server in this process and answers its port. Asked when the player names no server.</summary>
    public static Func<int>? HostsItself { get; set; }

    /// <summary>The player has named a server, which others may use as well.</summary>
    public static bool IsShared => CommandLine.AddressIn(App.Option(Option)) != null;

    public static (string Host, int Port) Address => CommandLine.AddressIn(App.Option(Option)) ?? (OwnMachine, HostsItself?.Invoke() ?? 0);

    /// <summary>Begins the address of each request; empty when there is no server. What leaves this machine is enciphered.</summary>
    public static string Web
    {
        get
        {
            var (host, port) = Address;
            if (port == 0) return "";
            var scheme = host is OwnMachine or "localhost" ? "http" : "https";
            return string.Create(CultureInfo.InvariantCulture, $"{scheme}://{host}:{port}/");
        }
    }
}
