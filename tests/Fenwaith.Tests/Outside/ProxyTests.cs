using System.IO;
using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Tests for players who only trust the certificate of one server, and whose system uses a proxy.</summary>
public sealed class ProxyTests
{
    private const string Refusal = "HTTP/1.1 403 Forbidden\r\nContent-Length: 0\r\n\r\n";
    private const string Answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nin";

    [Fact(SkipExceptions = [typeof(SocketException)])]
    public void Only_the_trusted_server_receives_requests_with_and_without_a_proxy()
    {
        _ = Dns.GetHostAddresses(Dns.GetHostName()); // throws if this machine can't resolve its own name, which skips the test
        const string untrusted = "The server's certificate is not trusted.";
        var folder = Directory.CreateTempSubdirectory("fenwaith-proxy-");
        using var player = new OtherProcess(RequestThroughEachProxy, folder.FullName);
        string[] expected =
        [
            "through the proxy: in",
            $"to somebody else through the proxy: {untrusted}",
            "past a proxy that refuses: in",
            $"to somebody else past a proxy that refuses: {untrusted}",
            "refused: 1",
            "through the same one where somebody else answers beside it: in",
            $"through a proxy with the server's certificate: {untrusted}",
            "heard without an answer: 1",
        ];
        Assert.Equal(expected, expected.Select(_ => player.ReadLine()));
        folder.Delete(recursive: true);
    }

    private static void RequestThroughEachProxy(string folder)
    {
        var told = ServerCertificate.LoadOrCreateOwn(Path.Combine(folder, "told"));
        var other = ServerCertificate.LoadOrCreateOwn(Path.Combine(folder, "other"));
        var proxy = new WebProxy();
        HttpClient.DefaultProxy = proxy;
        using var game = GameHost.Start();
        var name = Dns.GetHostName(); // unlike "localhost", this name goes through the proxy
        var server = StartServer(static line => SendAnswer(line, Answer), told);
        var stranger = StartServer(static line => SendAnswer(line, Answer), other);
        var (refused, leadsOn) = (0, false);
        var refusing = StartServer(line =>
        {
            if (leadsOn) return ForwardTo(line, server);
            refused++;
            return SendAnswer(line, Refusal);
        });

        SendRequest("through the proxy", server, StartServer(line => ForwardTo(line, server)));
        SendRequest("to somebody else through the proxy", stranger, StartServer(line => ForwardTo(line, stranger)));
        SendRequest("past a proxy that refuses", server, refusing);
        SendRequest("to somebody else past a proxy that refuses", stranger, refusing);
        Console.WriteLine($"refused: {refused}"); // after one refusal, requests bypass the proxy, because each failure could take long
        leadsOn = true; // the proxy works again, as when a laptop returns to the office
        SendRequest("through the same one where somebody else answers beside it", stranger, refusing);
        SendRequest("through a proxy with the server's certificate",
            server, StartServer(line => ForwardTo(line, server), told), "https");

        var heard = 0;
        var forgetful = StartServer(line => Task.FromResult(heard++), told);
        proxy.Address = new($"http://127.0.0.1:{StartServer(line => ForwardTo(line, forgetful))}");
        Http.Trust($"https://{name}:{forgetful}", told.Fingerprint);
        WaitForResponse(Http.Post($"https://{name}:{forgetful}", [("coins", "5")]));
        Console.WriteLine($"heard without an answer: {heard}");

        void SendRequest(string way, int port, int proxyPort, string scheme = "http")
        {
            proxy.Address = new($"{scheme}://127.0.0.1:{proxyPort}");
            Http.Trust($"https://{name}:{port}", told.Fingerprint);
            var request = Http.Get($"https://{name}:{port}");
            WaitForResponse(request);
            Console.WriteLine($"{way}: {request.Text}{request.Error}");
        }

        void WaitForResponse(HttpRequest request) => LongWait.Until(game, () => request.IsFinished).GetAwaiter().GetResult();
    }

    /// <summary>Starts a server that reads requests and lets the callback respond to them.</summary>
    /// <returns>The server's port.</returns>
    private static int StartServer(Func<Stream, Task> answer, ServerCertificate? certificate = null)
    {
        var listener = new TcpListener(IPAddress.Any, 0);
        listener.Start();
        Task.Run(async () =>
        {
            while (true) _ = Hear(await listener.AcceptTcpClientAsync());
        });
        return ((IPEndPoint)listener.LocalEndpoint).Port;

        async Task Hear(TcpClient client)
        {
            using var _ = client;
            Stream line = client.GetStream();
            if (certificate != null)
            {
                var tls = new SslStream(line);
                await tls.AuthenticateAsServerAsync(certificate.Options);
                line = tls;
            }
            var bytes = new byte[4096];
            var asked = "";
            while (!asked.Contains("\r\n\r\n", StringComparison.Ordinal))
            {
                var length = await line.ReadAsync(bytes);
                if (length == 0) return;
                asked += Encoding.ASCII.GetString(bytes, 0, length);
            }
            await answer(line);
        }
    }

    private static async Task SendAnswer(Stream line, string answer) => await line.WriteAsync(Encoding.ASCII.GetBytes(answer));

    private static async Task ForwardTo(Stream line, int port)
    {
        using var server = new TcpClient();
        await server.ConnectAsync(IPAddress.Loopback, port);
        await SendAnswer(line, "HTTP/1.1 200 OK\r\n\r\n");
        await Task.WhenAny(line.CopyToAsync(server.GetStream()), server.GetStream().CopyToAsync(line));
    }
}
