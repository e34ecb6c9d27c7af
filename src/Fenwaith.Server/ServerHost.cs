using System.Data.Common;
using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Text;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// A complete server on one port: the rooms for battles, and the backend for everything else. It runs on its own threads, either in the
/// server program or inside a game that was started without the address of a server.
/// </summary>
public sealed class ServerHost : IDisposable
{
    /// <summary>
    /// How many times to look for a port that is free for both TCP and UDP. Windows assigns free ports in sequence, and virtual machines
    /// may reserve hundreds of them for one of the two protocols.
    /// </summary>
    private const int MaxPortAttempts = 1000;

    private const int ListenBacklog = 512;
    private const string KeyFileName = "master.key";
    private const string KeyVariableName = "FENWAITH_MASTER_KEY";

    /// <summary>A key chosen by the operator counts as hard to guess if it has at least this many characters.</summary>
    private const int MinSafeKeyLength = 24;

    private const string DatabaseFileName = "accounts.db";
    private const string DamagedSuffix = ".damaged";

    private static readonly TimeSpan _retryDelay = TimeSpan.FromSeconds(2);

    private readonly HostSettings _settings;
    private readonly CurrentCertificate _certificate;
    private readonly Socket _listener;
    private readonly RoomHost _roomHost;
    private readonly Task<(Database Database, Accounts Accounts)> _storageTask;
    private readonly Task<Backend> _backendTask;
    private Task _maintenanceTask = Task.CompletedTask;
    private readonly CancellationTokenSource _cancellation = new();
    private readonly GuessLimiter _guessLimiter;

    /// <summary>
    /// Starts the server. When this constructor returns, clients can already connect. Their requests wait until the backend is ready.
    /// </summary>
    /// <exception cref="InvalidOperationException">Thrown if the port can't be opened.</exception>
    public ServerHost(HostSettings settings)
    {
        _settings = settings;
        _certificate = new(settings);
        _guessLimiter = new(settings.Clock);
        _storageTask = Task.Run(OpenStorage);
        IAccounts roomAccounts = settings.AllowsAnyName ? new UncheckedAccounts() : new RoomAccounts(_storageTask);
        (_listener, _roomHost) = OpenPorts(roomAccounts);
        _backendTask = Task.Run(StartBackend);
    }

    public int Port => _roomHost.Port;

    /// <summary>Completes when the backend can handle requests. If it can't start, the task fails with the reason.</summary>
    public Task WhenReady => _backendTask;

    /// <summary>One line about the number of clients, rooms and messages.</summary>
    public string StatusText => _roomHost.StatusText;

    /// <summary>The command-line options with which players on other machines start their game.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the certificate can't be used.</exception>
    public string JoinOptions => $"--server {PublicNames[0]}:{Port}" + (IsSelfSigned ? $" --trust {_certificate.Value.Fingerprint}" : "");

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

    private (Socket, RoomHost) OpenPorts(IAccounts roomAccounts)
    {
        for (var attempt = 1; ; attempt++)
        {
            var listener = new Socket(SocketType.Stream, ProtocolType.Tcp);
            try
            {
                listener.Bind(new IPEndPoint(IPAddress.Parse(_settings.ListenAddress), _settings.Port));
                listener.Listen(ListenBacklog);
                var port = ((IPEndPoint)listener.LocalEndPoint!).Port;
                return (listener, new(_settings.Log, roomAccounts, _settings.ListenAddress, port, _settings.HostKey, _guessLimiter));
            }
            catch (Exception error) when (error is SocketException or InvalidOperationException)
            {
                listener.Dispose();
                // A port that is free for TCP may be taken for UDP.
                if (_settings.Port == 0 && attempt < MaxPortAttempts) continue;
                var portDescription = $"Port {_settings.Port} of {_settings.ListenAddress}";
                throw new InvalidOperationException($"{portDescription} can't be opened: {error.Message}", error);
            }
        }
    }

    private async Task<(Database, Accounts)> OpenStorage()
    {
        Directory.CreateDirectory(_settings.DataFolder);
        var database = await OpenDatabase(_settings.ConnectionString == "" ? PrepareDatabaseFile() : _settings.ConnectionString);
        await Messages.SkipUsedIds(database);
        var ownKey = LoadOrCreateKey();
        var isShared = _settings.ConnectionString != "" && !HasEnvironmentKey;
        var key = isShared ? await database.Write(transaction => Vault.StoreOrLoad(transaction, id: 1, ownKey)) : ownKey;
        var randomSalt = RandomNumberGenerator.GetBytes(Vault.KeyBytes);
        var isKeyShort = EnvironmentKey.Length is > 0 and < MinSafeKeyLength;
        var salt = isKeyShort ? await database.Write(transaction => Vault.StoreOrLoad(transaction, id: 2, randomSalt)) : null;
        return (database, new(database, new(key, salt), new(ownKey)));
    }

