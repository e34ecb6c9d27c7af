using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Two whole games in one room: each player drives a vehicle and sees a copy of the other one.</summary>
public sealed class SharedBattleTests
{
    private const int Port = 7;

    [Theory]
    [InlineData(0, 0.02)]
    [InlineData(0.1, 0.08)]
    public void Two_players_see_the_same_battle(double loss, double delay)
    {
        using var duel = new Duel(10101, 10101, loss, delay);
        var (ann, bob) = (duel.Ann, duel.Bob);
        ann.Do(Hold, "W");
        bob.Do(Hold, "S");
        bob.Do(Hold, "A");
        for (var second = 0; second < 6; second++)
        {
            duel.Advance(1);
            duel.AssertSame(metres: second < 2 ? 3 : 1, degrees: 25);
        }
        ann.Do(LetGo, "W");
        bob.Do(LetGo, "S");
        bob.Do(LetGo, "A");
        duel.Advance(3);
        duel.AssertSame(metres: 0.3f, degrees: 1);

        ann.Do(Attack);
        for (var second = 0; second < 60 && !ann.Ask(IsOver); second++)
        {
            duel.Advance(1);
            if (second % 5 == 4)
            {
                ann.Do(HoldFire);
                duel.Advance(0.6);
                duel.AssertSame(metres: 0.3f, degrees: 1);
                ann.Do(Attack);
            }
        }
        duel.Advance(2);
        duel.AssertSame(metres: 1, degrees: 1);
        Assert.Equal(("Victory 1", "Defeat 0"), (ann.Ask(Result), bob.Ask(Result)));
    }

    [Theory]
    [InlineData(10102, 10104)] // wheels, legs
    [InlineData(10103, 10106)] // rides, rolls
    [InlineData(10105, 10103)] // flies
    public void A_vehicle_of_any_kind_is_seen_where_it_drives(int anns, int bobs)
    {
        using var duel = new Duel(anns, bobs, loss: 0.05, delay: 0.05);
        foreach (var key in new[] { "W", "D" })
        {
            duel.Ann.Do(Hold, key);
            duel.Bob.Do(Hold, key);
        }
        for (var second = 0; second < 4; second++)
        {
            duel.Advance(1);
            duel.AssertSame(metres: 3, degrees: 35);
        }
        foreach (var key in new[] { "W", "D" })
        {
            duel.Ann.Do(LetGo, key);
            duel.Bob.Do(LetGo, key);
        }
        duel.Advance(4);
        duel.AssertSame(metres: 0.3f, degrees: 1);
    }

