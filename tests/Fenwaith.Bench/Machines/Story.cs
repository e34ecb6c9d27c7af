namespace Fenwaith.Tests;

/// <summary>A simulation of one player with two devices, a server, and everything that may happen to them.</summary>
internal sealed class Story : IDisposable
{
    private const double Frame = 0.05;
    private const long Player = 1, Friend = 2;

    private static readonly DateTime _start = new(2030, 5, 1, 12, 0, 0);

    private static readonly Dictionary<string, (int Often, string Words, Action<int> Act)[]> _acts = new()
    {
        [AtMachine.Menu] =
        [
            (6, "earns something", AtMachine.Earn),
            (6, "buys a vehicle", AtMachine.BuyVehicle),
            (4, "upgrades", AtMachine.Upgrade),
            (2, "chooses another vehicle", AtMachine.ChooseVehicle),
            (2, "changes an option", AtMachine.ChangeOption),
            (2, "takes another name", AtMachine.TakeName),
            (1, "takes a new password", AtMachine.TakePassword),
            (3, "plays", AtMachine.PressPlay),
        ],
        [AtMachine.Lobby] = [(6, "goes back", AtMachine.LeaveLobby)],
        [AtMachine.Battle] = [(6, "leaves the battle", AtMachine.LeaveBattle)],
        [AtMachine.Results] = [(12, "goes to the menu", AtMachine.LeaveResults), (3, "plays on", AtMachine.PlayNext)],
    };

    /// <summary>Seconds until the next step. Short pauses interrupt what the last step has started.</summary>
    private static readonly double[] _pauses = [Frame, 1, 1, 1, 7, 7, 7];

    private readonly Random _chance;
    private readonly Secrecy _known = new();
    private readonly StoryServer _server = new(_start);
    private readonly Machine[] _machines;
    private readonly HashSet<Machine> _lost = [];
    private readonly List<string> _requests = [];
    private DateTime _now = _start;
    private bool _isServerAway, _isBanned;
    private Machine _last;

    public Story(int seed)
    {
        _chance = new(seed);
        _machines = [new("A", _server, _known, seed), new("B", _server, _known, seed + 50)];
        _last = _machines[0];
    }

    public List<string> Lines { get; } = [];
    public int Faults { get; private set; }

    public void Play(int steps)
    {
        Begin();
        for (var step = 1; step <= steps; step++)
        {
            if (_chance.Next(4) == 0) _last = _machines[_chance.Next(2)];
            var offers = Offers(_last).ToArray();
            var draw = _chance.Next(offers.Sum(static offer => offer.Often));
            var (_, words, act) = offers.First(offer => (draw -= offer.Often) < 0);
            var pause = _pauses[_chance.Next(_pauses.Length)];
            Lines.Add($"{step}. {_last.Name} {words}, then {pause:0.##} s");
            act();
            Pass(pause);
            Tell();
        }
    }

    /// <summary>Creates accounts for the player and a friend. Both devices know the player's.</summary>
    private void Begin()
    {
        foreach (var nick in (string[])["Hunter", "Friend"])
        {
            var player = new ServerPlayer(_server.Port, nick, "secret77");
            player.Ask(Net.Scripts.CreateAccount, ("ni", nick), ("psw", player.Password)).Wait();
            _known.Tell(nick, player.Password);
        }
        foreach (var machine in _machines)
        {
            Start(machine);
            Pass(7);
            Lines.Add($"{machine.Name} starts");
            Tell();
        }
    }

    private void Start(Machine machine) => machine.Start(_now, Login(Player));

    private (string Nick, string Password) Login(long account)
    {
        var nick = _server.NickOf(account);
        return (nick, _known.PasswordOf(nick));
    }

    /// <summary>The possible next steps, with their relative frequency.</summary>
    private IEnumerable<(int Often, string Words, Action Do)> Offers(Machine at)
    {
        yield return (1, "waits for a day", WaitDay);
        yield return Trouble(_lost.Contains(at), "loses its line", "has its line again", isOn => Lose(at, isOn));
        yield return Trouble(at.Line.LosesAnswers, "hears no answer any more", "hears answers again", isOn => at.Line.LosesAnswers = isOn);
        yield return Trouble(at.Line.IsGameTooOld, "has too old a game", "has the newest game", isOn => at.Line.IsGameTooOld = isOn);
        yield return Trouble(_isServerAway, "sees the server go", "sees the server come back", MoveServer);
        yield return Trouble(_isBanned, "is banned", "is welcome again", Ban);
        if (!at.IsOn)
        {
            yield return (40, "starts", () => Start(at));
            yield break;
        }
        yield return (2, "closes the window", at.Close);
        yield return (2, "is killed", at.Kill);
        if (at.Ask(AtMachine.IsAsked))
        {
            yield return (20, "says yes", () => at.Do(AtMachine.SayYes, Login(Player).Password));
            yield return (4, "says no", () => at.Do(AtMachine.SayNo));
        }
        var place = at.Ask(AtMachine.Place);
        foreach (var (often, words, act) in _acts.GetValueOrDefault(place, []))
            yield return (often, words, () => at.Do(act, _chance.Next()));
        if (place == AtMachine.Menu)
        {
            yield return (1, "signs in as his friend", () => at.Do(AtMachine.SignInAs, Login(Friend)));
            yield return (2, "signs in as himself", () => at.Do(AtMachine.SignInAs, Login(Player)));
        }
        else yield return (4, "waits for a minute", () => Pass(60));
    }

    /// <summary>A disturbance that starts rarely and is soon over.</summary>
    private static (int Often, string Words, Action Do) Trouble(bool isOn, string begins, string ends, Action<bool> set) =>
        isOn ? (8, ends, () => set(false)) : (1, begins, () => set(true));

    private void Lose(Machine machine, bool isLost)
    {
        if (isLost) _lost.Add(machine);
        else _lost.Remove(machine);
        Connect();
    }

    private void MoveServer(bool isAway)
    {
        _isServerAway = isAway;
        _server.HasRooms = !isAway;
        Connect();
    }

    private void Connect()
    {
        foreach (var machine in _machines) machine.IsConnected = !_isServerAway && !_lost.Contains(machine);
    }

    private void Ban(bool isBanned)
    {
        _isBanned = isBanned;
        _server.Do("UPDATE account SET banned = @banned WHERE id = @id", new { banned = isBanned ? 1 : 0, id = Player });
    }

    private void WaitDay()
    {
        var day = TimeSpan.FromDays(1);
        _now += day;
        _server.Wait(day);
        foreach (var machine in _machines.Where(static machine => machine.IsOn)) machine.Do(AtMachine.Wait, day);
    }

    private void Pass(double seconds)
    {
        for (var left = seconds; left > Frame / 2; left -= Frame)
        {
            _now = _now.AddSeconds(Frame);
            _server.Step(Frame);
            foreach (var machine in _machines)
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
        foreach (var machine in _machines) Lines.Add($"  {machine.Name} {(machine.IsOn ? machine.Ask(AtMachine.Tell) : "is off")}");
        Lines.Add($"  server: {_server.Tell(Player)}");
        Lines.Add($"  server: {_server.Tell(Friend)}");
        foreach (var machine in _machines)
        {
            var faults = machine.Ask(AtMachine.TakeFaults).Split('\n', StringSplitOptions.RemoveEmptyEntries);
            Lines.AddRange(faults.Select(fault => $"  {machine.Name} fails: {fault}"));
            Faults += faults.Length;
        }
    }

    public void Dispose()
    {
        foreach (var machine in _machines) machine.Dispose();
        _server.Dispose();
    }
}
