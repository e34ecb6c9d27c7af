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
        var net = new MemoryNet(seed: 5) { Delay = delay, Loss = loss };
        using var server = new RoomServer(net.Listen(Port), new() { Accounts = new AnyAccount(static _ => { }) });
        using var games = new Clients(2, hasContent: true)
        {
            BetweenFrames = now =>
            {
                net.Now = now;
                server.Step(now);
            },
        };
        var (ann, bob) = (games[0], games[1]);
        foreach (var (game, name) in new[] { (ann, "Ann"), (bob, "Bob") })
        {
            game.Do(Use, net);
            game.Do(Connect, name);
            games.Advance(2);
        }
        ann.Do(Announce);
        games.Advance(1);
        ann.Do(EnterBattle);
        bob.Do(EnterBattle);
        games.Advance(14);
        Assert.Equal((true, true), (ann.Ask(IsStarted), bob.Ask(IsStarted)));

        ann.Do(Hold, "W");
        bob.Do(Hold, "S");
        bob.Do(Hold, "A");
        for (var second = 0; second < 6; second++)
        {
            games.Advance(1);
            AssertSame(metres: second < 2 ? 3 : 1);
        }
        ann.Do(LetGo, "W");
        bob.Do(LetGo, "S");
        bob.Do(LetGo, "A");
        games.Advance(3);
        AssertSame(metres: 0.3f);

        ann.Do(Attack);
        for (var second = 0; second < 60 && !ann.Ask(IsOver); second++)
        {
            games.Advance(1);
            if (second % 5 == 4)
            {
                ann.Do(HoldFire);
                games.Advance(0.6);
                AssertSame(metres: 0.3f);
                ann.Do(Attack);
            }
        }
        games.Advance(2);
        AssertSame(metres: 1);
        Assert.Equal(("Victory 1", "Defeat 0"), (ann.Ask(Result), bob.Ask(Result)));

        void AssertSame(float metres)
        {
            var (atAnn, atBob) = (Read(ann.Ask(Seen)), Read(bob.Ask(Seen)));
            Assert.Equal(2, atAnn.Length);
            for (var i = 0; i < 2; i++)
            {
                Assert.Equal(atAnn[i].Numbers, atBob[i].Numbers);
                Assert.True(Vector3.Distance(atAnn[i].Place, atBob[i].Place) < metres, $"{atAnn[i]} at Ann's, {atBob[i]} at Bob's after {games.Now:0.0} s");
            }
        }
    }

    private static (string Numbers, Vector3 Place)[] Read(string seen) => [.. seen.Split(';').Select(static vehicle =>
    {
        var parts = vehicle.Split(' ');
        return (string.Join(' ', parts[..4]), new Vector3(float.Parse(parts[4], CultureInfo.InvariantCulture), float.Parse(parts[5], CultureInfo.InvariantCulture), float.Parse(parts[6], CultureInfo.InvariantCulture)));
    })];

    private static GameManager Battle => GameManager.Instance!;
    private static VehicleController Own => Battle.GetMyTankController()!;

    private static void Use(MemoryNet net) => (GameNetwork.Net, GameNetwork.HostsServer) = (net, static () => Port);
    private static void Hold(string key) => ClientSide.Press(Enum.Parse<Key>(key));
    private static void LetGo(string key) => ClientSide.Release(Enum.Parse<Key>(key));
    private static bool IsStarted() => Battle.IsGameStarted;
    private static bool IsOver() => Battle.IsGameOver;

    private static void Connect(string name)
    {
        UserSettings.Instance.PlayerName = name;
        GameNetwork.SetupLobby(name, 10101, 1010101, isPlatinum: false);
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
        GameConfig.Player = new() { ID = id, IsTeamA = list.IsPlayerInTeamA(id), OrderInTeam = 1, TankId = 10101, WeaponId = 1010101, NickName = UserSettings.Instance.PlayerName };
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

    /// <summary>Each vehicle's driver, hit points, kills and shots, then its place.</summary>
    private static string Seen() => string.Join(';', Battle.GetAllTankControllers().OrderBy(static tank => tank.PlayerId).Select(static tank => string.Create(CultureInfo.InvariantCulture,
        $"{tank.NickName} {tank.CurrentHP} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Kills} {GameStats.Instance.GetPlayerStats(tank.PlayerId).Shots} {tank.Node.Position.X} {tank.Node.Position.Y} {tank.Node.Position.Z}")));

    private static string Result() => $"{GameStats.Instance.GameResult} {GameStats.Instance.GetMyPlayerStats().Kills}";
}
