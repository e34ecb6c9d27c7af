using System.IO;
using System.Net;
using System.Net.Http;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>
/// A proxy between one device and the server. It records requests and answers in order, and can be cut off. Random and secret values are
/// left out.
/// </summary>
internal sealed class RecordingProxy(int server, string machine, KnownSecrets known) : IDisposable
{
    /// <summary>Passwords and secrets, identifiers that devices generate, and properties of this computer.</summary>
    private static readonly ImmutableArray<string> _hiddenFields =
    [
        "psw", "npsw", "nickcr", "nickcrypt", "nicr", "crc", "sid", "has", "id", "did", "mac", "b", "rona",
        "sys", "des", "gpu", "ver", "vc",
    ];

    private static readonly HttpClient _client = new(new SocketsHttpHandler { UseProxy = false }) { Timeout = TimeSpan.FromMinutes(10) };

    private readonly List<(int Turn, string Text)> _requests = [];
    private HttpListener? _listener;

    public int Port { get; } = Ports.Free();

    /// <summary>Whether the connection works.</summary>
    public bool IsOpen
    {
        get => _listener != null;
        set
        {
            if (value == IsOpen) return;
            if (value) Open();
            else Dispose();
        }
    }

    /// <summary>The server executes the requests, but its answers never arrive.</summary>
    public bool DropsAnswers { get; set; }

    /// <summary>The server accepts only newer versions of the game.</summary>
    public bool IsGameTooOld { get; set; }

    /// <summary>
    /// The requests since the last call. Requests that the game sends in parallel arrive in any order, so these are sorted by text.
    /// Sign-ins and profile changes wait for each other, and keep their order.
    /// </summary>
    public string[] Take()
    {
        var inTurn = _requests.OrderBy(static one => one.Turn).ThenBy(static one => one.Turn == 0 ? one.Text : "", StringComparer.Ordinal);
        string[] heard = [.. inTurn.Select(static one => one.Text)];
        _requests.Clear();
        return heard;
    }

    private void Open()
    {
        _listener = new();
        _listener.Prefixes.Add(string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{Port}/"));
        _listener.Start();
        _ = AcceptRequests(_listener);
    }

    private async Task AcceptRequests(HttpListener door)
    {
        try
        {
            while (true)
            {
                var visit = await door.GetContextAsync();
                try { await Forward(visit); }
                catch (Exception error) when (error is not (HttpListenerException or ObjectDisposedException))
                {
                    _requests.Add((0, $"    {machine} can't be understood: {error}"));
                    visit.Response.Abort(); // otherwise the game would wait forever
                }
            }
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) { } // the connection was cut
    }

    private async Task Forward(HttpListenerContext visit)
    {
        var (asked, answer) = (visit.Request, visit.Response);
        var script = Scripts.All.First(script => asked.Url!.AbsolutePath.EndsWith('/' + script.File, StringComparison.Ordinal));
        using var sent = new MemoryStream();
        await asked.InputStream.CopyToAsync(sent);
        var values = known.Read(script, script.IsGet ? asked.Url!.Query.TrimStart('?') : Encoding.UTF8.GetString(sent.ToArray()));
        var (status, text) = (200, Answers.VersionTooOld);
        if (!(IsGameTooOld && script == Scripts.LogIn)) (status, text) = await Ask(asked, sent.ToArray());
        known.UpdateFrom(script, values, text);
        Note(script, values, status, text);
        answer.KeepAlive = false; // otherwise a cut connection would show in random ways
        if (DropsAnswers)
        {
            answer.ContentLength64 = 1; // announces a byte that never arrives; without it, this would be a valid empty answer
            answer.Abort();
            return;
        }
        answer.StatusCode = status;
        answer.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
    }

    /// <summary>
    /// Repeats requests that the server refuses because of its rate limit, since the game's time runs faster than the server's.
    /// </summary>
    private async Task<(int Status, string Text)> Ask(HttpListenerRequest asked, byte[] body)
    {
        while (true)
        {
            using var request = new HttpRequestMessage(new(asked.HttpMethod), $"http://127.0.0.1:{server}{asked.RawUrl}");
            if (asked.HasEntityBody) request.Content = new ByteArrayContent(body) { Headers = { { "Content-Type", asked.ContentType } } };
            request.Headers.Add(Scripts.DeviceHeader, asked.Headers[Scripts.DeviceHeader] ?? "");
            using var response = await _client.SendAsync(request);
            if (response.StatusCode != HttpStatusCode.TooManyRequests)
                return ((int)response.StatusCode, await response.Content.ReadAsStringAsync());
            await Task.Delay(100);
        }
    }

    private void Note(Script script, IReadOnlyDictionary<string, string> values, int status, string text)
    {
        var shown = values.Where(static field => field.Value != "" && !_hiddenFields.Contains(field.Key));
        var fields = string.Concat(shown.Select(static field => $" {field.Key}={field.Value}"));
        var reply = text == "" ? "nothing" : "something";
        if (status != 200) reply = $"{status}";
        else if (script.Reply is ReplyKind.Word or ReplyKind.Unread && text != "") reply = text.Split(' ')[0];
        var turn = script == Scripts.LogIn ? 1 : script.Reply == ReplyKind.Unread ? 2 : 0;
        _requests.Add((turn, $"    {machine} {Path.GetFileNameWithoutExtension(script.File)}{fields} -> {reply}"));
    }

    public void Dispose()
    {
        _listener?.Close();
        _listener = null;
    }
}
