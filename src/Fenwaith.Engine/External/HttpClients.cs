using System.Collections.Concurrent;
using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>Keeps a client for each way to reach a server, because each has its own connections.</summary>
internal static class HttpClients
{
    /// <summary>Maximum size of a response in bytes, so that a server can't fill the memory.</summary>
    private const int MaxResponseBytes = 4 * 1024 * 1024;

    /// <summary>Time limit for a request, in case the connection was lost while the computer slept.</summary>
    private static readonly TimeSpan _requestTimeout = TimeSpan.FromSeconds(100);
    private static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(20);

    private static readonly ConcurrentDictionary<(bool UsesProxy, PinnedServer? PinnedServer), HttpClient> _clients = [];

    /// <param name="pinnedServer">The server to connect to, if only one certificate is accepted from it.</param>
    public static HttpClient Get(bool usesProxy, PinnedServer? pinnedServer) =>
        _clients.GetOrAdd((usesProxy, pinnedServer), static route => Create(route.UsesProxy, route.PinnedServer));

    private static HttpClient Create(bool usesProxy, PinnedServer? pinnedServer)
    {
        var handler = new SocketsHttpHandler
        {
            UseCookies = false,
            UseProxy = usesProxy,
            AllowAutoRedirect = false, // a redirect could send the player's data to another server
            ConnectCallback = ConnectToServer,
        };
        if (pinnedServer != null)
        {
            // Only the server itself has the pinned certificate. An HTTPS proxy on the way there shows one of its own.
            handler.SslOptions.RemoteCertificateValidationCallback = (stream, certificate, _, errors) =>
                ((SslStream)stream).TargetHostName == pinnedServer.Address.IdnHost
                    ? pinnedServer.Matches(certificate)
                    : errors == SslPolicyErrors.None;
        }
        return new(handler) { Timeout = _requestTimeout, MaxResponseContentBufferSize = MaxResponseBytes };
    }

    /// <summary>Connects to all addresses of a server at once, because some may be blocked.</summary>
    private static async ValueTask<Stream> ConnectToServer(
        SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        var addresses = await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, cancellation);
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        timeout.CancelAfter(_connectTimeout);
        var port = context.DnsEndPoint.Port;
        var attempts = Array.ConvertAll(addresses, address => ConnectToAddress(new(address, port), timeout.Token));
        await foreach (var finishedAttempt in Task.WhenEach(attempts))
        {
            if (!finishedAttempt.IsCompletedSuccessfully) continue;
            await timeout.CancelAsync();
            foreach (var attempt in attempts)
                if (attempt != finishedAttempt) _ = CloseConnection(attempt);
            return await finishedAttempt;
        }
        return await attempts[0]; // all attempts have failed, so this throws the first one's exception
    }

    /// <summary>Closes a connection that isn't needed, in case it succeeds although it was cancelled.</summary>
    private static Task CloseConnection(Task<Stream> attempt) =>
        attempt.ContinueWith(static connection => connection.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);

    private static async Task<Stream> ConnectToAddress(IPEndPoint server, CancellationToken cancellation)
    {
        var socket = new Socket(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(server, cancellation);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }
}
