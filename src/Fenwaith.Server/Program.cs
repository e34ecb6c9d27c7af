using System.IO;
using System.Net;
using System.Runtime.InteropServices;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Server;

const string Help = """
    Fenwaith server: where players meet.

      --address ADDRESS   the address to listen on (0.0.0.0: every address of this computer; with :: those of IPv6 too)
      --port PORT         the port to listen on, TCP and UDP (5055)
      --folder DIR        where accounts are kept (server)
                          Emails to players wait in its folder "outbox" until a mail program of yours sends them.
      --database TEXT     a PostgreSQL database: "Host=...;Database=...;Username=..." (its password may stand in PGPASSWORD)
      --certificate FILE  a PFX or PEM with its key, for HTTPS (none: the server makes its own)
      --plain             accepts plain HTTP from other computers too, for use behind a proxy
                          The proxy is near, says in X-Forwarded-For who asks, and passes on the port's UDP as well.
      --host-key KEY      the key that bot hosts sign in with, long and random (none: no bot hosts)
      --games-account ADDRESS   a service whose accounts open players' accounts here (any that speaks OpenID Connect).
      --social-network ADDRESS  It gives you an id for this server, and perhaps a secret: "https://ID:SECRET@accounts.example.org".
                          If it asks where players come back to, start the server once: it prints the address.
      --public-name HOST  what players call this server, if a proxy stands in front or its certificate is for a whole domain
      --status SECONDS    how often to print what the server is doing (60)
      --help              shows this help

    On a second computer:
      --database   The same as on the first, which has to let this computer in. Players have their accounts on both; there is nothing to copy.
      --host-key   The same too, if you have bot hosts. They start at the computer that has the rooms.
      Certificate  Each server makes its own and prints what players start with. If yours is for a name, give each computer one for its own.
      Ports        Let players in at --port, TCP and UDP.
      Rooms        Players meet those on the same computer. To bring all together, name the one that has the rooms, in the database:
                   INSERT INTO setting (scope, name, value) VALUES ('room server', 'eu', 'HOST:PORT')
                   For another region, such as us: the same with 'us', and a row ('property', 'regionUS', '1'). Each game takes the nearest.
    """;

const int FewConnections = 1000;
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
var kinds = new Dictionary<string, int>
{
    ["games-account"] = SignInSettings.GamesAccount,
    ["social-network"] = SignInSettings.SocialNetwork,
};
var services = new Dictionary<int, SignInSettings>();
var isPlain = false;
for (var i = 0; i < args.Length; i++)
{
    if (args[i] is "--help" or "-h")
    {
        Console.WriteLine(Help);
        return 0;
    }
    if (args[i] == "--plain")
    {
        isPlain = true;
        continue;
    }
    var isOption = args[i].StartsWith("--", StringComparison.Ordinal) && options.ContainsKey(args[i][2..]);
    if (!isOption) return Refuse($"There is no option {args[i]}.");
    if (i + 1 == args.Length) return Refuse($"{args[i]} needs a value after it.");
    options[args[i][2..]] = args[++i];
}
if (!IPAddress.TryParse(options["address"], out _)) return Refuse($"--address wants an IP address, not \"{options["address"]}\".");
if (!ushort.TryParse(options["port"], out var port)) return Refuse($"--port wants a number up to 65535, not \"{options["port"]}\".");
if (!int.TryParse(options["status"], out var status) || status < 1)
    return Refuse($"--status wants a number of seconds, not \"{options["status"]}\".");
foreach (var (option, kind) in kinds.Where(one => options[one.Key] != ""))
{
    if (SignInSettings.Read(options[option]) is { } service) services[kind] = service;
    else return Refuse($"--{option} wants an address like https://ID@accounts.example.org, not \"{options[option]}\".");
}
if (isPlain && services.Count > 0 && options["public-name"] == "") return Refuse("With --plain, other services need --public-name.");

using var end = new ManualResetEventSlim();
using var pressed = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var stopped = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
using var quit = PosixSignalRegistration.Create(PosixSignal.SIGQUIT, End);
using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, End); // the terminal was closed
try
{
    using var host = new ServerHost(new()
    {
        Address = options["address"],
        Port = port,
        HostKey = options["host-key"],
        Folder = Path.GetFullPath(options["folder"]),
        Database = options["database"],
        Certificate = options["certificate"],
        IsPlain = isPlain,
        Services = services,
        PublicName = options["public-name"],
        Log = Say,
    });
    var way = isPlain ? "--server and the proxy's name and port" : host.Invitation;
    Say($"Listening on {options["address"]}, port {host.Port}. Friends start the game with {way}");
    if (host.NeedsPublicName)
        Say("The certificate is for a whole domain: start the server with --public-name and the name that players call.");
    if (host.HasInnerAddress)
        Say("Friends elsewhere need your public address in its place, and your router has to pass on the port, TCP and UDP.");
    foreach (var other in host.OtherAddresses) Say($"From another network, this computer's address may be {other}.");
    foreach (var (kind, service) in services) Say($"If {service.Service} asks where players come back to: {host.ReturnOf(kind)}");
    if (Limits.Connections < FewConnections)
    {
        Say($"Only {Limits.Connections} players can ask at a time, since few files may be open. To let in more, give a service "
            + "LimitNOFILE=20000, a container --ulimit nofile=20000, and a user \"* hard nofile 20000\" in /etc/security/limits.conf.");
    }
    Say("Ctrl+C ends the server.");
    _ = host.Ready.ContinueWith(_ => end.Set(), TaskContinuationOptions.OnlyOnFaulted); // the reason is logged already
    while (true)
    {
        if (host.HasOldCertificate) Say("The certificate has run out, so players can't sign in: renew its file.");
        if (end.Wait(TimeSpan.FromSeconds(status))) break;
        Say(host.Status);
    }
    if (host.Ready.IsFaulted) return 1;
    Say("Good night.");
    return 0;
}
catch (InvalidOperationException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

void End(PosixSignalContext signal)
{
    // A second Ctrl+C exits at once, because saving may take long while another program uses the database.
    if (signal.Signal == PosixSignal.SIGINT && end.IsSet) Environment.Exit(1);
    signal.Cancel = true;
    end.Set();
    // When this returns, Windows ends the program of a closed console at once, even if the server hasn't saved everything yet.
    if (OperatingSystem.IsWindows() && signal.Signal is PosixSignal.SIGHUP or PosixSignal.SIGTERM) Thread.Sleep(Timeout.Infinite);
}

static void Say(string line)
{
    try { Console.WriteLine(line); }
    catch (IOException) { } // the terminal was closed
}

static int Refuse(string problem)
{
    Console.Error.WriteLine($"{problem} See --help.");
    return 2;
}
