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

/// <summary>
/// Accepts HTTPS and plain HTTP on the same port. Without a proxy, plain requests are only allowed from this machine.
/// </summary>
/// <param name="certificate">The server's certificate. It is only loaded when a client uses HTTPS, so a server inside a
/// game doesn't need one.</param>
/// <param name="isBehindProxy">Whether all clients connect through a proxy, which then handles HTTPS.</param>
internal sealed class HttpsEndpoint(CurrentCertificate certificate, bool isBehindProxy)
{
    private const byte TlsHandshakeByte = 0x16;

    private static readonly TimeSpan _firstByteTimeout = TimeSpan.FromSeconds(30);

    /// <summary>
    /// Reads the client's address from the header that a proxy adds. Otherwise, all players would seem to have the
    /// proxy's address. The header only counts if it comes from this machine or a private network.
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

    /// <summary>Sets a connection's steps: first byte, decryption, requests. Plain ones skip the second.</summary>
    public void ConfigureListener(ListenOptions options, ConnectionLimiter connectionLimiter)
    {
        options.Protocols = HttpProtocols.Http1;
        ConnectionDelegate? handleRequests = null; // set below when the server starts, before any client connects
        // Step 1: the first byte. Each call of "Use" gets the step that follows.
        options.Use(decryptAndHandleRequests => connection => HandleConnection(
            connection, connectionLimiter, handleHttps: decryptAndHandleRequests, handleHttp: handleRequests!));
        // Step 2: decryption
        options.UseHttps(new TlsHandshakeCallbackOptions
        {
            OnConnection = handshake =>
                ValueTask.FromResult(certificate.GetForHost(handshake.ClientHelloInfo.ServerName).AuthenticationOptions),
        });
        // Step 3: the requests, for which the server already has a handler. Remember it for plain connections.
        options.Use(next => handleRequests = next);
    }

    private async Task HandleConnection(
        ConnectionContext connection, ConnectionLimiter connectionLimiter,
        ConnectionDelegate handleHttps, ConnectionDelegate handleHttp)
    {
        // Don't limit connections behind a proxy, because all clients have the proxy's address there.
        var clientAddress = ((IPEndPoint)connection.RemoteEndPoint!).Address;
        using var lease = isBehindProxy ? null : connectionLimiter.Acquire(clientAddress);
        if (lease is { IsAcquired: false }) return;
        if (await PeekFirstByte(connection) is not { } firstByte) return;
        await (firstByte == TlsHandshakeByte ? handleHttps(connection) : handleHttp(connection));
    }

    /// <summary>Returns a client's first byte without consuming it; null if none arrives in time.</summary>
    private static async Task<byte?> PeekFirstByte(ConnectionContext connection)
    {
        // Clients keep idle connections open for later requests. These connections must not delay the server's shutdown.
        var lifetime = connection.Features.GetRequiredFeature<IConnectionLifetimeNotificationFeature>();
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(lifetime.ConnectionClosedRequested);
        timeout.CancelAfter(_firstByteTimeout);

        var input = connection.Transport.Input;
        try
        {
            var result = await input.ReadAsync(timeout.Token);
            byte? firstByte = result.Buffer.IsEmpty ? null : result.Buffer.FirstSpan[0];
            input.AdvanceTo(result.Buffer.Start); // consumes nothing
            return firstByte;
        }
        catch (OperationCanceledException) { return null; }
    }

    /// <summary>Converts an IPv4 address to its usual form. A server on IPv6 gets it as "::ffff:1.2.3.4".</summary>
    public static Task NormalizeClientAddress(HttpContext context, RequestDelegate next)
    {
        var connection = context.Connection;
        if (connection.RemoteIpAddress is { IsIPv4MappedToIPv6: true } address)
            connection.RemoteIpAddress = address.MapToIPv4();
        return next(context);
    }

    /// <summary>Refuses plain requests from other machines, unless there is a proxy.</summary>
    public Task RequireHttps(HttpContext context, RequestDelegate next)
    {
        var clientAddress = context.Connection.RemoteIpAddress;
        var isLocal = clientAddress != null && IPAddress.IsLoopback(clientAddress);
        if (isBehindProxy || isLocal || context.Request.IsHttps) return next(context);
        context.Response.StatusCode = StatusCodes.Status403Forbidden;
        return context.Response.WriteAsync("This server requires HTTPS.");
    }
}
