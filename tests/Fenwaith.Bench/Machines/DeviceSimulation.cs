namespace Fenwaith.Tests;

/// <summary>Simulates one player with two devices and a server, including lost connections, outdated games and bans.</summary>
internal sealed class DeviceSimulation : IDisposable
{
    private const double Frame = 0.05;
    private const long Player = 1, Friend = 2;

    private static readonly DateTime _start = new(2030, 5, 1, 12, 0, 0);

    private static readonly Dictionary<string, (int Often, string Words, Action<int> Act)[]> _actionsByScreen = new()
    {
        [DeviceActions.Menu] =
        [
            (6, "earns something", DeviceActions.Earn),
            (6, "buys a vehicle", DeviceActions.BuyVehicle),
            (4, "upgrades", DeviceActions.Upgrade),
            (2, "chooses another vehicle", DeviceActions.ChooseVehicle),
            (2, "changes an option", DeviceActions.ChangeOption),
            (2, "changes the name", DeviceActions.ChangeName),
            (1, "changes the password", DeviceActions.ChangePassword),
            (3, "plays", DeviceActions.PressPlay),
        ],
        [DeviceActions.Lobby] = [(6, "goes back", DeviceActions.LeaveLobby)],
        [DeviceActions.Battle] = [(6, "leaves the battle", DeviceActions.LeaveBattle)],
        [DeviceActions.Results] =
        [
            (12, "goes to the menu", DeviceActions.LeaveResults),
            (3, "plays on", DeviceActions.PlayNext),
        ],
    };

    /// <summary>Pauses between two steps, in seconds. Short ones interrupt whatever the previous step has started.</summary>
    private static readonly double[] _pauses = [Frame, 1, 1, 1, 7, 7, 7];

    private readonly Random _chance;
    private readonly KnownSecrets _secrets = new();
    private readonly SimulatedServer _server = new(_start);
    private readonly SimulatedDevice[] _devices;
    private readonly HashSet<SimulatedDevice> _disconnected = [];
    private readonly List<string> _requests = [];
    private DateTime _now = _start;
    private bool _isServerAway, _isBanned;
    private SimulatedDevice _activeDevice;

    public DeviceSimulation(int seed)
    {
        _chance = new(seed);
        _devices = [new("A", _server, _secrets, seed), new("B", _server, _secrets, seed + 50)];
        _activeDevice = _devices[0];
    }

    public List<string> Lines { get; } = [];
    public int Faults { get; private set; }

    public void Play(int steps)
    {
        Begin();
        for (var step = 1; step <= steps; step++)
        {
            if (_chance.Next(4) == 0) _activeDevice = _devices[_chance.Next(2)];
            var offers = GetPossibleSteps(_activeDevice).ToArray();
            var draw = _chance.Next(offers.Sum(static offer => offer.Often));
            var (_, words, act) = offers.First(offer => (draw -= offer.Often) < 0);
            var pause = _pauses[_chance.Next(_pauses.Length)];
            Lines.Add($"{step}. {_activeDevice.Name} {words}, then {pause:0.##} s");
            act();
            Pass(pause);
            Tell();
        }
    }

    /// <summary>Creates accounts for the player and a friend, and starts both devices with the player's account.</summary>
    private void Begin()
    {
        foreach (var nick in (string[])["Hunter", "Friend"])
        {
            var player = new ServerPlayer(_server.Port, nick, "secret77");
            player.Ask(Net.Scripts.CreateAccount, ("ni", nick), ("psw", player.Password)).Wait();
            _secrets.Tell(nick, player.Password);
        }
        foreach (var machine in _devices)
        {
            Start(machine);
            Pass(7);
            Lines.Add($"{machine.Name} starts");
            Tell();
        }
    }

    private void Start(SimulatedDevice machine) => machine.Start(_now, Login(Player));

    private (string Nick, string Password) Login(long account)
    {
        var nick = _server.NickOf(account);
        return (nick, _secrets.PasswordOf(nick));
    }

