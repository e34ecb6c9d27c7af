using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// The names by which players can reach a server. They depend on the operator's settings, on the server's certificate and on the networks
/// that the machine is connected to.
/// </summary>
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
    public string JoinOptions => $"--server {PublicNames[0]}:{_port}" + (IsSelfSigned ? $" --trust {_certificate.Value.Fingerprint}" : "");

    /// <summary>
    /// Whether the address in <see cref="JoinOptions"/> only works in the local network, so that other players need another one.
    /// </summary>
    public bool HasPrivateAddress => !_settings.AllowsPlainHttp && LocalAddresses.IsPrivate(PublicNames[0]);

    /// <summary>
    /// Whether the operator has to set a public name, because a wildcard certificate doesn't tell which name this server has.
    /// </summary>
    public bool NeedsPublicName => _settings is { AllowsPlainHttp: false, PublicName: "" } && _certificate.Value.IsWildcard;

    /// <summary>Whether the certificate has expired. The game then rejects it, so nobody can sign in.</summary>
    public bool HasExpiredCertificate => !_settings.AllowsPlainHttp && _certificate.Value is { IsSelfSigned: false, HasExpired: true };

    /// <summary>More addresses of this machine, if it is connected to several networks.</summary>
    public IEnumerable<string> OtherAddresses => _settings.AllowsPlainHttp ? [] : PublicNames.Skip(1);

    /// <summary>Returns the redirect URI to register with a sign-in service. The game adds a port to it.</summary>
    public string GetRedirectUri(int serviceKind)
    {
        var serverName = IsSelfSigned || _settings.PublicName == "" ? _certificate.Value.Name : _settings.PublicName;
        return $"http://127.0.0.1/{SignInSecret.GetRedirectPath(serverName, serviceKind)}";
    }

    /// <summary>Whether the server uses a self-signed certificate. Players then need its fingerprint.</summary>
    private bool IsSelfSigned => !_settings.AllowsPlainHttp && _certificate.Value.IsSelfSigned;

    /// <summary>
    /// The names or addresses by which players can reach this server. If a certificate authority has issued the certificate, only the name
    /// in it works.
    /// </summary>
    private ImmutableArray<string> PublicNames
    {
        get
        {
            if (_settings.PublicName != "") return [_settings.PublicName];
            return _settings.AllowsPlainHttp || IsSelfSigned
                ? LocalAddresses.FindAddresses(_settings.ListenAddress)
                : [_certificate.Value.Name];
        }
    }

    /// <summary>
    /// Whether this is the server that a client knows by this name. Behind a proxy or with a wildcard certificate, the certificate doesn't
    /// tell which server this is, so a host name has to match the public name.
    /// </summary>
    internal bool IsThisServer(string name, bool isLocalClient)
    {
        var isPublicName = string.Equals(name, _settings.PublicName, StringComparison.OrdinalIgnoreCase);
        if (_settings.AllowsPlainHttp) return name != "" && isPublicName;
        if (isLocalClient && name is "127.0.0.1" or "localhost") return true;
        var isNameAllowed = isPublicName || _settings.PublicName == "";
        return (isNameAllowed && _certificate.Value.MatchesServerName(name)) || _certificate.FingerprintCertificate.HasFingerprint(name);
    }
}
