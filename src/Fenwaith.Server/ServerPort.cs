using System.Net.Sockets;

namespace Fenwaith.Server;

/// <summary>The server's port. Battles use it with UDP, and all other requests with TCP.</summary>
/// <param name="Listener">Accepts the TCP connections.</param>
/// <param name="Rooms">The rooms for battles, which already accept players.</param>
internal sealed record ServerPort(Socket Listener, RoomHost Rooms)
{
    /// <summary>How many ports to try. Windows assigns them in sequence, and hundreds may only be free for TCP or UDP.</summary>
    private const int MaxAttempts = 1000;

    private const int ListenBacklog = 512;

    /// <summary>Opens a port for both TCP and UDP. If any port will do, tries others until one is free for both.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the port can't be opened.</exception>
    public static ServerPort Open(HostSettings settings, IAccounts accounts, GuessLimiter guessLimiter)
    {
        var isAnyPortAllowed = settings.Port == 0;
        for (var attempt = 1; ; attempt++)
        {
            try { return TryOpen(settings, accounts, guessLimiter); }
            catch (Exception error) when (error is SocketException or InvalidOperationException)
            {
                if (isAnyPortAllowed && attempt < MaxAttempts) continue;
                var portDescription = $"Port {settings.Port} of {settings.ListenAddress}";
                throw new InvalidOperationException($"{portDescription} can't be opened: {error.Message}", error);
            }
        }
    }

    private static ServerPort TryOpen(HostSettings settings, IAccounts accounts, GuessLimiter guessLimiter)
    {
        var listener = new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            listener.Bind(new IPEndPoint(IPAddress.Parse(settings.ListenAddress), settings.Port));
            listener.Listen(ListenBacklog);
            var port = ((IPEndPoint)listener.LocalEndPoint!).Port;
            return new(listener, new(settings.Log, accounts, settings.ListenAddress, port, settings.HostKey, guessLimiter));
        }
        catch
        {
            listener.Dispose();
            throw;
        }
    }
}