    [Fact]
    public void A_copy_without_news_drives_on_and_never_back()
    {
        using var duel = new Duel(10101, 10101, loss: 0, delay: 0.05);
        duel.Ann.Do(Hold, "W");
        duel.Advance(4);
        duel.Loss = 0.98;
        var way = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            duel.Advance(0.1);
            way.Add(duel.Bob.Ask(Way));
        }
        Assert.Equal(way.Order(), way);
        Assert.True(way[^1] - way[0] > 3);
    }

    [Fact]
    public void Who_falls_to_several_hits_at_once_is_somebodys_kill()
    {
        using var duel = new Duel(10101, 10101, loss: 0, delay: 0.05);
        duel.Ann.Do(HitBeside);
        duel.Advance(1);
        Assert.Equal("1 1", duel.Ann.Ask(Fall));
    }

    /// <summary>Bob's hit points are fewer than Ann believes.</summary>
    private static void HitBeside() => Own.tankNetwork!.SendEventEnemyTankIsHit(Battle.GetEnemyLiveTank()[0].tankNetwork!.NetId, 10000);
    private static string Fall() => $"{GameNetwork.Client.Room!["2*isdes"]} {GameNetwork.Client.Room["2*dst"]}";
    private static float Way() => Battle.GetEnemyLiveTank()[0].Node.Position.Z;
    private static GameManager Battle => GameManager.Instance!;
    private static VehicleController Own => Battle.GetMyTankController()!;

    private static int WeaponOf(int tankId) => TankManager.Instance.GetTank(tankId).DefaultPrimaryWeapon;
    private static void Use(MemoryNet net) => (GameNetwork.Net, GameNetwork.HostsServer) = (net, static () => Port);
    private static void Hold(string key) => ClientSide.Press(Enum.Parse<Key>(key));
    private static void LetGo(string key) => ClientSide.Release(Enum.Parse<Key>(key));
    private static bool IsStarted() => Battle.IsGameStarted;
    private static bool IsOver() => Battle.IsGameOver;

    private static void Connect((string Name, int Tank) player)
    {
        UserSettings.Instance.PlayerName = player.Name;
        GameNetwork.SetupLobby(player.Name, player.Tank, WeaponOf(player.Tank), isPlatinum: false);
        GameNetwork.Client.ConnectedToMaster += static () => GameNetwork.Client.JoinOrCreate(new() { Name = "duel", MaxPlayers = 12 });
        GameNetwork.ConnectToServer();
    }

    private static void Announce()
    {
        var players = GameNetwork.Client.Room!.Players.Select(static player => player.Name).ToArray();
        GameNetwork.Client.Write(GameNetwork.RoomParam_StartingList, new StartingList(GameNetwork.NetPlayerName, players).Serialize());
        RoomPropsManager.SetGameResultProperties(RoomGameResultEnum.InGame);
    }

    private static void EnterBattle()
    {
        var list = StartingList.DeSerialize(GameNetwork.NetPlayerName, GameNetwork.Client.Room![GameNetwork.RoomParam_StartingList].Text);
        var id = list.GetPlayerId();
        (GameConfig.startingList, GameConfig.JoinedRoomName) = (list, GameNetwork.GetJoinedRoomName());
        GameConfig.Player = new() { ID = id, IsTeamA = list.IsPlayerInTeamA(id), OrderInTeam = 1, TankId = GameNetwork.TankId, WeaponId = WeaponOf(GameNetwork.TankId), NickName = UserSettings.Instance.PlayerName };
        Yard.Ground(static (_, _) => 5);
        var places = new Node("Group") { new Node("AteamPos1", at: new(500, 5, 450)), new Node("BteamPos1", at: new(500, 5, 530), turn: new(0, 180, 0)) };
        Scenes.Root.Add(new Node("StartPositions") { new StartPositions { group = [places] }, places });
        Scenes.Root.Add(new Node("Camera") { new Camera { IsMain = true }, new PlayerCamera() });
        Scenes.Root.Add(new Node("GameManager") { new GameManager(), new GameNetManager(), new RoomPropsManager(), new TankLodSpotManager() });
    }

    /// <summary>Turns the gun to the enemy and fires, as a bot would.</summary>
    private static void Attack()
    {
        if (Battle.GetEnemyLiveTank() is not [var enemy, ..]) return;
        enemy.Ricochet = 0;
        (Own.ExternalTurretControl, Own.EnableExternalTurretRotation, Own.ExternalTargetPoint) = (true, true, enemy.Node.Position + new Vector3(0, 0.9f, 0));
        Own.Fire();
    }

    private static void HoldFire() => Own.StopFire();

    /// <summary>Each vehicle's driver, hit points, kills and shots, then its place and heading.</summary>
    private static string Seen() => string.Join(';', Battle.GetAllTankControllers().OrderBy(static tank => tank.PlayerId).Select(static tank => string.Create(CultureInfo.InvariantCulture,
        $"{tank.NickName} {tank.CurrentHP} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Kills} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Shots} {tank.Node.Position.X} {tank.Node.Position.Y} {tank.Node.Position.Z} {tank.Node.Angles.Y}")));

    private static string Result() => $"{GameStats.Instance.GameResult} {GameStats.Instance.GetMyPlayerStats().Kills}";

    /// <summary>A battle of two that has just started.</summary>
    private sealed class Duel : IDisposable
    {
        private readonly MemoryNet _net;
        private readonly RoomServer _server;
        private readonly Clients _games;

        public Duel(int annsTank, int bobsTank, double loss, double delay)
        {
            _net = new(seed: 5) { Delay = delay, Loss = loss };
            _server = new(_net.Listen(Port), new() { Accounts = new AnyAccount(static _ => { }) });
            _games = new(2, hasContent: true)
            {
                BetweenFrames = now =>
                {
                    _net.Now = now;
                    _server.Step(now);
                },
            };
            foreach (var (game, player) in new[] { (Ann, ("Ann", annsTank)), (Bob, ("Bob", bobsTank)) })
            {
                game.Do(Use, _net);
                game.Do(Connect, player);
                Advance(2);
            }
            Ann.Do(Announce);
            Advance(1);
            Ann.Do(EnterBattle);
            Bob.Do(EnterBattle);
            Advance(14);
            Assert.Equal((true, true), (Ann.Ask(IsStarted), Bob.Ask(IsStarted)));
        }

        public double Loss { set => _net.Loss = value; }
        public Client Ann => _games[0];
        public Client Bob => _games[1];

        public void Advance(double seconds) => _games.Advance(seconds);

        public void AssertSame(float metres, float degrees)
        {
            var (atAnn, atBob) = (Read(Ann), Read(Bob));
            Assert.Equal(2, atAnn.Length);
            for (var i = 0; i < 2; i++)
            {
                Assert.Equal(atAnn[i].Numbers, atBob[i].Numbers);
                var isSame = Vector3.Distance(atAnn[i].Place, atBob[i].Place) < metres && MathF.Abs(MathF.IEEERemainder(atAnn[i].Heading - atBob[i].Heading, 360)) < degrees;
                Assert.True(isSame, $"{atAnn[i]} at Ann's, {atBob[i]} at Bob's after {_games.Now:0.0} s");
            }
        }

        public void Dispose()
        {
            _games.Dispose();
            _server.Dispose();
        }

        private static (string Numbers, Vector3 Place, float Heading)[] Read(Client game) => [.. game.Ask(Seen).Split(';').Select(static vehicle =>
        {
            var parts = vehicle.Split(' ');
            var (numbers, pose) = (string.Join(' ', parts[..4]), Array.ConvertAll(parts[4..], static part => float.Parse(part, CultureInfo.InvariantCulture)));
            return (numbers, new Vector3(pose[0], pose[1], pose[2]), pose[3]);
        })];
    }
}
