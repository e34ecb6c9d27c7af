namespace Fenwaith.Tests;

/// <summary>Simulates one player with two devices and a server, including lost connections, outdated games and bans.</summary>
internal sealed class DeviceSimulation : IDisposable
{
    private const double FrameDuration = 0.05;
    private const long PlayerAccountId = 1, FriendAccountId = 2;

    private static readonly DateTime _startTime = new(2030, 5, 1, 12, 0, 0);

    private static readonly Dictionary<string, (int Weight, string Description, Action<int> Action)[]> _actionsByScreen = new()
    {
        [DeviceActions.MenuScreenName] =
        [
            (6, "earns something", DeviceActions.EarnReward),
            (6, "buys a vehicle", DeviceActions.BuyVehicle),
            (4, "upgrades", DeviceActions.BuyUpgrade),
            (2, "chooses another vehicle", DeviceActions.ChooseVehicle),
            (2, "changes an option", DeviceActions.ChangeOption),
            (2, "changes the name", DeviceActions.ChangeName),
            (1, "changes the password", DeviceActions.ChangePassword),
            (3, "plays", DeviceActions.PressPlay),
        ],
        [DeviceActions.LobbyScreenName] = [(6, "goes back", DeviceActions.LeaveLobby)],
        [DeviceActions.BattleScreenName] = [(6, "leaves the battle", DeviceActions.LeaveBattle)],
        [DeviceActions.ResultsScreenName] =
        [
            (12, "goes to the menu", DeviceActions.LeaveResults),
            (3, "plays on", DeviceActions.StartNextBattle),
        ],
    };

    /// <summary>Pauses between two steps, in seconds. Short ones interrupt whatever the previous step has started.</summary>
    private static readonly double[] _pauseSeconds = [FrameDuration, 1, 1, 1, 7, 7, 7];

    private readonly Random _random;
    private readonly KnownSecrets _secrets = new();
    private readonly SimulatedServer _server = new(_startTime);
    private readonly SimulatedDevice[] _devices;
    private readonly HashSet<SimulatedDevice> _disconnectedDevices = [];
    private readonly List<string> _requests = [];
    private DateTime _currentTime = _startTime;
    private bool _isServerOffline, _isBanned;
    private SimulatedDevice _activeDevice;

    public DeviceSimulation(int seed)
    {
        _random = new(seed);
        _devices = [new("A", _server, _secrets, seed), new("B", _server, _secrets, seed + 50)];
        _activeDevice = _devices[0];
    }

    public List<string> RecordedLines { get; } = [];
    public int ErrorCount { get; private set; }

    public void RunSteps(int stepCount)
    {
        StartDevices();
        for (var step = 1; step <= stepCount; step++)
        {
            if (_random.Next(4) == 0) _activeDevice = _devices[_random.Next(2)];
            var candidates = GetPossibleSteps(_activeDevice).ToArray();
            var randomWeight = _random.Next(candidates.Sum(static candidate => candidate.Weight));
            var (_, description, action) = candidates.First(candidate => (randomWeight -= candidate.Weight) < 0);
            var pause = _pauseSeconds[_random.Next(_pauseSeconds.Length)];
            RecordedLines.Add($"{step}. {_activeDevice.Name} {description}, then {pause:0.##} s");
            action();
            AdvanceTime(pause);
            RecordState();
        }
    }

    /// <summary>Creates accounts for the player and a friend, and starts both devices with the player's account.</summary>
    private void StartDevices()
    {
        foreach (var nick in (string[])["Hunter", "Friend"])
        {
            var player = new ServerPlayer(_server.Port, nick, "secret77");
            player.Ask(Net.Endpoints.CreateAccount, ("ni", nick), ("psw", player.Password)).Wait();
            _secrets.SetPassword(nick, player.Password);
        }
        foreach (var device in _devices)
        {
            StartDevice(device);
            AdvanceTime(7);
            RecordedLines.Add($"{device.Name} starts");
            RecordState();
        }
    }

    private void StartDevice(SimulatedDevice device) => device.StartGame(_currentTime, GetCredentials(PlayerAccountId));

    private (string Nick, string Password) GetCredentials(long accountId)
    {
        var nick = _server.GetNick(accountId);
        return (nick, _secrets.GetPassword(nick));
    }

