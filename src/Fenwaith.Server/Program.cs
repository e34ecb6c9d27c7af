using System.IO;
using System.Net;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Server;

const string HelpText = """
    Fenwaith server: player accounts, and the rooms where players meet.

      --address ADDRESS   IP address to listen on (default: 0.0.0.0, all IPv4 addresses of this computer; :: for IPv6 as well)
      --port PORT         TCP and UDP port to listen on (default: 5055)
      --folder DIR        folder for accounts and other data (default: server)
                          Emails to players wait in its subfolder "outbox" until your mail program sends them.
      --database TEXT     PostgreSQL database to use: "Host=...;Database=...;Username=..." (the password can be in PGPASSWORD)
      --certificate FILE  certificate for HTTPS, as a PFX or as a PEM with its key (default: the server creates its own)
      --plain             accept plain HTTP from other computers, for use behind a proxy
                          The proxy has to be on the same machine or network, send the client's address in X-Forwarded-For,
                          and forward UDP on the port too.
      --host-key KEY      long random key with which bot hosts sign in (default: no bot hosts)
      --games-account URL, --social-network URL
                          one or two services with which players can sign in: "https://ID:SECRET@accounts.example.org"
                          Any service that supports OpenID Connect will do. Register this server there to get an ID and perhaps
                          a secret. If the service asks for a redirect URI, start the server once: it prints the address.
      --public-name HOST  host name that players connect to, if there is a proxy or the certificate is for a whole domain
      --status SECONDS    how often to print the number of clients and rooms (default: 60)
      --help              show this help

    To add a second computer:
      --database   Use the same database as the first computer. Players then have their accounts on both.
      --host-key   Use the same key, if you have bot hosts. Connect them to the computer that has the rooms.
      Certificate  Each server creates its own, and prints the options for its players. If you have certificates for host names,
                   each computer needs one for its own name.
      Ports        Open --port for players, TCP and UDP, and let this computer connect to the database.
      Rooms        Players only meet others on the same computer. To bring all of them together, choose one for the rooms:
                   INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', 'HOST:PORT')
                   For another region, such as us, add the same with 'us', and a row ('property', 'regionUS', '1').
                   Each game picks the nearest region.
    """;

const int RecommendedConnections = 1000;
const int MaxWaitSeconds = int.MaxValue / 1000; // .NET counts waiting times in milliseconds, as an int
var options = new Dictionary<string, string>
{
    ["address"] = "0.0.0.0",
    ["port"] = "5055",
    ["folder"] = "server",
    ["database"] = "",
    ["certificate"] = "",
    ["host-key"] = "",
    ["games-account"] = "",
    ["social-network"] = "",
    ["public-name"] = "",
    ["status"] = "60",
};
var serviceKinds = new Dictionary<string, int>
{
    ["games-account"] = SignInSettings.GamesAccount,
    ["social-network"] = SignInSettings.SocialNetwork,
};
var signInServices = new Dictionary<int, SignInSettings>();
var allowsPlainHttp = false;
for (var i = 0; i < args.Length; i++)
{
    if (args[i] is "--help" or "-h")
    {
        Console.WriteLine(HelpText);
        return 0;
    }
    if (args[i] == "--plain")
    {
        allowsPlainHttp = true;
        continue;
    }
    var isOption = args[i].StartsWith("--", StringComparison.Ordinal) && options.ContainsKey(args[i][2..]);
    if (!isOption) return PrintUsageError($"Unknown option {args[i]}.");
    if (i + 1 == args.Length) return PrintUsageError($"{args[i]} needs a value.");
    options[args[i][2..]] = args[++i];
}
if (!IPAddress.TryParse(options["address"], out _))
    return PrintUsageError($"--address has to be an IP address, not \"{options["address"]}\".");
if (!ushort.TryParse(options["port"], out var port))
    return PrintUsageError($"--port has to be a number up to 65535, not \"{options["port"]}\".");
if (!int.TryParse(options["status"], out var statusSeconds) || statusSeconds < 1)
    return PrintUsageError($"--status has to be a number of seconds, not \"{options["status"]}\".");
