using System.Net;

namespace Fenwaith.Engine;

/// <summary>What became of a web request.</summary>
/// <param name="Error">Error message, or empty if the request succeeded.</param>
/// <param name="Status">The status code of the response, or null if there was none.</param>
internal readonly record struct HttpResult(
    string Text, string Error, HttpStatusCode? Status = null, bool HasReachedServer = false, bool HasUntrustedCertificate = false);

/// <summary>A web request. Its result becomes available in a later frame.</summary>
public sealed class HttpRequest : IOperation
{
    private HttpResult _result = new("", "");

    internal HttpRequest(Task<HttpResult> response) => Response = response;

    internal Task<HttpResult> Response { get; }

    public bool IsFinished { get; private set; }
    public string Error => _result.Error;
    public string Text => _result.Text;

    /// <summary>Whether the server rejected the request because of a rate limit. Try again later.</summary>
    public bool IsRateLimited => _result.Status == HttpStatusCode.TooManyRequests;

    /// <summary>Whether the server's certificate wasn't trusted. Nothing was sent in that case.</summary>
    public bool HasUntrustedCertificate => _result.HasUntrustedCertificate;

    /// <summary>Whether the request may have reached the server, which may have processed it even if it failed here.</summary>
    public bool HasReachedServer => _result.HasReachedServer;

    internal bool TryFinish()
    {
        if (!Response.IsCompleted) return false;
        _result = Response.Result;
        return IsFinished = true;
    }
}
