using System.Runtime.InteropServices;
using Fenwaith.Server;

const int RecommendedConnections = 1000;
const int MaxWaitSeconds = int.MaxValue / 1000; // .NET counts waiting times in milliseconds, as an int

if (args.Any(static argument => argument is "--help" or "-h"))
{
    Console.WriteLine(ServerHelp.Text);
    return 0;
}
ServerOptions options;
try { options = ServerOptions.Parse(args); }
catch (FormatException error)
{
    Console.Error.WriteLine($"{error.Message} See --help.");
    return 2;
}

using var stopRequest = new ManualResetEventSlim();
using var interruptHandler = PosixSignalRegistration.Create(PosixSignal.SIGINT, HandleStopSignal);
using var terminationHandler = PosixSignalRegistration.Create(PosixSignal.SIGTERM, HandleStopSignal);
using var quitHandler = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, HandleStopSignal);
// This signal is sent when the terminal is closed.
using var hangUpHandler = PosixSignalRegistration.Create(PosixSignal.SIGHUP, HandleStopSignal);

try
{
    using var host = new ServerHost(options.HostSettings with { Log = PrintLine });
    PrintAdvice(host, options.HostSettings);
    PrintLine("Press Ctrl+C to stop the server.");
    // Stop if the backend can't start. The host has already logged the error.
    _ = host.WhenReady.ContinueWith(_ => stopRequest.Set(), TaskContinuationOptions.OnlyOnFaulted);

    var statusInterval = TimeSpan.FromSeconds(Math.Min(options.StatusSeconds, MaxWaitSeconds));
    while (true)
    {
        if (host.Address.HasExpiredCertificate)
            PrintLine("The certificate has expired, so players can't sign in. Renew its file.");
        var isStopRequested = stopRequest.Wait(statusInterval);
        if (isStopRequested) break;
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
    // Never return from this handler on Windows: the system would end the process at once, even while the server saves.
    var endsProcess = signal.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM;
    if (OperatingSystem.IsWindows() && endsProcess) Thread.Sleep(Timeout.Infinite);
}

// Tells the operator how players reach the server, and what could keep them from it.
static void PrintAdvice(ServerHost host, HostSettings settings)
{
    var address = host.Address;
    var joinOptions = settings.AllowsPlainHttp ? "--server and the proxy's name and port" : address.JoinOptions;
    PrintLine($"Listening on {settings.ListenAddress}, port {host.Port}. Players start the game with {joinOptions}");
    if (address.NeedsPublicName)
        PrintLine("The certificate is for a whole domain. Start the server with --public-name and the host name that players connect to.");
    if (address.HasPrivateAddress)
        PrintLine("Players outside your network need your public address instead, and your router has to forward the port, TCP and UDP.");
    foreach (var otherAddress in address.OtherAddresses)
        PrintLine($"Players in another of this computer's networks may need the address {otherAddress} instead.");
    foreach (var (kind, service) in settings.SignInServices)
        PrintLine($"Redirect URI for {service.ServiceAddress}: {address.GetRedirectUri(kind)}");
    if (ConnectionLimiter.MaxConnections < RecommendedConnections)
    {
        PrintLine(
            $"Only {ConnectionLimiter.MaxConnections} players can connect at a time, because the limit for open files is low. To raise it, set "
            + "LimitNOFILE=20000 for a service, --ulimit nofile=20000 for a container, or \"* hard nofile 20000\" in "
            + "/etc/security/limits.conf for a user.");
    }
}

static void PrintLine(string line)
{
    try { Console.WriteLine(line); }
    catch (IOException) { } // the terminal has been closed
}