foreach (var (option, kind) in serviceKinds.Where(entry => options[entry.Key] != ""))
{
    if (SignInSettings.Parse(options[option]) is { } service) signInServices[kind] = service;
    else return PrintUsageError($"--{option} has to be an address like https://ID@accounts.example.org, not \"{options[option]}\".");
}
if (allowsPlainHttp && signInServices.Count > 0 && options["public-name"] == "")
    return PrintUsageError("With --plain, sign-in services also need --public-name.");

using var stopRequest = new ManualResetEventSlim();
using var interruptHandler = PosixSignalRegistration.Create(PosixSignal.SIGINT, HandleStopSignal);
using var terminationHandler = PosixSignalRegistration.Create(PosixSignal.SIGTERM, HandleStopSignal);
using var quitHandler = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, HandleStopSignal);
using var hangUpHandler = PosixSignalRegistration.Create(PosixSignal.SIGHUP, HandleStopSignal); // sent when the terminal is closed
try
{
    using var host = new ServerHost(new()
    {
        ListenAddress = options["address"],
        Port = port,
        HostKey = options["host-key"],
        DataFolder = Path.GetFullPath(options["folder"]),
        ConnectionString = options["database"],
        CertificateFile = options["certificate"],
        AllowsPlainHttp = allowsPlainHttp,
        SignInServices = signInServices,
        PublicName = options["public-name"],
        Log = PrintLine,
    });
    var address = host.Address;
    var joinOptions = allowsPlainHttp ? "--server and the proxy's name and port" : address.JoinOptions;
    PrintLine($"Listening on {options["address"]}, port {host.Port}. Players start the game with {joinOptions}");
    if (address.NeedsPublicName)
        PrintLine("The certificate is for a whole domain. Start the server with --public-name and the host name that players connect to.");
    if (address.HasPrivateAddress)
        PrintLine("Players outside your network need your public address instead, and your router has to forward the port, TCP and UDP.");
    foreach (var otherAddress in address.OtherAddresses)
        PrintLine($"Players in another of this computer's networks may need the address {otherAddress} instead.");
    foreach (var (kind, service) in signInServices) PrintLine($"Redirect URI for {service.ServiceAddress}: {address.GetRedirectUri(kind)}");
    if (ClientLimits.MaxConnections < RecommendedConnections)
    {
        PrintLine(
            $"Only {ClientLimits.MaxConnections} players can connect at a time, because the limit for open files is low. To raise it, set "
            + "LimitNOFILE=20000 for a service, --ulimit nofile=20000 for a container, or \"* hard nofile 20000\" in "
            + "/etc/security/limits.conf for a user.");
    }
    PrintLine("Press Ctrl+C to stop the server.");
    _ = host.WhenReady.ContinueWith(_ => stopRequest.Set(), TaskContinuationOptions.OnlyOnFaulted); // the error has already been logged
    while (true)
    {
        if (address.HasExpiredCertificate) PrintLine("The certificate has expired, so players can't sign in. Renew its file.");
        if (stopRequest.Wait(TimeSpan.FromSeconds(Math.Min(statusSeconds, MaxWaitSeconds)))) break;
        PrintLine(host.StatusText);
    }
    if (host.WhenReady.IsFaulted) return 1;
    PrintLine("The server has stopped.");
    return 0;
}
catch (InvalidOperationException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

void HandleStopSignal(PosixSignalContext signal)
{
    // A second Ctrl+C exits at once, because saving can take a long time while another program uses the database.
    if (signal.Signal == PosixSignal.SIGINT && stopRequest.IsSet) Environment.Exit(1);
    signal.Cancel = true;
    stopRequest.Set();
    // Never return from this handler on Windows: the system would end the process at once, even if the server is still saving.
    if (OperatingSystem.IsWindows() && signal.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM) Thread.Sleep(Timeout.Infinite);
}

static void PrintLine(string line)
{
    try { Console.WriteLine(line); }
    catch (IOException) { } // the terminal has been closed
}

static int PrintUsageError(string problem)
{
    Console.Error.WriteLine($"{problem} See --help.");
    return 2;
}
