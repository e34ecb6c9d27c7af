using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Connections.Features;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Https;
using ForwardedHeaders = Microsoft.AspNetCore.HttpOverrides.ForwardedHeaders;

namespace Fenwaith.Server;

/// <summary>Accepts HTTPS and plain HTTP on the same port. Other machines can't send plain requests, except for a proxy.</summary>
/// <param name="certificate">The server's certificate. It is only loaded when a client uses HTTPS, so a server inside a game doesn't need
/// one.</param>
internal sealed class HttpsEndpoint(CurrentCertificate certificate, bool isBehindProxy)
{
    private const byte TlsHandshakeByte = 0x16;

    private static readonly TimeSpan _firstByteTimeout = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Reads the client's address from the header that a proxy adds. Otherwise, all players would seem to have the proxy's address. The
    /// header only counts if it comes from this machine or a private network.
    /// </summary>
    public static ForwardedHeadersOptions ProxyOptions { get; } = new()
    {
        ForwardedHeaders = ForwardedHeaders.XForwardedFor,
        KnownIPNetworks =
        {
            IPNetwork.Parse("10.0.0.0/8"),
            IPNetwork.Parse("172.16.0.0/12"),
            IPNetwork.Parse("192.168.0.0/16"),
            IPNetwork.Parse("fc00::/7"),
        },
    };

    /// <summary>Sets the steps of each connection: the check of its first byte, the decryption, and the handling of requests.</summary>
    public void ConfigureListener(ListenOptions options, ConnectionLimiter connectionLimiter)
    {
        // Each step gets the next one as a parameter. The last step only remembers its next one, so that plain connections can skip the
        // decryption. It is always set by the time that a client connects.
        ConnectionDelegate? handleRequests = null;
        options.Protocols = HttpProtocols.Http1;
        options.Use(decryptAndHandle => connection =>
            HandleConnection(connection, connectionLimiter, handleHttps: decryptAndHandle, handleHttp: handleRequests!));
        options.UseHttps(new TlsHandshakeCallbackOptions
        {
            OnConnection = handshake =>
                ValueTask.FromResult(certificate.GetForHost(handshake.ClientHelloInfo.ServerName).AuthenticationOptions),
        });
        options.Use(next => handleRequests = next);
    }

    private async Task HandleConnection(
        ConnectionContext connection, ConnectionLimiter connectionLimiter, ConnectionDelegate handleHttps, ConnectionDelegate handleHttp)
    {
        // Don't limit connections behind a proxy, because all clients have the proxy's address there.
        var clientAddress = ((IPEndPoint)connection.RemoteEndPoint!).Address;
        using var lease = isBehindProxy ? null : connectionLimiter.Acquire(clientAddress);
        if (lease is { IsAcquired: false }) return;
        if (await PeekFirstByte(connection) is not { } firstByte) return;
        await (firstByte == TlsHandshakeByte ? handleHttps(connection) : handleHttp(connection));
    }

    /// <summary>Refuses plain requests from other machines. Also sets clients' IPv4 addresses in their usual form.</summary>
    public Task RequireHttps(HttpContext context, RequestDelegate next)
    {
        var clientAddress = context.Connection.RemoteIpAddress;
        if (clientAddress is { IsIPv4MappedToIPv6: true }) clientAddress = clientAddress.MapToIPv4();
        context.Connection.RemoteIpAddress = clientAddress;
        var isLocal = clientAddress != null && IPAddress.IsLoopback(clientAddress);
        if (isBehindProxy || isLocal || context.Request.IsHttps) return next(context);
        context.Response.StatusCode = StatusCodes.Status403Forbidden;
        return context.Response.WriteAsync("This server requires HTTPS.");
    }

    /// <summary>Returns a client's first byte without consuming it; null if none arrives in time.</summary>
    private static async Task<byte?> PeekFirstByte(ConnectionContext connection)
    {
        // Clients keep idle connections open for later requests. These connections must not delay the server's shutdown.
        var closeToken = connection.Features.GetRequiredFeature<IConnectionLifetimeNotificationFeature>().ConnectionClosedRequested;
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(closeToken);
        timeout.CancelAfter(_firstByteTimeout);
        var input = connection.Transport.Input;
        try
        {
            var result = await input.ReadAsync(timeout.Token);
            byte? firstByte = result.Buffer.IsEmpty ? null : result.Buffer.FirstSpan[0];
            input.AdvanceTo(result.Buffer.Start);
            return firstByte;
        }
        catch (OperationCanceledException) { return null; }
    }
}

/// <summary>Limits how many connections the server accepts from a single network, and calculates the limit for all of them.</summary>
internal sealed class ConnectionLimiter : IDisposable
{
    /// <summary>Files that the server needs besides its connections. If it runs out of files, .NET ends the process.</summary>
    private const int ReservedFileCount = 500;

    /// <summary>Maximum number of connections, because even idle ones use memory. A single network can have half of them.</summary>
    public static readonly int MaxConnections = Math.Clamp(GetMaxOpenFiles() - ReservedFileCount, 100, 20_000);

    private readonly PartitionedRateLimiter<IPAddress> _limiter = PartitionedRateLimiter.Create<IPAddress, IPAddress>(static address =>
        RateLimitPartition.GetConcurrencyLimiter(
            GuessLimiter.GetNetwork(address), static _ => new() { PermitLimit = MaxConnections / 2 }));

    /// <summary>Reserves a connection for an IP address. Dispose the result when the connection ends.</summary>
    public RateLimitLease Acquire(IPAddress address) => _limiter.AttemptAcquire(address);

    public void Dispose() => _limiter.Dispose();

    /// <summary>Returns how many files this process can have open. Only on Linux, the limit may be low.</summary>
    private static int GetMaxOpenFiles()
    {
        const string limitsFile = "/proc/self/limits";
        const string limitName = "Max open files";
        var rows = File.Exists(limitsFile) ? File.ReadLines(limitsFile) : [];
        var row = rows.FirstOrDefault(static line => line.StartsWith(limitName, StringComparison.Ordinal));
        var number = row?[limitName.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0];
        return int.TryParse(number, CultureInfo.InvariantCulture, out var maxFiles) ? maxFiles : 10_000;
    }
}
