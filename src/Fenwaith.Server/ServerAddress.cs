namespace Fenwaith.Server;

/// <summary>Where players can reach this server, and by which name their games know it.</summary>
/// <remarks>
/// This depends on the certificate that they see:
/// <list type="bullet">
/// <item><b>Self-signed certificate:</b> players connect to an address of this machine, and trust the certificate's
/// fingerprint.</item>
/// <item><b>Certificate from an authority:</b> players connect to the host name in the certificate.</item>
/// <item><b>Behind a proxy:</b> players see the proxy's certificate, which this server doesn't know.</item>
/// </list>
/// The operator can set a public name. It is needed behind a proxy, and for a certificate for a whole domain.
/// </remarks>
public sealed class ServerAddress
{
    private readonly HostSettings _settings;
    private readonly CurrentCertificate _certificate;
    private readonly int _port;

    internal ServerAddress(HostSettings settings, CurrentCertificate certificate, int port)
    {
        _settings = settings;
        _certificate = certificate;
        _port = port;
    }

    /// <summary>The command-line options with which players on other machines start their game.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the certificate can't be used.</exception>
    public string JoinOptions
    {
        get
        {
            var serverOption = $"--server {PublicHosts[0]}:{_port}";
            return VisibleCertificate is { IsSelfSigned: true } certificate
                ? $"{serverOption} --trust {certificate.Fingerprint}"
                : serverOption;
        }
    }

    /// <summary>Whether the address in <see cref="JoinOptions"/> only works in the local network.</summary>
    public bool HasPrivateAddress => !IsBehindProxy && LocalAddresses.IsPrivate(PublicHosts[0]);

    /// <summary>Whether the operator has to set a public name, because the certificate is for a whole domain.</summary>
    public bool NeedsPublicName => !HasPublicName && VisibleCertificate is { IsWildcard: true };

    /// <summary>Whether the certificate has expired. The game then rejects it, so nobody can sign in.</summary>
    public bool HasExpiredCertificate => VisibleCertificate is { IsSelfSigned: false, HasExpired: true };

    /// <summary>This machine's other addresses, for players in another of its networks.</summary>
    public IEnumerable<string> OtherAddresses => IsBehindProxy ? [] : PublicHosts.Skip(1);

    /// <summary>
    /// Returns the redirect URI to register with a sign-in service. The service sends the player's browser back to the
    /// game, which listens on the player's machine and adds a port to this URI.
    /// </summary>
    /// <param name="serviceKind">One of the kinds in <see cref="SignInSettings"/>.</param>
    public string GetRedirectUri(int serviceKind)
    {
        // With a self-signed certificate, the game knows the server by its fingerprint, even if it has a public name.
        var isKnownByPublicName = HasPublicName && VisibleCertificate is not { IsSelfSigned: true };
        var serverName = isKnownByPublicName ? _settings.PublicName : _certificate.Get().Name;
        return $"http://127.0.0.1/{SignInSecret.GetRedirectPath(serverName, serviceKind)}";
    }

    /// <summary>
    /// Whether the server name in a sign-in request belongs to this server. If not, another server may have passed on a
    /// sign-in that was meant for itself.
    /// </summary>
    internal bool IsThisServer(string name, bool isLocalClient)
    {
        var matchesPublicName = string.Equals(name, _settings.PublicName, StringComparison.OrdinalIgnoreCase);
        if (IsBehindProxy) return name != "" && matchesPublicName;
        if (isLocalClient && name is ("127.0.0.1" or "localhost")) return true;
        if (_certificate.GetFingerprintCertificate().HasFingerprint(name)) return true;
        // A wildcard certificate is valid for many servers, so the public name decides if there is one.
        if (HasPublicName && !matchesPublicName) return false;
        return _certificate.Get().MatchesServerName(name);
    }

    /// <summary>The host name that players connect to, or this machine's addresses, the likeliest one first.</summary>
    private ImmutableArray<string> PublicHosts
    {
        get
        {
            if (HasPublicName) return [_settings.PublicName];
            if (VisibleCertificate is { IsSelfSigned: false } certificate) return [certificate.Name];
            return LocalAddresses.FindAddresses(_settings.ListenAddress);
        }
    }

    /// <summary>The certificate that players' games see; null behind a proxy, which has its own.</summary>
    private ServerCertificate? VisibleCertificate => IsBehindProxy ? null : _certificate.Get();

    private bool HasPublicName => _settings.PublicName != "";
    private bool IsBehindProxy => _settings.AllowsPlainHttp; // the only reason for that setting
}
