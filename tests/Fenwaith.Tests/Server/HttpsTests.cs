using System.IO;
using System.Net;
using System.Net.Http;
using System.Net.Security;
using System.Net.Sockets;
using System.Runtime.Versioning;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class HttpsTests : IDisposable
{
    private const string UntrustedError = "The server's certificate is not trusted.";

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-https-");

    public void Dispose() => _folder.Delete(recursive: true);

    private HostSettings Settings => new() { DataFolder = _folder.FullName };

    private static string GetFingerprint(ServerHost server) => server.Address.JoinOptions.Split(" --trust ")[1];

    /// <summary>Creates a certificate for a host name, signed by a separate authority, and returns the path of its file.</summary>
    /// <param name="isForDomain">Whether the certificate is also valid for all subdomains.</param>
    private string CreateSignedCertificate(string hostName, bool hasAddress = false, bool isForDomain = false, int daysLeft = 1)
    {
        using var key = ECDsa.Create();
        var issuerName = new X500DistinguishedName("CN=Somebody else");
        var request = new CertificateRequest($"CN={hostName}", key, HashAlgorithmName.SHA256);
        var alternativeNames = new SubjectAlternativeNameBuilder();
        alternativeNames.AddDnsName(hostName);
        if (isForDomain) alternativeNames.AddDnsName($"*.{hostName}");
        if (hasAddress) alternativeNames.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(alternativeNames.Build());
        using var certificate = request.Create(
            issuerName, X509SignatureGenerator.CreateForECDsa(key),
            DateTimeOffset.UtcNow.AddDays(-90), DateTimeOffset.UtcNow.AddDays(daysLeft), [1]);
        var path = Path.Combine(_folder.FullName, "signed.pem");
        File.WriteAllText(path, $"{certificate.ExportCertificatePem()}\n{key.ExportPkcs8PrivateKeyPem()}\n");
        return path;
    }

    /// <summary>Asks the server whether an account name is taken, as the game does.</summary>
    private static async Task<(string Text, string Error)> AskServer(
        GameHost game, ServerHost server, string scheme, string hostName = "127.0.0.1")
    {
        var form = new ServerPlayer(server.Port, "Hunter", "secret77").CreateForm(Endpoints.CheckNick);
        var request = Http.Post($"{scheme}://{hostName}:{server.Port}/{Endpoints.Folder}{Endpoints.CheckNick.FileName}", form);
        await WaitHelper.WaitUntil(game, () => request.IsFinished);
        return (request.Text, request.Error);
    }

    [Fact]
    public async Task Game_trusts_only_the_certificate_it_was_given()
    {
        using var game = GameHost.Start();
        using var server = new ServerHost(Settings);
        var address = $"https://127.0.0.1:{server.Port}/";
        var fingerprint = GetFingerprint(server);
        Assert.Equal(("", UntrustedError), await AskServer(game, server, "https"));
        Http.TrustCertificate(address, new string('A', fingerprint.Length));
        Assert.Equal(("", UntrustedError), await AskServer(game, server, "https"));
        Http.TrustCertificate("https://127.0.0.1:1/", fingerprint);
        Assert.Equal(("", UntrustedError), await AskServer(game, server, "https"));
        Http.TrustCertificate(address, fingerprint.ToLowerInvariant());
        Assert.Equal((Replies.False, ""), await AskServer(game, server, "https"));
        Assert.Equal((Replies.False, ""), await AskServer(game, server, "http"));
    }

    /// <summary>An attacker pretends to be the server and uses a self-signed certificate.</summary>
    [Fact]
    public async Task Man_in_the_middle_receives_no_data()
    {
        using var game = GameHost.Start();
        using var server = new ServerHost(Settings);
        using var key = ECDsa.Create();
        var certificateRequest = new CertificateRequest("CN=127.0.0.1", key, HashAlgorithmName.SHA256);
        using var certificate = certificateRequest.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
        // On Windows, a TLS server can only use keys loaded from a PFX.
        using var serverCertificate = X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pkcs12), password: null);

        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var address = $"https://{listener.LocalEndpoint}/";
        Http.TrustCertificate(address, GetFingerprint(server));
        var request = Http.Post(address + Endpoints.LogIn.FileName, [("psw", "secret77")]);
        using var stream = new SslStream((await listener.AcceptTcpClientAsync(TestContext.Current.CancellationToken)).GetStream());
        var receivedBytes = new byte[1000];
        var receivedLength = 0;
        try
        {
            await stream.AuthenticateAsServerAsync(serverCertificate);
            receivedLength = await stream.ReadAsync(receivedBytes, TestContext.Current.CancellationToken);
        }
        catch (Exception error) when (error is IOException or AuthenticationException) { } // the game closed the connection

        Assert.Equal(0, receivedLength);
        while (!request.IsFinished) game.Advance(0.01);
        Assert.Equal(UntrustedError, request.Error);
    }

    [Theory]
    [InlineData(false, HttpStatusCode.Forbidden)]
    [InlineData(true, HttpStatusCode.OK)]
    public async Task Plain_http_from_other_machines_is_refused_without_a_proxy(bool allowsPlainHttp, HttpStatusCode expectedStatus)
    {
        using var server = new ServerHost(Settings with { ListenAddress = "0.0.0.0", AllowsPlainHttp = allowsPlainHttp });
        // Requests to the server's network address seem to come from the network, even if they come from this machine.
        var networkAddress = server.Address.JoinOptions.Split(' ')[1];
        var localAddress = Ports.GetAddress(server.Port);
        Assert.SkipWhen(networkAddress == localAddress, "This machine isn't connected to a network.");
        using var client = new HttpClient();
        foreach (var (host, status) in new[] { (networkAddress, expectedStatus), (localAddress, HttpStatusCode.OK) })
        {
            using var response = await client.GetAsync($"http://{host}/", TestContext.Current.CancellationToken);
            Assert.Equal(status, response.StatusCode);
        }
    }

    [Fact]
    public void Fingerprint_stays_the_same_after_a_restart()
    {
        string fingerprint;
        using (var server = new ServerHost(Settings)) fingerprint = GetFingerprint(server);
        using (var server = new ServerHost(Settings)) Assert.Equal(fingerprint, GetFingerprint(server));
    }

    [Fact, UnsupportedOSPlatform("windows")]
    public void Server_key_is_readable_only_by_its_owner()
    {
        Assert.SkipWhen(OperatingSystem.IsWindows(), "On Windows, other users can't read the folder anyway.");
        using (var server = new ServerHost(Settings)) _ = GetFingerprint(server);
        var fileMode = File.GetUnixFileMode(Path.Combine(_folder.FullName, "certificate.pfx"));
        Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, fileMode);
    }

    /// <summary>
    /// A power failure can leave an empty file. The server's operator has to decide what to do, because there may be a backup, and because
    /// all players know the old certificate.
    /// </summary>
    [Fact]
    public void Empty_certificate_file_is_not_replaced_automatically()
    {
        var path = Path.Combine(_folder.FullName, "certificate.pfx");
        File.WriteAllBytes(path, []);
        using var server = new ServerHost(Settings);
        Assert.Contains("backup", Assert.Throws<InvalidOperationException>(() => server.Address.JoinOptions).Message);
        Assert.Empty(File.ReadAllBytes(path));
    }

    /// <summary>Players' accounts are bound to the certificate whose fingerprint they were given.</summary>
    [Theory]
    [InlineData("127.0.0.1")]
    [InlineData("localhost")] // the certificate is for another name
    public async Task Existing_players_can_connect_after_the_server_gets_a_signed_certificate(string hostName)
    {
        using var game = GameHost.Start();
        string fingerprint;
        using (var server = new ServerHost(Settings)) fingerprint = GetFingerprint(server);
        using var signedServer = new ServerHost(Settings with { CertificateFile = CreateSignedCertificate("battle.example") });
        Assert.Equal($"--server battle.example:{signedServer.Port}", signedServer.Address.JoinOptions);
        Http.TrustCertificate($"https://{hostName}:{signedServer.Port}", fingerprint);
        Assert.Equal((Replies.False, ""), await AskServer(game, signedServer, "https", hostName));
    }

    /// <summary>
    /// A wildcard certificate is also valid for other servers of the same domain. If one of them is dishonest, it could use its players'
    /// sign-ins on this server.
    /// </summary>
    [Theory]
    [InlineData("battle.example.org", Replies.True)]
    [InlineData("other.example.org", Replies.False)]
    public async Task Sign_in_for_another_server_of_the_domain_is_refused(string serverName, string expectedReply)
    {
        var settings = Settings with { CertificateFile = CreateSignedCertificate("*.example.org"), PublicName = "battle.example.org" };
        Assert.Equal(expectedReply, await SignIn(settings, serverName));
    }

    [Fact]
    public void Operator_with_a_wildcard_certificate_is_asked_for_the_servers_name()
    {
        var settings = Settings with { CertificateFile = CreateSignedCertificate("example.org", isForDomain: true) };
        using (var server = new ServerHost(settings)) Assert.True(server.Address.NeedsPublicName);
        using (var server = new ServerHost(settings with { PublicName = "battle.example.org" }))
            Assert.False(server.Address.NeedsPublicName);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(-1, true)]
    public void Operator_is_warned_when_the_certificate_has_expired(int daysLeft, bool isWarned)
    {
        using var server = new ServerHost(
            Settings with { CertificateFile = CreateSignedCertificate("battle.example", daysLeft: daysLeft) });
        Assert.Equal(isWarned, server.Address.HasExpiredCertificate);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Existing_players_can_use_service_sign_in_after_the_server_gets_a_signed_certificate(bool hasAddress)
    {
        string fingerprint;
        using (var server = new ServerHost(Settings)) fingerprint = GetFingerprint(server);
        Assert.Equal(Replies.True, await SignIn(
            Settings with { CertificateFile = CreateSignedCertificate("battle.example", hasAddress) }, fingerprint));
    }

    /// <param name="serverName">The name or fingerprint by which the player's game knows the server.</param>
    private static async Task<string> SignIn(HostSettings settings, string serverName)
    {
        await using var service = await SignInProvider.Start();
        using var server = new ServerHost(settings with
        {
            SignInServices = new Dictionary<int, SignInSettings>
            {
                [1] = new(service.Address, SignInProvider.ClientId, SignInProvider.ClientSecret),
            },
        });
        var secret = SignInSecret.Generate();
        using var browserVisit = new BrowserRedirectListener(
            SignInSecret.GetRedirectPath(serverName, 1), secret.OAuthState, "", TimeSpan.FromMinutes(1));
        using var browser = new HttpClient();
        await browser.GetAsync(
            secret.GetSignInPage(new(service.Address, "authorize"), SignInProvider.ClientId, browserVisit.Address, serverName),
            TestContext.Current.CancellationToken);
        var reply = await new ServerPlayer(server.Port, "", "any key").Ask(
            Endpoints.ConfirmService, ("ver", "94"), ("acty", "1"), ("sid", "any"),
            ("code", browserVisit.Code), ("secret", secret.Text), ("port", $"{browserVisit.Port}"), ("server", serverName));
        return reply.Split(' ')[0];
    }

    /// <summary>Certificates from an authority expire after some months, so the operator has to replace them.</summary>
    [Fact]
    public async Task Renewed_certificate_is_used_without_a_restart()
    {
        var path = Path.Combine(_folder.FullName, "given.pfx");
        var firstFingerprint = RenewCertificate("first");
        using var server = new ServerHost(Settings with { CertificateFile = path });
        Assert.Equal(firstFingerprint, await GetServerFingerprint());
        var secondFingerprint = RenewCertificate("second");
        Assert.Equal(secondFingerprint, await GetServerFingerprint());
        foreach (var damagedContent in (string[])["", "half of the next one", "-----BEGIN PRIVATE KEY-----\nhalf of it"])
        {
            File.WriteAllText(path, damagedContent);
            Assert.Equal(secondFingerprint, await GetServerFingerprint());
        }
        File.Delete(path);
        Assert.Equal(secondFingerprint, await GetServerFingerprint());
        Assert.Equal(RenewCertificate("third"), await GetServerFingerprint());

        string RenewCertificate(string name)
        {
            var fingerprint = CertificateFiles.LoadOrCreateSelfSigned(Path.Combine(_folder.FullName, name)).Fingerprint;
            File.Copy(Path.Combine(_folder.FullName, name, "certificate.pfx"), path, overwrite: true);
            return fingerprint;
        }

        async Task<string> GetServerFingerprint()
        {
            using var client = new TcpClient();
            await client.ConnectAsync(IPAddress.Loopback, server.Port, TestContext.Current.CancellationToken);
            await using var stream = new SslStream(client.GetStream(), leaveInnerStreamOpen: false, static (_, _, _, _) => true);
            await stream.AuthenticateAsClientAsync("battle.example");
            return stream.RemoteCertificate!.GetCertHashString(HashAlgorithmName.SHA256);
        }
    }

    [Fact]
    public async Task Certificate_can_be_a_pem_file_with_its_key()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=battle.example", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UnixEpoch, DateTimeOffset.UnixEpoch.AddYears(100));
        var path = Path.Combine(_folder.FullName, "given.pem");
        File.WriteAllText(path, $"{certificate.ExportCertificatePem()}\n{key.ExportPkcs8PrivateKeyPem()}\n");
        using var game = GameHost.Start();
        using (var server = new ServerHost(Settings with { CertificateFile = path }))
        {
            Http.TrustCertificate($"https://127.0.0.1:{server.Port}", certificate.GetCertHashString(HashAlgorithmName.SHA256));
            Assert.Equal((Replies.False, ""), await AskServer(game, server, "https"));
        }
        File.WriteAllText(path, certificate.ExportCertificatePem());
        using var serverWithoutKey = new ServerHost(Settings with { CertificateFile = path });
        Assert.Contains(path, Assert.Throws<InvalidOperationException>(() => serverWithoutKey.Address.JoinOptions).Message);
    }
}
