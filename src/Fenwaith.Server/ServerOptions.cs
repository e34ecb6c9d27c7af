namespace Fenwaith.Server;

/// <summary>The command-line options of the server program.</summary>
internal sealed record ServerOptions(HostSettings HostSettings, int StatusSeconds)
{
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

    /// <exception cref="FormatException">Thrown with a message for the operator if an option is invalid.</exception>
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
                ?? throw new FormatException(
                    $"--{option} has to be an address like https://ID@accounts.example.org, not \"{value}\".");
        }
    }
}
