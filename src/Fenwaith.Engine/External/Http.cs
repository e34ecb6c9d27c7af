using System.Collections.Concurrent;
using System.IO;
using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading;
using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>A web request. Its result becomes available in a later frame, never during the call that sends it.</summary>
public sealed class HttpRequest : IOperation
{
    internal HttpRequest(Task<(string Text, string Error, bool HasReachedServer)> response) => Response = response;

    internal Task<(string Text, string Error, bool HasReachedServer)> Response { get; }

    public bool IsFinished { get; private set; }

    /// <summary>Error message, or empty if the request succeeded.</summary>
    public string Error { get; private set; } = "";
    public string Text { get; private set; } = "";

    /// <summary>Whether the server rejected the request because of a rate limit. Try again later.</summary>
    public bool IsRateLimited => Error.StartsWith("429 ", StringComparison.Ordinal);

    /// <summary>Whether the server's certificate wasn't trusted. Nothing was sent in that case.</summary>
    public bool HasUntrustedCertificate => Error == Http.UntrustedError;

    /// <summary>
    /// Whether the request may have reached the server. If so, the server may have processed it even if it failed here, for example because
    /// of a timeout.
    /// </summary>
    public bool HasReachedServer { get; private set; }

    internal void SetResult()
    {
        (Text, Error, HasReachedServer) = Response.Result;
        IsFinished = true;
    }
}

/// <summary>Sends web requests. A request is completed even if the object that started it has been destroyed.</summary>
public static class Http
{
    internal const string UntrustedError = "The server's certificate is not trusted.";

    /// <summary>
    /// Time limit for a request. After the computer has slept or changed networks, it may never notice that a connection is lost.
    /// </summary>
    private const int TimeoutSeconds = 100;

    /// <summary>
    /// Maximum size of a response in bytes, far more than the game needs. Without a limit, a server could fill this computer's memory.
    /// </summary>
    private const int MaxResponseBytes = 4 * 1024 * 1024;

    private static readonly ConcurrentDictionary<(bool UsesProxy, PinnedServer? PinnedServer), HttpClient> _clients = [];

    private static readonly List<HttpRequest> _requests = [];
    private static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(20);
    private static PinnedServer? _pinnedServer;

    /// <summary>The system's proxy, if it couldn't reach the game's server. Later requests try a direct connection first.</summary>
    private static Uri? _bypassedProxy;

    /// <summary>
    /// Accepts only this certificate from the given server, even if it is self-signed. Other servers are checked as usual.
    /// </summary>
    /// <param name="address">Any address of the server.</param>
    /// <param name="fingerprint">SHA-256 fingerprint of the certificate in hexadecimal digits.</param>
    public static void TrustCertificate(string address, string fingerprint) => _pinnedServer = new(new(address), fingerprint);

    public static HttpRequest Get(string address) => Begin(address, static (client, address) => client.GetAsync(address));