    /// <summary>Returns the possible next steps of a device, with their relative frequencies.</summary>
    private IEnumerable<(int Often, string Words, Action Do)> GetPossibleSteps(SimulatedDevice at)
    {
        yield return (1, "waits for a day", AdvanceOneDay);
        yield return Disturbance(
            _disconnected.Contains(at), "goes offline", "is online again", isOn => SetDisconnected(at, isOn));
        yield return Disturbance(
            at.Line.DropsAnswers, "gets no answers", "gets answers again", isOn => at.Line.DropsAnswers = isOn);
        yield return Disturbance(
            at.Line.IsGameTooOld, "is outdated", "is up to date", isOn => at.Line.IsGameTooOld = isOn);
        yield return Disturbance(_isServerAway, "loses the server", "has the server back", SetServerOffline);
        yield return Disturbance(_isBanned, "is banned", "is no longer banned", Ban);
        if (!at.IsOn)
        {
            yield return (40, "starts", () => Start(at));
            yield break;
        }
        yield return (2, "closes the window", at.Close);
        yield return (2, "is killed", at.Kill);
        if (at.Ask(DeviceActions.IsMessageShown))
        {
            yield return (20, "says yes", () => at.Do(DeviceActions.ConfirmMessage, Login(Player).Password));
            yield return (4, "says no", () => at.Do(DeviceActions.DeclineMessage));
        }
        var place = at.Ask(DeviceActions.Place);
        foreach (var (often, words, act) in _actionsByScreen.GetValueOrDefault(place, []))
            yield return (often, words, () => at.Do(act, _chance.Next()));
        if (place == DeviceActions.Menu)
        {
            yield return (1, "signs in as the friend", () => at.Do(DeviceActions.SignInAs, Login(Friend)));
            yield return (2, "signs in as the player", () => at.Do(DeviceActions.SignInAs, Login(Player)));
        }
        else yield return (4, "waits for a minute", () => Pass(60));
    }

    /// <summary>
    /// Returns the step that starts a disturbance or, if it is active, the one that ends it. Disturbances start rarely and end soon.
    /// </summary>
    private static (int Often, string Words, Action Do) Disturbance(
        bool isOn, string begins, string ends, Action<bool> set) =>
        isOn ? (8, ends, () => set(false)) : (1, begins, () => set(true));

    private void SetDisconnected(SimulatedDevice machine, bool isLost)
    {
        if (isLost) _disconnected.Add(machine);
        else _disconnected.Remove(machine);
        Connect();
    }

    private void SetServerOffline(bool isAway)
    {
        _isServerAway = isAway;
        _server.HasRooms = !isAway;
        Connect();
    }

    private void Connect()
    {
        foreach (var machine in _devices) machine.IsConnected = !_isServerAway && !_disconnected.Contains(machine);
    }

    private void Ban(bool isBanned)
    {
        _isBanned = isBanned;
        _server.Do("UPDATE account SET banned = @banned WHERE id = @id", new { banned = isBanned ? 1 : 0, id = Player });
    }

    private void AdvanceOneDay()
    {
        var day = TimeSpan.FromDays(1);
        _now += day;
        _server.Wait(day);
        foreach (var machine in _devices.Where(static machine => machine.IsOn)) machine.Do(DeviceActions.Wait, day);
    }

    private void Pass(double seconds)
    {
        for (var left = seconds; left > Frame / 2; left -= Frame)
        {
            _now = _now.AddSeconds(Frame);
            _server.Step(Frame);
            foreach (var machine in _devices)
            {
                machine.Step(Frame);
                _requests.AddRange(machine.Line.Take());
            }
        }
    }

    private void Tell()
    {
        Lines.AddRange(_requests);
        _requests.Clear();
        foreach (var machine in _devices)
            Lines.Add($"  {machine.Name} {(machine.IsOn ? machine.Ask(DeviceActions.Tell) : "is off")}");
        Lines.Add($"  server: {_server.Tell(Player)}");
        Lines.Add($"  server: {_server.Tell(Friend)}");
        foreach (var machine in _devices)
        {
            var faults = machine.Ask(DeviceActions.TakeErrors).Split('\n', StringSplitOptions.RemoveEmptyEntries);
            Lines.AddRange(faults.Select(fault => $"  {machine.Name} fails: {fault}"));
            Faults += faults.Length;
        }
    }

    public void Dispose()
    {
        foreach (var machine in _devices) machine.Dispose();
        _server.Dispose();
    }
}
