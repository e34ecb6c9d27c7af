using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;

namespace Fenwaith.Engine;

/// <summary>A request on its way. Its result shows in a later frame, never inside the call.</summary>
public sealed class HttpRequest : IFinishes
{
    internal HttpRequest(Task<(string Text, string Error)> answer) => Answer = answer;

    internal Task<(string Text, string Error)> Answer { get; }

    public bool IsFinished { get; private set; }

    /// <summary>What went wrong; empty only for an answer of success.</summary>
    public string Error { get; private set; } = "";
    public string Text { get; private set; } = "";

    internal void Show() => ((Text, Error), IsFinished) = (Answer.Result, true);
}

/// <summary>Web requests. One that nobody waits for any more is still sent to its end.</summary>
public static class Http
{
    private static readonly HttpClient _client = new(new SocketsHttpHandler { UseCookies = false }) { Timeout = Timeout.InfiniteTimeSpan };
    private static readonly List<HttpRequest> _running = [];

    public static HttpRequest Get(string address) => Begin(address, static (client, address) => client.GetAsync(address));

    /// <summary>Sends form fields in their order.</summary>
    public static HttpRequest Post(string address, IEnumerable<(string Name, string Value)> fields)
    {
        var form = new FormUrlEncodedContent([.. fields.Select(static field => KeyValuePair.Create(field.Name, field.Value))]);
        return Begin(address, (client, address) => client.PostAsync(address, form));
    }

    private static HttpRequest Begin(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        var request = new HttpRequest(Task.Run(() => Answer(address, send)));
        _running.Add(request);
        return request;
    }

    private static async Task<(string, string)> Answer(string address, Func<HttpClient, string, Task<HttpResponseMessage>> send)
    {
        try
        {
            using var response = await send(_client, address);
            var text = await response.Content.ReadAsStringAsync();
            return (text, response.IsSuccessStatusCode ? "" : $"{(int)response.StatusCode} {response.ReasonPhrase}");
        }
        catch (Exception error) { return ("", error.Message == "" ? error.GetType().Name : error.Message); }
    }

    /// <summary>Makes finished requests visible.</summary>
    internal static void Deliver()
    {
        for (var i = 0; i < _running.Count; i++)
        {
            if (!_running[i].Answer.IsCompleted) continue;
            _running[i].Show();
            _running.RemoveAt(i--);
        }
    }

    internal static void Reset() => _running.Clear();
}
