using System.Net.Http;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Fenwaith.Engine;

/// <summary>Sends requests through the system's proxy or, if that doesn't allow them, directly.</summary>
internal sealed class HttpSender
{
    /// <summary>The system's proxy if it has failed. Later requests try a direct connection first.</summary>
    private Uri? _failedProxy;

    public PinnedServer? PinnedServer { get; set; }

    /// <summary>Sends a request and reads the response. Never throws: the result has the error.</summary>
    /// <param name="sendRequest">Sends the request with a client. May be called again with another one.</param>
    public async Task<HttpResult> GetResult(string address, Func<HttpClient, Task<HttpResponseMessage>> sendRequest)
    {
        try
        {
            using var response = await Send(new(address), sendRequest);
            var text = await response.Content.ReadAsStringAsync();
            var error = response.IsSuccessStatusCode ? "" : $"{(int)response.StatusCode} {response.ReasonPhrase}";
            return new(text, error, response.StatusCode, HasReachedServer: true);
        }
        catch (HttpRequestException error) when (error.InnerException is AuthenticationException)
        {
            return new(Text: "", Error: "The server's certificate is not trusted.", HasUntrustedCertificate: true);
        }
        catch (Exception error)
        {
            var message = error.Message == "" ? error.GetType().Name : error.Message;
            return new(Text: "", Error: message, HasReachedServer: !IsConnectionFailure(error));
        }
    }

    private async Task<HttpResponseMessage> Send(Uri server, Func<HttpClient, Task<HttpResponseMessage>> sendRequest)
    {
        if (server.IsLoopback) return await SendVia(usesProxy: false);
        var hasProxyFailed = _failedProxy != null && _failedProxy == HttpClient.DefaultProxy.GetProxy(server);
        var usesProxyFirst = !hasProxyFailed;
        try { return await SendVia(usesProxyFirst); }
        catch (Exception error) when (IsConnectionFailure(error) && HttpClient.DefaultProxy.GetProxy(server) is { } proxy)
        {
            // There is a proxy, so try the other way. If that works, later requests start with it.
            var response = await SendVia(usesProxy: !usesProxyFirst);
            _failedProxy = usesProxyFirst ? proxy : null;
            return response;
        }
        catch
        {
            _failedProxy = null; // the network may have changed, so try the proxy first next time
            throw;
        }

        Task<HttpResponseMessage> SendVia(bool usesProxy)
        {
            var isPinned = PinnedServer?.Address.Authority == server.Authority;
            return sendRequest(HttpClients.Get(usesProxy, isPinned ? PinnedServer : null));
        }
    }

    /// <summary>Whether a request has certainly failed before it could reach the server.</summary>
    private static bool IsConnectionFailure(Exception error) => error is HttpRequestException
    {
        HttpRequestError: HttpRequestError.ConnectionError
            or HttpRequestError.NameResolutionError
            or HttpRequestError.ProxyTunnelError,
    };
}

/// <summary>A server from which only one certificate is accepted.</summary>
/// <param name="Fingerprint">SHA-256 fingerprint of the certificate in hexadecimal digits.</param>
internal sealed record PinnedServer(Uri Address, string Fingerprint)
{
    public bool Matches(X509Certificate? certificate)
    {
        var fingerprint = certificate?.GetCertHashString(HashAlgorithmName.SHA256);
        return string.Equals(fingerprint, Fingerprint, StringComparison.OrdinalIgnoreCase);
    }
}
