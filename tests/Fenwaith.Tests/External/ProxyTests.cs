using System.IO;
using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Tests games that trust only the certificate of one server, on systems that use a proxy.</summary>
public sealed class ProxyTests
{
    private const string RefusalResponse = "HTTP/1.1 403 Forbidden\r\nContent-Length: 0\r\n\r\n";
    private const string SuccessResponse = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nin";

    [Fact(SkipExceptions = [typeof(SocketException)])]
    public void Only_the_trusted_server_receives_requests_with_and_without_a_proxy()
    {
        // If this machine can't resolve its own name, this call throws, and the test is skipped.
        _ = Dns.GetHostAddresses(Dns.GetHostName());
        const string untrustedError = "The server's certificate is not trusted.";
        var dataFolder = Directory.CreateTempSubdirectory("fenwaith-proxy-");
        using var gameProcess = new ChildProcess(RequestThroughEachProxy, dataFolder.FullName);
        string[] expectedOutput =
        [
            "through the proxy: in",
            $"to somebody else through the proxy: {untrustedError}",
            "past a proxy that refuses: in",
            $"to somebody else past a proxy that refuses: {untrustedError}",
            "refused: 1",
            "through the same one where somebody else answers beside it: in",
            $"through a proxy with the server's certificate: {untrustedError}",
            "heard without an answer: 1",
        ];
        Assert.Equal(expectedOutput, expectedOutput.Select(_ => gameProcess.ReadLine()));
        dataFolder.Delete(recursive: true);
    }

    private static void RequestThroughEachProxy(string dataFolder)
    {
        var trustedCertificate = CertificateFiles.LoadOrCreateSelfSigned(Path.Combine(dataFolder, "told"));
        var otherCertificate = CertificateFiles.LoadOrCreateSelfSigned(Path.Combine(dataFolder, "other"));
        var proxy = new WebProxy();
        HttpClient.DefaultProxy = proxy;
        using var game = GameHost.Start();
        var hostName = Dns.GetHostName(); // unlike "localhost", this name goes through the proxy
        var trustedPort = StartServer(static stream => SendResponse(stream, SuccessResponse), trustedCertificate);
        var untrustedPort = StartServer(static stream => SendResponse(stream, SuccessResponse), otherCertificate);
        var (refusalCount, isForwarding) = (0, false);
        var refusingProxyPort = StartServer(stream =>
        {
            if (isForwarding) return ForwardTo(stream, trustedPort);
            refusalCount++;
            return SendResponse(stream, RefusalResponse);
        });

        SendRequest("through the proxy", trustedPort, StartServer(stream => ForwardTo(stream, trustedPort)));
        SendRequest("to somebody else through the proxy", untrustedPort, StartServer(stream => ForwardTo(stream, untrustedPort)));
        SendRequest("past a proxy that refuses", trustedPort, refusingProxyPort);
        SendRequest("to somebody else past a proxy that refuses", untrustedPort, refusingProxyPort);
        Console.WriteLine($"refused: {refusalCount}"); // after one refusal, requests bypass the proxy, because each failure could take long
        isForwarding = true; // the proxy works again, as when a laptop returns to the office
        SendRequest("through the same one where somebody else answers beside it", untrustedPort, refusingProxyPort);
        SendRequest("through a proxy with the server's certificate",
            trustedPort, StartServer(stream => ForwardTo(stream, trustedPort), trustedCertificate), "https");

        var requestCount = 0;
        var silentPort = StartServer(stream => Task.FromResult(requestCount++), trustedCertificate);
        proxy.Address = new($"http://127.0.0.1:{StartServer(stream => ForwardTo(stream, silentPort))}");
        Http.TrustCertificate($"https://{hostName}:{silentPort}", trustedCertificate.Fingerprint);
        WaitForResponse(Http.Post($"https://{hostName}:{silentPort}", [("coins", "5")]));
        Console.WriteLine($"heard without an answer: {requestCount}");

        void SendRequest(string description, int port, int proxyPort, string scheme = "http")
        {
            proxy.Address = new($"{scheme}://127.0.0.1:{proxyPort}");
            Http.TrustCertificate($"https://{hostName}:{port}", trustedCertificate.Fingerprint);
            var request = Http.Get($"https://{hostName}:{port}");
            WaitForResponse(request);
            Console.WriteLine($"{description}: {request.Text}{request.Error}");
        }

        void WaitForResponse(HttpRequest request) => WaitHelper.WaitUntil(game, () => request.IsFinished).GetAwaiter().GetResult();
    }

    /// <summary>Starts a server that reads requests and lets the callback respond to them.</summary>
    /// <returns>The server's port.</returns>
    private static int StartServer(Func<Stream, Task> respond, ServerCertificate? certificate = null)
    {
        var listener = new TcpListener(IPAddress.Any, 0);
        listener.Start();
        Task.Run(async () =>
        {
            while (true) _ = HandleClient(await listener.AcceptTcpClientAsync());
        });
        return ((IPEndPoint)listener.LocalEndpoint).Port;

        async Task HandleClient(TcpClient client)
        {
            using var _ = client;
            Stream stream = client.GetStream();
            if (certificate != null)
            {
                var tlsStream = new SslStream(stream);
                await tlsStream.AuthenticateAsServerAsync(certificate.AuthenticationOptions);
                stream = tlsStream;
            }
            var buffer = new byte[4096];
            var request = "";
            while (!request.Contains("\r\n\r\n", StringComparison.Ordinal))
            {
                var length = await stream.ReadAsync(buffer);
                if (length == 0) return;
                request += Encoding.ASCII.GetString(buffer, 0, length);
            }
            await respond(stream);
        }
    }

    private static async Task SendResponse(Stream stream, string response) => await stream.WriteAsync(Encoding.ASCII.GetBytes(response));

    private static async Task ForwardTo(Stream stream, int port)
    {
        using var server = new TcpClient();
        await server.ConnectAsync(IPAddress.Loopback, port);
        await SendResponse(stream, "HTTP/1.1 200 OK\r\n\r\n");
        await Task.WhenAny(stream.CopyToAsync(server.GetStream()), server.GetStream().CopyToAsync(stream));
    }
}
