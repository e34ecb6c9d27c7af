using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A simulated player in a battle room who fires at the other players. Every third shot hits.</summary>
internal sealed class RoomPlayer : LoadPlayer
{
    private readonly RoomClient _client = new(new UdpNet { IsManual = true });
    private readonly int _players, _number;
    private readonly string[] _names;
    private readonly bool _countsHitPoints;
    private NetView? _view;
    private double _nextCall;
    private int _shots;

    /// <param name="players">The number of players in the room once it is complete.</param>
    /// <param name="isJudged">Whether the server counts the hit points, as in a real battle. Otherwise the players report them.</param>
    /// <param name="accounts">The accounts of all players in the room, if the server checks accounts.</param>
    public RoomPlayer(int port, int room, int number, int players = 12, bool isJudged = false, ServerPlayer[]? accounts = null)
    {
        _players = players;
        _number = number + 1;
        _countsHitPoints = isJudged;
        _names = [.. Enumerable.Range(0, players).Select(one => accounts?[one].Nick ?? $"R{room}P{one}")];
        _client.PlayerName = accounts == null ? $"R{room}P{number}" : _names[number];
        _client.ConnectionLost += _ => ConnectionLosses++;
        _client.ConnectFailed += _ => ConnectionLosses++;
        _client.ConnectedToMaster += () => _client.JoinOrCreate(new()
        {
            Name = $"battle {room}",
            MaxPlayers = 12,
            Properties = isJudged ? new() { [RoomKeys.StartingList] = "", [RoomKeys.Level] = 2 } : [],
        });
        _client.Instantiated += view =>
        {
            view.ReadState = state => AddDelay(StateDelays, BitConverter.ToDouble(state));
            view.Add(this);
        };
        _client.JoinedRoom += () =>
        {
            if (!isJudged) SpawnVehicle();
            else if (_client.Room!.Players.Count == players) Begin();
        };
        _client.PropertiesChanged += changes =>
        {
            if (changes.GetValueOrDefault(RoomKeys.StartingList).Text != "") SpawnVehicle();
        };
        _client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.Player(UncheckedAccounts.ClientVersion, _client.PlayerName, accounts?[number].Secret),
        });
    }

    /// <summary>Starts the battle. Called for the last player to join the room.</summary>
    private void Begin() => _client.Write(new()
    {
        [RoomKeys.StartingList] = string.Join('\n', _names),
        [RoomKeys.Result] = RoomKeys.Undecided,
        [RoomKeys.Aim] = 0,
        [RoomKeys.FlagA] = 0,
        [RoomKeys.FlagB] = 0,
    });

    private void SpawnVehicle()
    {
        _view = _client.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[600], _number, 19_000);
        _view!.WriteState = static () => State();
    }

    private void Shoot(double now)
    {
        _view!.Call(Method, _view.Id, Vector3.One, 1, true, now);
        if (++_shots % 3 != 0 || _client.Objects.FirstOrDefault(IsEnemy) is not { } target) return;
        if (_shots == 3 && _countsHitPoints) _client.Write(RoomKeys.StartsAt, 0.0);
        _view.Call(Wire.HitCall, _view.Id, target.Id, 1);
        if (_countsHitPoints) return;
        _client.Write(new()
        {
            [RoomKeys.ForVehicle(_number, RoomKeys.Damage)] = _shots,
            [RoomKeys.ForVehicle(target.Id / Wire.ViewsPerPlayer, RoomKeys.HitPoints)] = 19_000 - _shots,
        });
    }

    private bool IsEnemy(NetView other) => (other.Id / Wire.ViewsPerPlayer + _number) % 2 == 1;

    [RemoteCall(MaxPerSecond = 50)]
    public void RPC_EnemyIsHit(int shooter, int target, int force) { }

    /// <summary>How often the connection was lost or refused.</summary>
    public int ConnectionLosses { get; private set; }

    public override bool IsReady => _client.Objects.Count == _players;

    public override void Dispose() => _client.Dispose();

    [RemoteCall]
    public void RPC_ShellIsFiredFromGunBarrel(int view, Vector3 target, int barrel, bool isNew, double sent) => AddDelay(CallDelays, sent);

    protected override void Step(double now)
    {
        if (_view != null && IsDue(ref _nextCall, 0.1, now)) Shoot(now);
        _client.Step(now);
        _client.SendStates();
    }
}
