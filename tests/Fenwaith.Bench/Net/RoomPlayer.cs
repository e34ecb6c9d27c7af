using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A player in a room.</summary>
internal sealed class RoomPlayer : LoadPlayer
{
    private readonly RoomClient _client = new(new UdpNet { IsManual = true });
    private readonly int _players;
    private NetView? _view;
    private double _nextCall;

    /// <param name="players">So many are in the room when all are there.</param>
    public RoomPlayer(int port, int room, int number, int players = 12)
    {
        _players = players;
        _client.PlayerName = $"Player{number}";
        _client.ConnectedToMaster += () => _client.JoinOrCreate(new() { Name = $"battle {room}", MaxPlayers = 12 });
        _client.Instantiated += view =>
        {
            view.ReadsState = state => Hear(StateDelays, BitConverter.ToDouble(state));
            view.Add(this);
        };
        _client.JoinedRoom += () =>
        {
            _view = _client.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[600]);
            _view!.WritesState = static () => State();
        };
        _client.Connect(new() { Version = "1", Servers = [new("eu", "127.0.0.1", port)], SignIn = SignIn.Player(AnyAccount.ClientVersion, _client.PlayerName) });
    }

    public override bool IsReady => _client.Objects.Count == _players;

    public override void Dispose() => _client.Dispose();

    [RemoteCall]
    public void RPC_ShellIsFiredFromGunBarrel(int view, Vector3 target, int barrel, bool isNew, double sent) => Hear(CallDelays, sent);

    protected override void Step(double now)
    {
        if (_view != null && IsDue(ref _nextCall, 0.1, now)) _view.Call(Method, _view.Id, Vector3.One, 1, true, now);
        _client.Step(now);
    }
}
