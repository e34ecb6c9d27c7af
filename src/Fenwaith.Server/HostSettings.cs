namespace Fenwaith.Server;

/// <summary>The settings of a server: where it listens, where it stores its data, and how players reach it.</summary>
public sealed record HostSettings
{
    /// <summary>The IP address to listen on. The default accepts only connections from this machine.</summary>
    public string ListenAddress { get; init; } = "127.0.0.1";

    /// <summary>The port for battles (UDP) and requests (TCP); 0 picks a free one.</summary>
    public int Port { get; init; }

    /// <summary>The folder for the server's own files, such as its database and its keys.</summary>
    public required string DataFolder { get; init; }

    /// <summary>The connection string of a PostgreSQL database; empty if the server uses a file in its own folder.</summary>
    public string ConnectionString { get; init; } = "";

    /// <summary>The file of the server's HTTPS certificate. If it is empty, the server creates its own certificate.</summary>
    public string CertificateFile { get; init; } = "";

    /// <summary>Whether other machines may send plain HTTP requests, because a proxy in front handles HTTPS.</summary>
    public bool AllowsPlainHttp { get; init; }

    /// <summary>The key that bot hosts sign in with. If it is empty, no bot host can connect.</summary>
    public string HostKey { get; init; } = "";

    /// <summary>Other services whose accounts players can use to sign in, by their kind; see <see cref="SignInSettings"/>.</summary>
    public IReadOnlyDictionary<int, SignInSettings> SignInServices { get; init; } = ImmutableDictionary<int, SignInSettings>.Empty;

    /// <summary>
    /// The host name by which players reach this server. It is needed behind a proxy, because the server doesn't know the proxy's
    /// certificate. It is also needed with a wildcard certificate.
    /// </summary>
    public string PublicName { get; init; } = "";

    /// <summary>Whether players can enter rooms under any name. A server inside a game has only one, who needn't wait for it.</summary>
    public bool AllowsAnyName { get; init; }

    /// <summary>The system clock, used for seasonal greetings and for limits on repeated attempts. Tests can replace it.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;

    public Action<string> Log { get; init; } = static _ => { };
}
