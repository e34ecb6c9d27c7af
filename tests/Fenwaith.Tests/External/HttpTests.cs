using System.Net;
using System.Net.Http;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;

namespace Fenwaith.Tests;

public sealed class HttpTests
{
    private sealed class RequestOwner : Component;

    [Fact]
    public void Mailto_link_cannot_attach_files_or_add_recipients()
    {
        using var game = GameHost.Start();
        Uri? openedLink = null;
        App.LinkOpener = link => openedLink = link;
        Assert.True(App.OpenLink("mailto:help@example.org?subject=Hello%20you&attach=/etc/passwd&Body=Text&bcc=eve@example.org"));
        Assert.Equal("mailto:help@example.org?subject=Hello%20you&Body=Text", openedLink?.AbsoluteUri);
    }

    /// <summary>Starts a server that sends the given response to a single request. The returned task contains that request.</summary>
    private static (string Address, Task<string> Request) StartServer(string response)
    {
        var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var receivedRequest = Task.Run(async () =>
        {
            using var client = await listener.AcceptTcpClientAsync();
            var stream = client.GetStream();
            var buffer = new byte[4096];
            var requestText = "";
            while (!IsComplete(requestText)) requestText += Encoding.UTF8.GetString(buffer, 0, await stream.ReadAsync(buffer));
            await stream.WriteAsync(Encoding.UTF8.GetBytes(response));
            listener.Stop();
            return requestText;
        });
        return ($"http://127.0.0.1:{((IPEndPoint)listener.LocalEndpoint).Port}/game", receivedRequest);

        static bool IsComplete(string requestText)
        {
            if (!requestText.Contains("\r\n\r\n", StringComparison.Ordinal)) return false;
            // The form fields of a POST request follow after the empty line.
            var isPostRequest = requestText.StartsWith("POST", StringComparison.Ordinal);
            return !isPostRequest || !requestText.EndsWith("\r\n\r\n", StringComparison.Ordinal);
        }
    }

    private static async Task WaitForResponse(GameHost game, HttpRequest request)
    {
        Assert.False(request.IsFinished);
        Assert.True(await WaitHelper.WaitUntil(game, () => request.IsFinished));
    }

    [Fact]
    public async Task Form_fields_are_sent_in_order_and_the_response_arrives_in_a_later_frame()
    {
        using var game = GameHost.Start();
        var (address, receivedRequest) = StartServer("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ndone");
        var request = Http.Post(address, [("b", "1 &"), ("a", "Дозор"), ("b", "2")]);
        await WaitForResponse(game, request);
        Assert.Equal(("done", ""), (request.Text, request.Error));
        Assert.EndsWith("b=1+%26&a=%D0%94%D0%BE%D0%B7%D0%BE%D1%80&b=2", await receivedRequest);
    }

    [Fact]
    public void System_proxy_is_not_used_for_servers_on_this_machine()
    {
        using var gameProcess = new ChildProcess(
            SendRequestBehindProxy, StartServer("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\ndone").Address);
        Assert.Equal("done", gameProcess.ReadLine());
    }

    private static void SendRequestBehindProxy(string address)
    {
        HttpClient.DefaultProxy = new WebProxy("127.0.0.1", 9); // nothing listens on this port
        using var game = GameHost.Start();
        var request = Http.Get(address);
        WaitForResponse(game, request).GetAwaiter().GetResult();
        Console.WriteLine(request.Text + request.Error);
    }

    [Theory]
    [InlineData("HTTP/1.1 500 Broken\r\nContent-Length: 3\r\n\r\nbad", "500 Broken")]
    [InlineData("nonsense", "")]
    [InlineData("HTTP/1.1 200 OK\r\nContent-Length: 2000000000\r\n\r\n", "maximum buffer size")] // the response would need too much memory
    public async Task Failed_request_has_an_error_text(string response, string expectedError)
    {
        using var game = GameHost.Start();
        var request = Http.Get(StartServer(response).Address);
        await WaitForResponse(game, request);
        Assert.NotEqual("", request.Error);
        Assert.Contains(expectedError, request.Error);
    }

    [Fact]
    public void Unavailable_services_report_failure_in_a_later_frame()
    {
        using var game = GameHost.Start();
        List<string> results = [];
        ExternalServices.Store.Start([], static _ => { }, static _ => { }, purchase => results.Add(purchase.Product));
        ExternalServices.Store.Buy("gold");
        ExternalServices.Videos.Show("coins", result => results.Add($"video {result}"));
        ExternalServices.Players.SignIn(result => results.Add($"signed in {result.IsSignedIn}"));
        Assert.Empty(results);
        game.Advance(0.01);
        Assert.Equal(["gold", "video Failed", "signed in False"], results);
    }
}
