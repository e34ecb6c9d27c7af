using System.Net;
using System.Net.Sockets;
using System.Threading;

namespace Fenwaith.Engine;

/// <summary>Receives the result of an OAuth sign-in, when the browser is redirected to this computer.</summary>
public sealed class BrowserRedirectListener : IOperation, IDisposable
{
    public const string CancelledError = "cancelled", TimeoutError = "nobody came back";

    private static readonly TimeSpan _requestTimeout = TimeSpan.FromSeconds(10);

    private readonly string _path, _secret, _closingText;
    private readonly TcpListener _listener = new(IPAddress.Loopback, port: 0);
    private readonly CancellationTokenSource _timeoutSource;
    private readonly TaskCompletionSource<(string Code, string Error)> _result = new();

    /// <summary>Opens the local port. Call this before you open the page in the browser.</summary>
    /// <param name="path">Path of <see cref="Address"/>. Requests for other paths are ignored.</param>
    /// <param name="secret">Secret that the page sends back, so that nobody else can fake the result.</param>
    /// <param name="closingText">Text that the browser shows at the end.</param>
    public BrowserRedirectListener(string path, string secret, string closingText, TimeSpan timeout)
    {
        _path = "/" + path;
        _secret = secret;
        _closingText = closingText;
        _timeoutSource = new(timeout);
        _listener.Start();
        Port = ((IPEndPoint)_listener.LocalEndpoint).Port;
        _timeoutSource.Token.Register(() => Fail(TimeoutError));
        _ = Listen();
    }

    public int Port { get; }
    public string Address => string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{Port}{_path}");
    public bool IsFinished => _result.Task.IsCompleted;

    /// <summary>The code that the page has returned, or empty before that and after an error.</summary>
    public string Code => IsFinished ? _result.Task.Result.Code : "";

    public string Error => IsFinished ? _result.Task.Result.Error : "";

    private async Task Listen()
    {
        try
        {
            // Handle connections in parallel, because browsers also open spare ones on which they never send anything.
            while (!IsFinished) _ = HandleRequest(await _listener.AcceptTcpClientAsync());
        }
        catch (Exception error) when (error is SocketException or ObjectDisposedException) { } // thrown when the listener is closed
    }

    private async Task HandleRequest(TcpClient client)
    {
        using var timeout = new CancellationTokenSource(_requestTimeout);
        using (client)
        {
            try
            {
                var stream = client.GetStream();
                var parameters = BrowserRequest.GetParameters(await BrowserRequest.Read(stream, timeout.Token), _path);
                var hasSecret = parameters["state"] == _secret;
                if (hasSecret && parameters["code"] is { } code) Finish(code, error: "");
                else if (hasSecret) Fail(parameters["error"] ?? "no answer");
                var response = hasSecret
                    ? BrowserRequest.BuildResponse("200 OK", _closingText)
                    : BrowserRequest.BuildResponse("404 Not Found", text: "");
                await stream.WriteAsync(response, timeout.Token);
            }
            catch (Exception error) when (error is IOException or OperationCanceledException) { } // the browser may try again
        }
    }

    /// <summary>Sets the result and closes the port, unless the operation has already finished.</summary>
    private void Finish(string code, string error)
    {
        if (_result.TrySetResult((code, error))) _listener.Dispose();
    }

    private void Fail(string error) => Finish(code: "", error);

    public void Dispose() => Fail(CancelledError);
}
