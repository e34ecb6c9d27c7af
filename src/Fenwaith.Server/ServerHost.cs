namespace Fenwaith.Server;

/// <summary>
/// A complete server on one port: the rooms for battles, and the backend for everything else. It runs on its own
/// threads, either in the server program or inside a game that was started without the address of a server.
/// </summary>
public sealed class ServerHost : IDisposable
{
    private readonly HostSettings _settings;
    private readonly CurrentCertificate _certificate;
    private readonly GuessLimiter _guessLimiter;
    private readonly CancellationTokenSource _cancellation = new();
    private readonly ServerPort _port;

    // These start one after another, because each needs what the one before has opened.
    private readonly Task<(Database Database, Accounts Accounts)> _storageTask;
    private readonly Task<Backend> _backendTask;
    private Task _maintenanceTask = Task.CompletedTask;

    /// <summary>Starts the server. Clients can connect at once, but requests wait until the backend is ready.</summary>
    /// <exception cref="InvalidOperationException">Thrown if the port can't be opened.</exception>
    public ServerHost(HostSettings settings)
    {
        _settings = settings;
        _certificate = new(settings);
        _guessLimiter = new(settings.Clock);
        _storageTask = Task.Run(() => new ServerStorage(settings).Open(_cancellation.Token));

        // The rooms open before the database does. Until then, they only wait when they check a player's account.
        IAccounts roomAccounts = settings.AllowsAnyName ? new UncheckedAccounts() : new RoomAccounts(_storageTask);
        _port = ServerPort.Open(settings, roomAccounts, _guessLimiter);
        Address = new(settings, _certificate, Port);

        _backendTask = Task.Run(StartBackend);
    }

    public int Port => _port.Rooms.Port;

    public ServerAddress Address { get; } // the names by which players can reach this server

    public Task WhenReady => _backendTask; // fails if the backend can't start
    public string StatusText => _port.Rooms.StatusText; // one line about the number of clients, rooms and messages

    private async Task<Backend> StartBackend()
    {
        try
        {
            var (database, accounts) = await _storageTask;
            _maintenanceTask = Task.WhenAll(
                Cleanup.RunHourly(database, _settings.Log, _cancellation.Token), HashOldPasswords(accounts));
            var httpsEndpoint = new HttpsEndpoint(_certificate, isBehindProxy: _settings.AllowsPlainHttp);
            var outbox = new Outbox(Path.Combine(_settings.DataFolder, "outbox"));
            return await Backend.Start(
                _port.Listener, httpsEndpoint, database, accounts, outbox, _guessLimiter, _port.Rooms, _settings, Address);
        }
        catch (Exception error)
        {
            if (!_cancellation.IsCancellationRequested)
                _settings.Log($"The server can't open the accounts: {error.Message}");
            _port.Listener.Dispose(); // stop listening, or requests would wait forever
            throw;
        }
    }

    private async Task HashOldPasswords(Accounts accounts)
    {
        try { await accounts.StoredPasswords.ReplaceOldPasswords(_cancellation.Token); }
        catch (Exception error)
        {
            _settings.Log($"Passwords from the previous version can't be converted yet: {error.Message}");
        }
    }

    public void Dispose()
    {
        _cancellation.Cancel();
        _port.Rooms.Dispose();
        try { Task.Run(CloseBackend).Wait(); } // not on this thread, which may be needed to continue after each await
        catch (Exception) { } // if the backend couldn't start, the reason has already been logged
    }

    private async Task CloseBackend()
    {
        var backend = await _backendTask;
        await backend.DisposeAsync();
        await _maintenanceTask;
        var (database, _) = await _storageTask;
        await database.DisposeAsync();
    }
}
