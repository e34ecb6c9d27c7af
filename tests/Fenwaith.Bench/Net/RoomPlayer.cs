using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A simulated player in a battle room who fires at the other players. Every third shot hits.</summary>
internal sealed class RoomPlayer : SimulatedRoomPlayer
{
    private readonly RoomClient _client = new(new UdpNet { IsUpdatedManually = true });
    private readonly int _playerCount, _playerNumber;
    private readonly string[] _names;
    private readonly bool _isBattleRoom;
    private NetView? _view;
    private double _nextShotTime;
    private int _shotCount;

    /// <param name="playerCount">The number of players in the room once it is complete.</param>
    /// <param name="isBattleRoom">Whether the server counts the hit points, as in a real battle. Otherwise the players report them.</param>
    /// <param name="accounts">The accounts of all players in the room, if the server checks accounts.</param>
    public RoomPlayer(int port, int roomIndex, int index, int playerCount = 12, bool isBattleRoom = false, ServerPlayer[]? accounts = null)
    {
        _playerCount = playerCount;
        _playerNumber = index + 1;
        _isBattleRoom = isBattleRoom;
        _names = [.. Enumerable.Range(0, playerCount).Select(i => accounts?[i].Nick ?? $"R{roomIndex}P{i}")];
        _client.PlayerName = accounts == null ? $"R{roomIndex}P{index}" : _names[index];
        _client.ConnectionLost += _ => ConnectionLosses++;
        _client.ConnectFailed += _ => ConnectionLosses++;
        _client.ConnectedToMaster += () => _client.JoinOrCreateRoom(new()
        {
            Name = $"battle {roomIndex}",
            MaxPlayers = 12,
            Properties = isBattleRoom ? new() { [RoomKeys.StartingList] = "", [RoomKeys.Level] = 2 } : [],
        });
        _client.Instantiated += view =>
        {
            view.ReadState = state => AddDelay(StateDelays, BitConverter.ToDouble(state));
            view.AddBehaviour(this);
        };
        _client.JoinedRoom += () =>
        {
            if (!isBattleRoom) SpawnVehicle();
            else if (_client.Room!.Players.Count == playerCount) StartBattle();
        };
        _client.PropertiesChanged += changes =>
        {
            if (changes.GetValueOrDefault(RoomKeys.StartingList).Text != "") SpawnVehicle();
        };
        _client.Connect(new()
        {
            Version = "1",
            Servers = [new("eu", "127.0.0.1", port)],
            SignIn = SignIn.CreateForPlayer(UncheckedAccounts.ClientVersion, _client.PlayerName, accounts?[index].Secret),
        });
    }

    /// <summary>Starts the battle. Called for the last player to join the room.</summary>
    private void StartBattle() => _client.Write(new()
    {
        [RoomKeys.StartingList] = string.Join('\n', _names),
        [RoomKeys.Result] = RoomKeys.Undecided,
        [RoomKeys.Objective] = 0,
        [RoomKeys.FlagA] = 0,
        [RoomKeys.FlagB] = 0,
    });

    private void SpawnVehicle()
    {
        _view = _client.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[600], _playerNumber, 19_000);
        _view!.WriteState = static () => CreateState();
    }

    private void FireShot(double now)
    {
        _view!.CallOthers(RemoteCallName, _view.Id, Vector3.One, 1, true, now);
        if (++_shotCount % 3 != 0 || _client.Objects.FirstOrDefault(IsEnemy) is not { } target) return;
        if (_shotCount == 3 && _isBattleRoom) _client.Write(RoomKeys.StartsAt, 0.0);
        _view.CallOthers(Protocol.HitCall, _view.Id, target.Id, 1);
        if (_isBattleRoom) return;
        _client.Write(new()
        {
            [RoomKeys.GetVehicleKey(_playerNumber, RoomKeys.Damage)] = _shotCount,
            [RoomKeys.GetVehicleKey(target.Id / ViewIds.PerPlayer, RoomKeys.HitPoints)] = 19_000 - _shotCount,
        });
    }

    private bool IsEnemy(NetView otherView) => (otherView.Id / ViewIds.PerPlayer + _playerNumber) % 2 == 1;

    [RemoteCall(MaxCallsPerSecond = 50)]
    public void RPC_EnemyIsHit(int shooterId, int targetId, int damage) { }

    /// <summary>How often the connection was lost or refused.</summary>
    public int ConnectionLosses { get; private set; }

    public override bool IsReady => _client.Objects.Count == _playerCount;

    public override void Dispose() => _client.Dispose();

    [RemoteCall]
    public void RPC_ShellIsFiredFromGunBarrel(int viewId, Vector3 target, int barrelIndex, bool isNew, double sentTime) =>
        AddDelay(CallDelays, sentTime);

    protected override void Step(double now)
    {
        if (_view != null && IsDue(ref _nextShotTime, 0.1, now)) FireShot(now);
        _client.Step(now);
        _client.SendStates();
    }
}
