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
    internal HttpRequest(Task<(string Text, string Error, bool HasLeft)> answer) => Answer = answer;

    internal Task<(string Text, string Error, bool HasLeft)> Answer { get; }

    public bool IsFinished { get; private set; }

    /// <summary>Error message, or empty if the request succeeded.</summary>
    public string Error { get; private set; } = "";
    public string Text { get; private set; } = "";

    /// <summary>Whether the server rejected the request because of a rate limit. Try again later.</summary>
    public bool IsRateLimited => Error.StartsWith("429 ", StringComparison.Ordinal);

    /// <summary>Whether the server's certificate wasn't trusted. Nothing was sent in that case.</summary>
    public bool IsNotTrusted => Error == Http.NotTrusted;

    /// <summary>
    /// Whether the request may have reached a server, for example before a timeout. If so, it may have had an effect even if it failed.
    /// </summary>
    public bool HasReachedServer { get; private set; }

    internal void SetResult()
    {
        (Text, Error, HasReachedServer) = Answer.Result;
        IsFinished = true;
    }
}

/// <summary>Sends web requests. A request is completed even if the object that started it has been destroyed.</summary>
public static class Http
{
    internal const string NotTrusted = "The server's certificate is not trusted.";

    /// <summary>
    /// Time limit for a request. After the computer has slept or changed networks, it may never notice that a connection is lost.
    /// </summary>
    private const int TimeoutSeconds = 100;

    /// <summary>
    /// Maximum size of a response in bytes, far more than the game needs. Without a limit, a server could fill this computer's memory.
    /// </summary>
    private const int MaxAnswerBytes = 4 * 1024 * 1024;

    private static readonly ConcurrentDictionary<(bool UsesProxy, PinnedServer? Told), HttpClient> _clients = [];

    private static readonly List<HttpRequest> _running = [];
    private static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(20);
    private static PinnedServer? _pinnedServer;

    /// <summary>
    /// The system's proxy, if the server could only be reached without it. It is remembered, because otherwise every request would first
    /// wait for the proxy to fail.
    /// </summary>
    private static Uri? _bypassedProxy;

    /// <summary>
    /// Accepts only this certificate from the given server, even if it is self-signed. Other servers are checked as usual.
    /// </summary>
    /// <param name="address">Any address of the server.</param>
    /// <param name="fingerprint">SHA-256 fingerprint of the certificate in hexadecimal digits.</param>
    public static void Trust(string address, string fingerprint) => _pinnedServer = new(new(address), fingerprint);

    public static HttpRequest Get(string address) => Begin(address, static (client, address) => client.GetAsync(address));

