using System.Net.Http;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>A server from which only one certificate is accepted.</summary>
/// <param name="Fingerprint">SHA-256 fingerprint of the certificate in hexadecimal digits.</param>
internal sealed record PinnedServer(Uri Address, string Fingerprint)
{
    public bool Matches(X509Certificate? certificate) =>
        string.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), Fingerprint, StringComparison.OrdinalIgnoreCase);
}

/// <summary>
/// Sends requests through the system's proxy or, if that fails, directly. Many proxies only allow access to websites, and not to a player's
/// own server. A server on this computer is always reached directly.
/// </summary>
internal sealed class HttpSender
{
    /// <summary>The system's proxy, if it couldn't reach the game's server. Later requests try a direct connection first.</summary>
    private Uri? _bypassedProxy;

    public PinnedServer? PinnedServer { get; set; }

    public async Task<HttpResult> GetResult(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        try
        {
            using var response = await Send(address, send);
            var text = await response.Content.ReadAsStringAsync();
            var error = response.IsSuccessStatusCode ? "" : $"{(int)response.StatusCode} {response.ReasonPhrase}";
            return new(text, error, response.StatusCode, HasReachedServer: true);
        }
        catch (HttpRequestException error) when (error.InnerException is AuthenticationException)
        {
            return new("", "The server's certificate is not trusted.", HasUntrustedCertificate: true);
        }
        catch (Exception error)
        {
            return new("", error.Message == "" ? error.GetType().Name : error.Message, HasReachedServer: !IsConnectionFailure(error));
        }
    }

    private async Task<HttpResponseMessage> Send(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        var server = new Uri(address);
        var pinnedServer = PinnedServer is { } pinned && pinned.Address.Authority == server.Authority ? pinned : null;
        if (server.IsLoopback) return await SendOver(usesProxy: false);
        var usesProxy = _bypassedProxy == null || _bypassedProxy != HttpClient.DefaultProxy.GetProxy(server);
        try { return await SendOver(usesProxy); }
        catch (Exception error) when (IsConnectionFailure(error) && HttpClient.DefaultProxy.GetProxy(server) is { } proxy)
        {
            var response = await SendOver(!usesProxy);
            _bypassedProxy = usesProxy ? proxy : null;
            return response;
        }
        catch
        {
            _bypassedProxy = null; // the network may have changed, so try the proxy first next time
            throw;
        }

        Task<HttpResponseMessage> SendOver(bool usesProxy) => send(HttpClients.Get(usesProxy, pinnedServer), address);
    }

    private static bool IsConnectionFailure(Exception error) => error is HttpRequestException
    {
        HttpRequestError: HttpRequestError.ConnectionError or HttpRequestError.NameResolutionError or HttpRequestError.ProxyTunnelError,
    };
}