    /// <summary>Posts a form. Its fields are sent in the given order.</summary>
    /// <param name="previousRequest">An earlier request that should arrive first. This one waits for it, up to a time limit.</param>
    /// <param name="header">An additional HTTP header.</param>
    public static HttpRequest Post(
        string address, IEnumerable<(string Name, string Value)> fields,
        HttpRequest? previousRequest = null, (string Name, string Value)? header = null)
    {
        var form = new FormUrlEncodedContent([.. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value))]);
        if (header is var (name, value)) form.Headers.Add(name, value);
        return Begin(address, (client, address) => client.PostAsync(address, form), previousRequest);
    }

    private static HttpRequest Begin(
        string address, Func<HttpClient, string, Task<HttpResponseMessage>> send, HttpRequest? previousRequest = null)
    {
        var request = new HttpRequest(Task.Run(async () =>
        {
            if (previousRequest != null) await Task.WhenAny(previousRequest.Response, Task.Delay(_connectTimeout));
            return await GetResponse(address, send);
        }));
        _requests.Add(request);
        return request;
    }

    private static async Task<(string, string, bool)> GetResponse(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        try
        {
            using var response = await SendViaProxy(address, send);
            var text = await response.Content.ReadAsStringAsync();
            return (text, response.IsSuccessStatusCode ? "" : $"{(int)response.StatusCode} {response.ReasonPhrase}", true);
        }
        catch (HttpRequestException error) when (error.InnerException is AuthenticationException) { return ("", UntrustedError, false); }
        catch (Exception error)
        {
            return ("", error.Message == "" ? error.GetType().Name : error.Message, !IsConnectionFailure(error));
        }
    }

    /// <summary>
    /// Sends a request through the system's proxy or, if that fails, directly. Many proxies only allow access to websites, and not to a
    /// player's own server. A server on this computer is always reached directly.
    /// </summary>
    private static async Task<HttpResponseMessage> SendViaProxy(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        var server = new Uri(address);
        var pinnedServer = _pinnedServer is { } pinned && pinned.Server.Authority == server.Authority ? pinned : null;
        if (server.IsLoopback) return await Send(usesProxy: false);
        var usesProxy = _bypassedProxy == null || _bypassedProxy != HttpClient.DefaultProxy.GetProxy(server);
        try { return await Send(usesProxy); }
        catch (Exception error) when (IsConnectionFailure(error) && HttpClient.DefaultProxy.GetProxy(server) is { } proxy)
        {
            var response = await Send(!usesProxy);
            _bypassedProxy = usesProxy ? proxy : null;
            return response;
        }
        catch
        {
            _bypassedProxy = null; // the network may have changed, so try the proxy first next time
            throw;
        }

        Task<HttpResponseMessage> Send(bool usesProxy) => send(_clients.GetOrAdd((usesProxy, pinnedServer), CreateClient), address);
    }

    private static bool IsConnectionFailure(Exception error) => error is HttpRequestException
    {
        HttpRequestError: HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError or HttpRequestError.ProxyTunnelError,
    };

    private static HttpClient CreateClient((bool UsesProxy, PinnedServer? PinnedServer) route)
    {
        var handler = new SocketsHttpHandler
        {
            UseCookies = false,
            UseProxy = route.UsesProxy,
            AllowAutoRedirect = false, // a redirect could send the player's data to another server
            ConnectCallback = Connect,
        };
        if (route.PinnedServer is { } pinnedServer)
        {
            // Only check the certificate of the game's server against the pinned one. An HTTPS proxy has a certificate of its own.
            handler.SslOptions.RemoteCertificateValidationCallback = (stream, certificate, _, errors) =>
                ((SslStream)stream).TargetHostName == pinnedServer.Server.IdnHost
                    ? pinnedServer.Matches(certificate)
                    : errors == SslPolicyErrors.None;
        }
        return new(handler) { Timeout = TimeSpan.FromSeconds(TimeoutSeconds), MaxResponseContentBufferSize = MaxResponseBytes };
    }

    /// <summary>
    /// Connects to all addresses of a server at once and uses the first connection, because a firewall may silently block some of them.
    /// </summary>
    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext context, CancellationToken cancellation)
    {
        var addresses = await Dns.GetHostAddressesAsync(context.DnsEndPoint.Host, cancellation);
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        timeout.CancelAfter(_connectTimeout);
        var attempts = Array.ConvertAll(addresses, address => ConnectTo(new(address, context.DnsEndPoint.Port), timeout.Token));
        await foreach (var finishedAttempt in Task.WhenEach(attempts))
        {
            if (!finishedAttempt.IsCompletedSuccessfully) continue;
            await timeout.CancelAsync();
            foreach (var otherAttempt in attempts.Where(attempt => attempt != finishedAttempt))
                _ = otherAttempt.ContinueWith(
                    static otherAttempt => otherAttempt.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
            return await finishedAttempt;
        }
        return await attempts[0]; // all attempts have failed, so this throws the first one's exception
    }

    private static async Task<Stream> ConnectTo(IPEndPoint server, CancellationToken cancellation)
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

    /// <summary>Makes the results of finished requests available to the game.</summary>
    internal static void DeliverResponses()
    {
        for (var i = 0; i < _requests.Count; i++)
        {
            if (!_requests[i].Response.IsCompleted) continue;
            _requests[i].SetResult();
            _requests.RemoveAt(i--);
        }
    }

    /// <summary>Maximum time for which unfinished requests may delay the end of the program.</summary>
    internal static TimeSpan ShutdownTimeout { get; set; }

    /// <summary>Waits for all unfinished requests, which would otherwise be cancelled when the program ends.</summary>
    internal static void Finish() => Task.WaitAll([.. _requests.Select(static request => request.Response)], ShutdownTimeout);

    internal static void Reset()
    {
        _requests.Clear();
        _pinnedServer = null;
        _bypassedProxy = null;
        ShutdownTimeout = TimeSpan.FromSeconds(3);
    }

    /// <summary>A server for which only the certificate passed to <see cref="TrustCertificate"/> is accepted.</summary>
    private sealed record PinnedServer(Uri Server, string Fingerprint)
    {
        public bool Matches(X509Certificate? certificate) =>
            string.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), Fingerprint, StringComparison.OrdinalIgnoreCase);
    }
}
