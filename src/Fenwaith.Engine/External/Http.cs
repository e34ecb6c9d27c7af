using System.Net.Http;

namespace Fenwaith.Engine;

/// <summary>Sends web requests. A request is completed even if the object that started it has been destroyed.</summary>
public static class Http
{
    /// <summary>How long a request waits for an earlier one that should arrive first. After that, it is sent all the same.</summary>
    private static readonly TimeSpan _previousRequestTimeout = TimeSpan.FromSeconds(20);

    private static readonly TimeSpan _defaultShutdownTimeout = TimeSpan.FromSeconds(3);

    /// <summary>Requests that are running, or whose results the game hasn't got yet. It only gets them at the start of a frame.</summary>
    private static readonly List<HttpRequest> _requests = [];
    private static HttpSender _sender = new();

    /// <summary>Maximum time for which unfinished requests may delay the end of the program.</summary>
    internal static TimeSpan ShutdownTimeout { get; set; } = _defaultShutdownTimeout;

    /// <summary>Accepts only this certificate from the given server, even if it's self-signed. Doesn't affect other servers.</summary>
    /// <param name="address">Any address of the server.</param>
    /// <param name="fingerprint">SHA-256 fingerprint of the certificate in hexadecimal digits.</param>
    public static void TrustCertificate(string address, string fingerprint) =>
        _sender.PinnedServer = new(new Uri(address), fingerprint);

    public static HttpRequest Get(string address) => Begin(address, client => client.GetAsync(address));

    /// <summary>Posts a form. Its fields are sent in the given order.</summary>
    /// <param name="previousRequest">An earlier request that should arrive first. This one waits for it, up to a time limit.</param>
    /// <param name="header">An additional HTTP header.</param>
    public static HttpRequest Post(
        string address, IEnumerable<(string Name, string Value)> fields,
        HttpRequest? previousRequest = null, (string Name, string Value)? header = null)
    {
        var form = new FormUrlEncodedContent(
            [.. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value))]);
        if (header != null) form.Headers.Add(header.Value.Name, header.Value.Value);
        return Begin(address, client => client.PostAsync(address, form), previousRequest);
    }

    private static HttpRequest Begin(
        string address, Func<HttpClient, Task<HttpResponseMessage>> send, HttpRequest? previousRequest = null)
    {
        var sender = _sender;
        var request = new HttpRequest(Task.Run(async () =>
        {
            if (previousRequest != null)
                await Task.WhenAny(previousRequest.Response, Task.Delay(_previousRequestTimeout));
            return await sender.GetResult(address, send);
        }));
        _requests.Add(request);
        return request;
    }

    /// <summary>Makes the results of finished requests available to the game.</summary>
    internal static void DeliverResponses() => _requests.RemoveAll(static request => request.TryFinish());

    /// <summary>Waits for all unfinished requests, which would otherwise be cancelled when the program ends.</summary>
    internal static void WaitForRequests() =>
        Task.WaitAll([.. _requests.Select(static request => request.Response)], ShutdownTimeout);

    internal static void Reset()
    {
        _requests.Clear();
        _sender = new();
        ShutdownTimeout = _defaultShutdownTimeout;
    }
}