    /// <summary>Posts a form. Its fields are sent in the given order.</summary>
    /// <param name="after">An earlier request that has to arrive first. If it takes too long, this one is sent anyway.</param>
    /// <param name="header">An additional HTTP header.</param>
    public static HttpRequest Post(
        string address, IEnumerable<(string Name, string Value)> fields,
        HttpRequest? after = null, (string Name, string Value)? header = null)
    {
        var form = new FormUrlEncodedContent([.. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value))]);
        if (header is var (name, value)) form.Headers.Add(name, value);
        return Begin(address, (client, address) => client.PostAsync(address, form), after);
    }

    private static HttpRequest Begin(
        string address, Func<HttpClient, string, Task<HttpResponseMessage>> send, HttpRequest? after = null)
    {
        var request = new HttpRequest(Task.Run(async () =>
        {
            if (after != null) await Task.WhenAny(after.Answer, Task.Delay(_connectTimeout));
            return await GetAnswer(address, send);
        }));
        _running.Add(request);
        return request;
    }

    private static async Task<(string, string, bool)> GetAnswer(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        try
        {
            using var response = await SendViaProxy(address, send);
            var text = await response.Content.ReadAsStringAsync();
            return (text, response.IsSuccessStatusCode ? "" : $"{(int)response.StatusCode} {response.ReasonPhrase}", true);
        }
        catch (HttpRequestException error) when (error.InnerException is AuthenticationException) { return ("", NotTrusted, false); }
        catch (Exception error)
        {
            return ("", error.Message == "" ? error.GetType().Name : error.Message, !IsConnectionFailure(error));
        }
    }

    /// <summary>
    /// Sends a request through the system's proxy or, if that fails, directly. Many proxies only allow websites, not a player's server. The
    /// game's local server is always reached directly, because a proxy would look for it on its own computer.
    /// </summary>
    private static async Task<HttpResponseMessage> SendViaProxy(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        var server = new Uri(address);
        var told = _pinnedServer is { } known && known.Server.Authority == server.Authority ? known : null;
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

        Task<HttpResponseMessage> Send(bool usesProxy) => send(_clients.GetOrAdd((usesProxy, told), CreateClient), address);
    }

    private static bool IsConnectionFailure(Exception error) => error is HttpRequestException
    {
        HttpRequestError: HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError or HttpRequestError.ProxyTunnelError,
    };

    private static HttpClient CreateClient((bool UsesProxy, PinnedServer? Told) way)
    {
        var handler = new SocketsHttpHandler
        {
            UseCookies = false,
            UseProxy = way.UsesProxy,
            AllowAutoRedirect = false, // data for one server must not be sent to another
            ConnectCallback = Connect,
        };
        if (way.Told is { } told)
        {
            // Only the server itself has to show the pinned certificate. A proxy may use HTTPS too, with a certificate for its own host
            // name.
            handler.SslOptions.RemoteCertificateValidationCallback = (line, shown, _, problems) =>
                ((SslStream)line).TargetHostName == told.Server.IdnHost
                    ? told.Matches(shown)
                    : problems == SslPolicyErrors.None;
        }
        return new(handler) { Timeout = TimeSpan.FromSeconds(TimeoutSeconds), MaxResponseContentBufferSize = MaxAnswerBytes };
    }

    /// <summary>
    /// Connects to all addresses of a server at once and uses the first connection, because a firewall may silently block some of them.
    /// </summary>
    private static async ValueTask<Stream> Connect(SocketsHttpConnectionContext call, CancellationToken end)
    {
        var all = await Dns.GetHostAddressesAsync(call.DnsEndPoint.Host, end);
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(end);
        patience.CancelAfter(_connectTimeout);
        var calls = Array.ConvertAll(all, address => ConnectTo(new(address, call.DnsEndPoint.Port), patience.Token));
        await foreach (var answered in Task.WhenEach(calls))
        {
            if (!answered.IsCompletedSuccessfully) continue;
            await patience.CancelAsync();
            foreach (var late in calls.Where(one => one != answered))
                _ = late.ContinueWith(
                    static late => late.Result.Dispose(), TaskContinuationOptions.OnlyOnRanToCompletion);
            return await answered;
        }
        return await calls[0]; // throws the exception of the first attempt
    }

    private static async Task<Stream> ConnectTo(IPEndPoint server, CancellationToken end)
    {
        var socket = new Socket(server.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        try
        {
            await socket.ConnectAsync(server, end);
            return new NetworkStream(socket, ownsSocket: true);
        }
        catch
        {
            socket.Dispose();
            throw;
        }
    }

    /// <summary>Makes the results of finished requests available to the game.</summary>
    internal static void DeliverAnswers()
    {
        for (var i = 0; i < _running.Count; i++)
        {
            if (!_running[i].Answer.IsCompleted) continue;
            _running[i].SetResult();
            _running.RemoveAt(i--);
        }
    }

    /// <summary>How long unfinished requests may delay the end of the program.</summary>
    internal static TimeSpan ShutdownTimeout { get; set; }

    /// <summary>Waits for all unfinished requests, which would otherwise be cancelled when the program ends.</summary>
    internal static void Finish() => Task.WaitAll([.. _running.Select(static request => request.Answer)], ShutdownTimeout);

    internal static void Reset()
    {
        _running.Clear();
        _pinnedServer = null;
        _bypassedProxy = null;
        ShutdownTimeout = TimeSpan.FromSeconds(3);
    }

    /// <summary>A server for which only the certificate passed to <see cref="Trust"/> is accepted.</summary>
    private sealed record PinnedServer(Uri Server, string Fingerprint)
    {
        public bool Matches(X509Certificate? shown) =>
            string.Equals(shown?.GetCertHashString(HashAlgorithmName.SHA256), Fingerprint, StringComparison.OrdinalIgnoreCase);
    }
}