    /// <summary>
    /// Returns the path of the server's own database file. If the file is damaged, the server inside a game creates a new one, because its
    /// player couldn't sign in otherwise, and the game uploads the player's profile again. On any other server, the operator has to decide
    /// what happens to the players' accounts.
    /// </summary>
    private string PrepareDatabaseFile()
    {
        var path = Path.Combine(_settings.DataFolder, DatabaseFileName);
        if (_settings.AllowsAnyName && SqliteDatabase.IsDamaged(path))
        {
            // If the game was killed, its write-ahead log may still be beside the file. SQLite discards it, because the new file is empty.
            File.Move(path, path + DamagedSuffix, overwrite: true);
            _settings.Log(
                $"{path} is damaged, so the server creates a new one. The old file is kept as {DatabaseFileName}{DamagedSuffix}.");
        }
        return path;
    }

    /// <summary>
    /// Opens the database. Tries again while it is unavailable, because a database on another machine may start later than this server.
    /// </summary>
    private async Task<Database> OpenDatabase(string pathOrConnectionString)
    {
        for (var hasLoggedError = false; ; hasLoggedError = true)
        {
            try { return await Database.Open(pathOrConnectionString); }
            catch (DbException error) when (error.IsTransient)
            {
                if (!hasLoggedError) _settings.Log($"Waiting for the database: {error.Message}");
                await Task.Delay(_retryDelay, _cancellation.Token);
            }
        }
    }

    private static string EnvironmentKey => Environment.GetEnvironmentVariable(KeyVariableName) ?? "";
    private static bool HasEnvironmentKey => EnvironmentKey != "";

    /// <summary>
    /// Returns the key from the environment variable. Without one, returns a random key that was created at the first start. Servers that
    /// share a database then use the key that the first of them has stored there.
    /// </summary>
    private byte[] LoadOrCreateKey()
    {
        if (HasEnvironmentKey) return SHA256.HashData(Encoding.UTF8.GetBytes(EnvironmentKey));
        var path = Path.Combine(_settings.DataFolder, KeyFileName);
        if (File.Exists(path) && new FileInfo(path).Length != Vault.KeyBytes) File.Delete(path); // a damaged key can't be used
        return PrivateFile.ReadOrCreate(path, RandomNumberGenerator.GetBytes(Vault.KeyBytes));
    }

    /// <summary>
    /// Whether this is the server that a client knows by this name. Behind a proxy or with a wildcard certificate, the certificate doesn't
    /// tell which server this is, so a host name has to match the public name.
    /// </summary>
    private bool IsThisServer(string name, bool isLocalClient)
    {
        var isPublicName = string.Equals(name, _settings.PublicName, StringComparison.OrdinalIgnoreCase);
        if (_settings.AllowsPlainHttp) return name != "" && isPublicName;
        if (isLocalClient && name is "127.0.0.1" or "localhost") return true;
        var isNameAllowed = isPublicName || _settings.PublicName == "";
        return (isNameAllowed && _certificate.Value.MatchesServerName(name)) || _certificate.FingerprintCertificate.HasFingerprint(name);
    }

    private async Task<Backend> StartBackend()
    {
        try
        {
            var (database, accounts) = await _storageTask;
            _maintenanceTask = Task.WhenAll(Cleanup.RunHourly(database, _settings.Log, _cancellation.Token), HashOldPasswords(accounts));
            var httpsEndpoint = new HttpsEndpoint(_certificate, _settings.AllowsPlainHttp);
            var outbox = new Outbox(Path.Combine(_settings.DataFolder, "outbox"));
            return await Backend.Start(
                _listener, httpsEndpoint, database, accounts, outbox, _guessLimiter, _roomHost, _settings, IsThisServer);
        }
        catch (Exception error)
        {
            if (!_cancellation.IsCancellationRequested) _settings.Log($"The server can't open the accounts: {error.Message}");
            _listener.Dispose(); // stop listening, or requests would wait forever
            throw;
        }
    }

    private async Task HashOldPasswords(Accounts accounts)
    {
        try { await accounts.HashOldPasswords(_cancellation.Token); }
        catch (Exception error) { _settings.Log($"Passwords from the previous version can't be converted yet: {error.Message}"); }
    }

    public void Dispose()
    {
        _cancellation.Cancel();
        _roomHost.Dispose();
        try
        {
            _backendTask.GetAwaiter().GetResult().DisposeAsync().AsTask().Wait();
            _maintenanceTask.Wait();
            _storageTask.Result.Database.DisposeAsync().AsTask().Wait();
        }
        catch (Exception) { } // the error has already been logged
    }
}