    /// <summary>Returns the possible next steps of a device, with their relative frequencies.</summary>
    private IEnumerable<(int Weight, string Description, Action Action)> GetPossibleSteps(SimulatedDevice device)
    {
        yield return (1, "waits for a day", AdvanceOneDay);
        yield return GetDisturbanceStep(
            _disconnectedDevices.Contains(device), "goes offline", "is online again", isActive => SetDisconnected(device, isActive));
        yield return GetDisturbanceStep(
            device.Proxy.DropsReplies, "gets no answers", "gets answers again", isActive => device.Proxy.DropsReplies = isActive);
        yield return GetDisturbanceStep(
            device.Proxy.IsGameTooOld, "is outdated", "is up to date", isActive => device.Proxy.IsGameTooOld = isActive);
        yield return GetDisturbanceStep(_isServerOffline, "loses the server", "has the server back", SetServerOffline);
        yield return GetDisturbanceStep(_isBanned, "is banned", "is no longer banned", SetBanned);
        if (!device.IsRunning)
        {
            yield return (40, "starts", () => StartDevice(device));
            yield break;
        }
        yield return (2, "closes the window", device.Close);
        yield return (2, "is killed", device.KillGame);
        if (device.Evaluate(DeviceActions.IsMessageShown))
        {
            yield return (20, "says yes", () => device.Invoke(DeviceActions.ConfirmMessage, GetCredentials(PlayerAccountId).Password));
            yield return (4, "says no", () => device.Invoke(DeviceActions.DeclineMessage));
        }
        var screen = device.Evaluate(DeviceActions.GetCurrentScreen);
        foreach (var (weight, description, action) in _actionsByScreen.GetValueOrDefault(screen, []))
            yield return (weight, description, () => device.Invoke(action, _random.Next()));
        if (screen == DeviceActions.MenuScreenName)
        {
            yield return (1, "signs in as the friend", () => device.Invoke(DeviceActions.SignInAs, GetCredentials(FriendAccountId)));
            yield return (2, "signs in as the player", () => device.Invoke(DeviceActions.SignInAs, GetCredentials(PlayerAccountId)));
        }
        else yield return (4, "waits for a minute", () => AdvanceTime(60));
    }

    /// <summary>
    /// Returns the step that starts a disturbance or, if it is active, the one that ends it. Disturbances start rarely and end soon.
    /// </summary>
    private static (int Weight, string Description, Action Action) GetDisturbanceStep(
        bool isActive, string startDescription, string endDescription, Action<bool> setActive) =>
        isActive ? (8, endDescription, () => setActive(false)) : (1, startDescription, () => setActive(true));

    private void SetDisconnected(SimulatedDevice device, bool isOffline)
    {
        if (isOffline) _disconnectedDevices.Add(device);
        else _disconnectedDevices.Remove(device);
        UpdateConnections();
    }

    private void SetServerOffline(bool isOffline)
    {
        _isServerOffline = isOffline;
        _server.HasRooms = !isOffline;
        UpdateConnections();
    }

    private void UpdateConnections()
    {
        foreach (var device in _devices) device.IsConnected = !_isServerOffline && !_disconnectedDevices.Contains(device);
    }

    private void SetBanned(bool isBanned)
    {
        _isBanned = isBanned;
        _server.ExecuteStatement(
            "UPDATE account SET banned = @banned WHERE id = @id", new { banned = isBanned ? 1 : 0, id = PlayerAccountId });
    }

    private void AdvanceOneDay()
    {
        var day = TimeSpan.FromDays(1);
        _currentTime += day;
        _server.AdvanceClock(day);
        foreach (var device in _devices.Where(static device => device.IsRunning)) device.Invoke(DeviceActions.AdvanceClock, day);
    }

    private void AdvanceTime(double seconds)
    {
        for (var remaining = seconds; remaining > FrameDuration / 2; remaining -= FrameDuration)
        {
            _currentTime = _currentTime.AddSeconds(FrameDuration);
            _server.Advance(FrameDuration);
            foreach (var device in _devices)
            {
                device.RunFrame(FrameDuration);
                _requests.AddRange(device.Proxy.TakeRequests());
            }
        }
    }

    private void RecordState()
    {
        RecordedLines.AddRange(_requests);
        _requests.Clear();
        foreach (var device in _devices)
            RecordedLines.Add($"  {device.Name} {(device.IsRunning ? device.Evaluate(DeviceActions.DescribeState) : "is off")}");
        RecordedLines.Add($"  server: {_server.DescribeAccount(PlayerAccountId)}");
        RecordedLines.Add($"  server: {_server.DescribeAccount(FriendAccountId)}");
        foreach (var device in _devices)
        {
            var errors = device.Evaluate(DeviceActions.TakeErrors).Split('\n', StringSplitOptions.RemoveEmptyEntries);
            RecordedLines.AddRange(errors.Select(error => $"  {device.Name} fails: {error}"));
            ErrorCount += errors.Length;
        }
    }

    public void Dispose()
    {
        foreach (var device in _devices) device.Dispose();
        _server.Dispose();
    }
}
