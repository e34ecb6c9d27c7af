namespace Fenwaith.Server;

/// <summary>The settings of a server: where it listens, where it stores its data, and how players reach it.</summary>
public sealed record HostSettings
{
    public string ListenAddress { get; init; } = "127.0.0.1"; // by default, only this machine can connect
    public int Port { get; init; } // the port for battles (UDP) and requests (TCP); 0 picks a free one
    public required string DataFolder { get; init; } // for the server's database, keys and other files
    public string ConnectionString { get; init; } = ""; // of a PostgreSQL database; empty if the server uses a file
    public string CertificateFile { get; init; } = ""; // for HTTPS; if it's empty, the server creates its own
    public bool AllowsPlainHttp { get; init; } // from other machines, because a proxy in front handles HTTPS
    public string HostKey { get; init; } = ""; // with which bot hosts sign in; if it's empty, none can

    /// <summary>Other services whose accounts players can use to sign in, by their kind; see <see cref="SignInSettings"/>.</summary>
    public IReadOnlyDictionary<int, SignInSettings> SignInServices { get; init; } = ImmutableDictionary<int, SignInSettings>.Empty;

    /// <summary>
    /// The host name by which players reach this server. It is needed behind a proxy, because the server doesn't know
    /// the proxy's certificate. It is also needed with a wildcard certificate.
    /// </summary>
    public string PublicName { get; init; } = "";

    /// <summary>Whether players can enter rooms under any name. A server inside a game has only one, who needn't wait for it.</summary>
    public bool AllowsAnyName { get; init; }
    public TimeProvider Clock { get; init; } = TimeProvider.System; // tests can replace it
    public Action<string> Log { get; init; } = static _ => { };
}
