using System.Collections.Concurrent;
using System.Net;
using System.Net.Http;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A simulated player who sends requests to a server on this machine without running the game.</summary>
/// <param name="Secret">The secret that the server gave to this player's device.</param>
internal sealed record ServerPlayer(int Port, string Nick, string Password, DeviceSecret? Secret = null)
{
    private static readonly ConcurrentDictionary<string, HttpClient> _clients = [];

    /// <summary>Encrypts this player's requests with the device's secret, or with the password if there is no secret yet.</summary>
    public Cipher Cipher => Secret?.Cipher ?? Cipher.FromPassword(Password);

    /// <summary>Signs in with the password. This ends the session on the previous device.</summary>
    public async Task<ServerPlayer> SignIn()
    {
        var reply = await Ask(Endpoints.LogIn, ("ver", "94"), ("psw", Password));
        return reply.Split(' ') is [Replies.Info, var nick, var secret, ..]
            ? this with { Nick = nick, Secret = DeviceSecret.Parse(secret) }
            : throw new InvalidOperationException($"{Nick} can't sign in: {reply}");
    }

    /// <summary>The random name that this player's device sends with each request.</summary>
    public string Device { get; init; } = "";

    /// <summary>The IP address that the requests come from. All addresses that begin with 127 belong to this machine.</summary>
    public string SourceAddress { get; init; } = "127.0.0.1";

    /// <summary>
    /// Sends a request as the game would, and returns the text of the reply. The player's name and secret are filled in if the endpoint has
    /// such fields.
    /// </summary>
    public async Task<string> Ask(Endpoint endpoint, params (string Name, string Value)[] givenValues) =>
        (await SendRequest(endpoint, givenValues)).Text;

    public Task<(int Status, string Text)> SendRequest(Endpoint endpoint, params (string Name, string Value)[] givenValues) =>
        Post(endpoint, CreateForm(endpoint, givenValues));

    /// <summary>Creates a complete form. Fields that aren't given get a valid default value.</summary>
    public IEnumerable<(string Name, string Value)> CreateForm(Endpoint endpoint, params (string Name, string Value)[] givenValues)
    {
        var values = endpoint.Fields.Where(static field => !field.IsOptional)
            .ToDictionary(static field => field.Name, GetDefaultValue);
        if (endpoint.SenderFieldName is { } sender) values[sender] = Nick;
        if (endpoint.ProofField is { } proof) values[proof.Name] = endpoint.GetExpectedProof(Nick);
        foreach (var (name, value) in givenValues) values[name] = value;
        return endpoint.EncodeFields(values, Cipher);

        static string GetDefaultValue(EndpointField field) =>
            field.Kind switch { FieldKind.String => "", FieldKind.Bool => "False", _ => "0" };
    }

    public Task<(int Status, string Text)> Post(Endpoint endpoint, IEnumerable<(string Name, string Value)> fields) =>
        Post(endpoint, new FormUrlEncodedContent(fields.Select(static field => KeyValuePair.Create(field.Name, field.Value))));

    public async Task<(int Status, string Text)> Post(Endpoint endpoint, HttpContent body)
    {
        var address = string.Create(CultureInfo.InvariantCulture, $"http://127.0.0.1:{Port}/{Endpoints.Folder}{endpoint.FileName}");
        if (Device != "") body.Headers.Add(Endpoints.DeviceHeader, Device);
        var client = _clients.GetOrAdd(SourceAddress, CreateClient);
        using var response = endpoint.IsGetRequest
            ? await client.GetAsync($"{address}?{await body.ReadAsStringAsync()}")
            : await client.PostAsync(address, body);
        return ((int)response.StatusCode, await response.Content.ReadAsStringAsync());
    }

    private static HttpClient CreateClient(string sourceAddress) => new(new SocketsHttpHandler
    {
        ConnectCallback = async (context, cancellation) =>
        {
            var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
            socket.Bind(new IPEndPoint(IPAddress.Parse(sourceAddress), 0));
            await socket.ConnectAsync(context.DnsEndPoint, cancellation);
            return new NetworkStream(socket, ownsSocket: true);
        },
    })
    {
        Timeout = Timeout.InfiniteTimeSpan, // on a busy machine, thousands of requests may take minutes
    };
}
