namespace Fenwaith.Server;

/// <summary>The names by which players can reach a server, according to its settings, its certificate and its networks.</summary>
public sealed class ServerAddress
{
    private readonly HostSettings _settings;
    private readonly CurrentCertificate _certificate;
    private readonly int _port;

    internal ServerAddress(HostSettings settings, CurrentCertificate certificate, int port) =>
        (_settings, _certificate, _port) = (settings, certificate, port);

    /// <summary>The command-line options with which players on other machines start their game.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the certificate can't be used.</exception>
    public string JoinOptions
    {
        get
        {
            var serverOption = $"--server {PublicNames[0]}:{_port}";
            return VisibleCertificate is { IsSelfSigned: true } certificate
                ? $"{serverOption} --trust {certificate.Fingerprint}"
                : serverOption;
        }
    }

    /// <summary>Whether the address in <see cref="JoinOptions"/> only works in the local network.</summary>
    public bool HasPrivateAddress => !IsBehindProxy && LocalAddresses.IsPrivate(PublicNames[0]);

    /// <summary>Whether the operator has to set a public name, because the certificate is for a whole domain.</summary>
    public bool NeedsPublicName => _settings.PublicName == "" && VisibleCertificate is { IsWildcard: true };

    /// <summary>Whether the certificate has expired. The game then rejects it, so nobody can sign in.</summary>
    public bool HasExpiredCertificate => VisibleCertificate is { IsSelfSigned: false, HasExpired: true };

    /// <summary>More addresses of this machine, if it is connected to several networks.</summary>
    public IEnumerable<string> OtherAddresses => IsBehindProxy ? [] : PublicNames.Skip(1);

    private bool IsBehindProxy => _settings.AllowsPlainHttp; // the only reason for that setting

    /// <summary>The certificate that players' games see; null behind a proxy, which has its own.</summary>
    private ServerCertificate? VisibleCertificate => IsBehindProxy ? null : _certificate.Get();

    /// <summary>The name by which players can reach this server, or else its addresses. An authority's certificate has a name.</summary>
    private ImmutableArray<string> PublicNames
    {
        get
        {
            if (_settings.PublicName != "") return [_settings.PublicName];
            if (VisibleCertificate is { IsSelfSigned: false } certificate) return [certificate.Name];
            return LocalAddresses.FindAddresses(_settings.ListenAddress);
        }
    }

    /// <summary>Returns the redirect URI to register with a sign-in service. The game adds a port to it.</summary>
    /// <param name="serviceKind">One of the kinds in <see cref="SignInSettings"/>.</param>
    public string GetRedirectUri(int serviceKind)
    {
        // With a self-signed certificate, the game knows the server by its fingerprint, even if the server has a public name.
        var isNamedByCertificate = _settings.PublicName == "" || VisibleCertificate is { IsSelfSigned: true };
        var serverName = isNamedByCertificate ? _certificate.Get().Name : _settings.PublicName;
        return $"http://127.0.0.1/{SignInSecret.GetRedirectPath(serverName, serviceKind)}";
    }

    /// <summary>
    /// Whether this is the server that a client knows by this name. Behind a proxy or with a wildcard certificate, the certificate doesn't
    /// tell which server this is, so a host name has to match the public name.
    /// </summary>
    internal bool IsThisServer(string name, bool isLocalClient)
    {
        var isPublicName = string.Equals(name, _settings.PublicName, StringComparison.OrdinalIgnoreCase);
        if (IsBehindProxy) return name != "" && isPublicName;
        if (isLocalClient && name is ("127.0.0.1" or "localhost")) return true;
        if (_certificate.GetFingerprintCertificate().HasFingerprint(name)) return true;
        var isNameAllowed = isPublicName || _settings.PublicName == "";
        return isNameAllowed && _certificate.Get().MatchesServerName(name);
    }
}
