namespace Fenwaith.Server;

/// <summary>The command-line options of the server program.</summary>
internal sealed record ServerOptions(HostSettings HostSettings, int StatusSeconds)
{
    public const string HelpText = """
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

    private const string PlainHttpOption = "plain"; // the only option without a value, besides --help

    /// <summary>All other options, and their defaults. An empty string means that the option isn't set.</summary>
    private static readonly Dictionary<string, string> _defaultValues = new()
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

    /// <exception cref="FormatException">Thrown with a message for the operator if an option is unknown or invalid.</exception>
    public static ServerOptions Parse(string[] arguments)
    {
        var values = ReadValues(arguments);
        var allowsPlainHttp = values.ContainsKey(PlainHttpOption);
        if (!IPAddress.TryParse(values["address"], out _))
            throw new FormatException($"--address has to be an IP address, not \"{values["address"]}\".");
        if (!ushort.TryParse(values["port"], out var port))
            throw new FormatException($"--port has to be a number up to 65535, not \"{values["port"]}\".");
        if (!int.TryParse(values["status"], out var statusSeconds) || statusSeconds < 1)
            throw new FormatException($"--status has to be a number of seconds, not \"{values["status"]}\".");
        var signInServices = ParseSignInServices(values);
        if (allowsPlainHttp && signInServices.Count > 0 && values["public-name"] == "")
            throw new FormatException("With --plain, sign-in services also need --public-name.");
        var hostSettings = new HostSettings
        {
            ListenAddress = values["address"],
            Port = port,
            HostKey = values["host-key"],
            DataFolder = Path.GetFullPath(values["folder"]),
            ConnectionString = values["database"],
            CertificateFile = values["certificate"],
            AllowsPlainHttp = allowsPlainHttp,
            SignInServices = signInServices,
            PublicName = values["public-name"],
        };
        return new(hostSettings, statusSeconds);
    }

    private static Dictionary<string, string> ReadValues(string[] arguments)
    {
        var values = new Dictionary<string, string>(_defaultValues);
        for (var i = 0; i < arguments.Length; i++)
        {
            var name = arguments[i].StartsWith("--", StringComparison.Ordinal) ? arguments[i][2..] : "";
            if (name == PlainHttpOption)
            {
                values[name] = "";
                continue;
            }
            if (!_defaultValues.ContainsKey(name)) throw new FormatException($"Unknown option {arguments[i]}.");
            if (i + 1 == arguments.Length) throw new FormatException($"{arguments[i]} needs a value.");
            values[name] = arguments[++i];
        }
        return values;
    }

    private static Dictionary<int, SignInSettings> ParseSignInServices(Dictionary<string, string> values)
    {
        Dictionary<int, SignInSettings> services = [];
        AddService("games-account", SignInSettings.GamesAccount);
        AddService("social-network", SignInSettings.SocialNetwork);
        return services;

        void AddService(string option, int serviceKind)
        {
            var value = values[option];
            if (value == "") return;
            services[serviceKind] = SignInSettings.Parse(value)
                ?? throw new FormatException($"--{option} has to be an address like https://ID@accounts.example.org, not \"{value}\".");
        }
    }
}
