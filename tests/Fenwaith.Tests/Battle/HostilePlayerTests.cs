using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>One player cheats in the lobby or during the battle. This must not affect the other players.</summary>
[ExpectsErrors(Ports.Refused, "DepackTankId", "has an unreadable record")]
[Trait("Category", "Slow")]
public sealed class HostilePlayerTests
{
    public static TheoryData<string> WaitingCheats => [.. Cheats.Waiting.Keys];

    [Fact]
    public void Flood_of_messages_does_not_fill_up_the_scene_or_the_log()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        var lines = 0;
        Log.LineWritten += (_, _, _) => lines++;
        world.Advance(5);
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            var before = lines;
            var nodes = CountNodes();
            for (var number = 0; number < 2000; number++)
            {
                attack(hostile, number);
                if (number % 20 == 0) world.Advance(RoomBattle.Step);
            }
            Assert.True(hostile.IsInRoom, $"The server removed the player because of {name}, before the games were affected.");
            var (newLines, newNodes) = (lines - before, CountNodes() - nodes);
            Assert.True(newLines < 100 && newNodes < 1000, $"{name}: {newLines} lines, {newNodes} nodes");
        }
    }

    [Theory]
    [MemberData(nameof(WaitingCheats))]
    public void Cheat_in_the_lobby_cannot_prevent_the_battle(string cheat)
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world, isFirst: true);
        var room = GameNetwork.GetJoinedRoomName();
        for (var seconds = 0.0; Scenes.Name == AppConstant.SceneLobby; seconds += 0.1)
        {
            Assert.True(seconds < 30, "The battle hasn't begun in time.");
            Cheats.Waiting[cheat](hostile);
            world.Advance(0.1);
        }
        world.Until(RoomBattle.IsFighting, atMost: 40);
        Assert.Equal(room, GameNetwork.GetJoinedRoomName());
        // All vehicles appear except the cheater's own, which this client never creates.
        world.Until(static () => RoomBattle.Battle.GetAllTankControllers().Count(IsUsual) == 11, atMost: 5);
        var errors = 0;
        Log.LineWritten += (_, _, kind) => errors += kind == LogKind.Error ? 1 : 0;
        world.Advance(5);
        Assert.InRange(errors, 0, 5);

        static bool IsUsual(VehicleController tank) =>
            RoomPropsManager.IsVehicleInRoom(tank.PlayerId) && tank.MaxHP <= BattleLevel.Of((int)MatchMakingLevel.Novice).HitPoints;
    }

    [Fact]
    public void Player_who_is_in_the_room_twice_cannot_prevent_the_battle()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        world.Connect(hostile.Client.PlayerName, static _ => { }).Join(GameNetwork.GetJoinedRoomName());
        world.Until(RoomBattle.IsFighting, atMost: 60);
        Assert.Single(GameConfig.startingList!.All, hostile.Client.PlayerName);
    }

    /// <summary>The cheater creates the room, and enters the battle before the other players have loaded the map.</summary>
    [Fact]
    public void Bots_of_a_cheater_are_replaced_by_regular_bots()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world, isFirst: true);
        while (hostile.Client.Objects.Count == 0) world.Advance(RoomBattle.Step);
        for (var number = 1; number <= RoomKeys.Players; number++) hostile.CreateVehicle(number, hitPoints: 1);
        world.Until(RoomBattle.IsFighting, atMost: 40);
        Assert.Equal(5, Count(isEnemy: false));
        world.Until(static () => Count(isEnemy: true) == 5, atMost: 5);

        static int Count(bool isEnemy) => RoomBattle.Battle.GetAllTankControllers()
            .Count(tank => tank is { IsAI: true, IsLocal: true, CurrentHP: >= 690 } && tank.IsEnemy == isEnemy);
    }

    [Fact]
    public void Cheats_have_no_effect_in_a_battle()
    {
        using var world = new RoomBattle(isShared: true, map: AppConstant.SceneGames[1]);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        StopBots();
        world.Advance(3);
        var own = RoomBattle.Battle.GetMyTankController();
        var before = Describe();
        List<string> worked = [];
        foreach (var (name, cheat) in Cheats.Fighting)
        {
            for (var times = 0; times < 5; times++)
            {
                cheat(hostile);
                world.Advance(0.2);
            }
            if (Describe() is var now && now != before) worked.Add($"{name}: {now}");
            before = now;
        }
        Assert.Empty(worked);
        Assert.Same(own, RoomBattle.Battle.GetMyTankController());
        Assert.True(hostile.IsInRoom);

        // The team that destroys the other one wins, whatever result the cheater reports.
        var isHisSide = RoomBattle.Battle.GetTankControllerByPlayerId(hostile.Number)!.isTeamA == own!.isTeamA;
        foreach (var tank in RoomBattle.Battle.GetLiveTank().Where(tank => tank.IsEnemy == isHisSide))
        {
            Cheats.Fighting["claims a capture and the victory"](hostile);
            world.Advance(0.5);
            Assert.False(RoomBattle.Battle.IsGameOver);
            RoomBattle.Battle.HitTankByMine(tank, tank.CurrentHP);
        }
        world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 3);
        Assert.Equal(isHisSide ? GameResultEnum.Victory : GameResultEnum.Defeat, GameStats.Instance.GameResult);
    }

    /// <summary>The server allows no more damage than a good player could deal with the best weapons of this battle level.</summary>
    [Fact]
    public void Cheater_cannot_deal_more_damage_than_the_best_weapons()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        StopBots();
        world.Advance(5);
        var level = BattleLevel.Of((int)MatchMakingLevel.Novice);
        var before = Left();
        for (var hits = 0; hits < 100; hits++)
            foreach (var victim in hostile.Victims) hostile.Hit(victim, level.MaxHitDamage);
        world.Advance(1);
        var mostInASecond = 7 * level.HitPointsPerSecond + BattleLevel.MaxSalvo * level.MaxHitDamage;
        Assert.InRange(before - Left(), 1000, mostInASecond);
        Assert.False(RoomBattle.Battle.IsGameOver);

        static int Left() => RoomBattle.Battle.GetAllTankControllers().Sum(static tank => tank.CurrentHP);
    }

    [Fact]
    public void Cheater_with_a_forged_position_can_still_be_hit()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        var copy = RoomBattle.Battle.GetTankControllerByPlayerId(hostile.Number)!;
        hostile.Stand(copy.Node.Position);
        world.Advance(1);
        const int seconds = 4;
        var before = copy.Node.Position;
        var way = 0f;
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            hostile.Stand((frame % 3) switch
            {
                0 => new(100, 5000, 100),
                1 => new(1e6f, 0, 100),
                _ => new(frame % 2 * 400 + 50, 20, 250),
            });
            world.Advance(0.1);
            way += Vector3.Distance(before, copy.Node.Position);
            before = copy.Node.Position;
        }
        Assert.InRange(way, 0, 60 * seconds);
        Assert.InRange(copy.Node.Position.Y - Terrain.Active!.HeightAt(copy.Node.Position), -3, 30);
    }

    /// <summary>All games read the positions of wrecks in every frame, so an overlong text would slow them down.</summary>
    [Fact]
    public void Overlong_wreck_position_is_refused()
    {
        using var world = new RoomBattle(isShared: true);
        var hostile = new HostilePlayer(world);
        hostile.EnterBattle();
        world.Advance(3);
        hostile.Client.Write(RoomKeys.ForVehicle(hostile.Number, RoomKeys.Mine), 5000);
        world.Advance(1);
        foreach (var place in (string[])[new(' ', 10_000), "1 2 3 4 5 6"])
            hostile.Client.Write(RoomKeys.ForVehicle(hostile.Number, RoomKeys.Rest), place);
        world.Advance(1);
        Assert.Equal("1 2 3 4 5 6", GameNetwork.Client.Room![RoomKeys.ForVehicle(hostile.Number, RoomKeys.Rest)].Text);
    }

    [Fact]
    public void Uninvited_players_cannot_join_a_running_battle()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var stranger = world.Connect("Eve", static _ => { });
        var answer = RoomFailure.NotNow;
        stranger.JoinFailed += (failure, _) => answer = failure;
        stranger.Join(GameNetwork.GetJoinedRoomName());
        world.Advance(1);
        Assert.Equal((RoomFailure.Closed, false), (answer, stranger.Room != null));
    }

    /// <summary>Describes the state of the battle and of all its vehicles.</summary>
    private static string Describe()
    {
        var battle = RoomBattle.Battle;
        var vehicles = battle.GetAllTankControllers()
            .OrderBy(static tank => tank.PlayerId)
            .Select(static tank =>
                $"{tank.PlayerId}:{tank.CurrentHP}{(tank.Burning ? "!" : "")}{TakenBy(tank.PlayerId)}");
        var objectives = new[] { RoomKeys.FlagA, RoomKeys.FlagB, RoomKeys.Aim }.Select(static key => $"{key} {GameNetwork.Client.Room![key]}");
        var start = GameNetManager.Instance!.GameStartTime;
        return $"{string.Join(' ', vehicles)} over {battle.IsGameOver}, starts {start}, {string.Join(' ', objectives)}";

        static string TakenBy(int player) =>
            RoomPropsManager.GetCapturePoints(player) is > 0 and var percent ? $" has taken {percent} %" : "";
    }

    private static void StopBots()
    {
        foreach (var tank in RoomBattle.Battle.GetAllTankControllers().Where(static tank => tank.IsAI))
            tank.aiController!.StopPlayer();
    }

    private static int CountNodes()
    {
        var count = 0;
        var open = new Stack<Node>([Scenes.Root]);
        while (open.TryPop(out var node))
        {
            count++;
            for (var i = 0; i < node.ChildCount; i++) open.Push(node.Child(i));
        }
        return count;
    }
}
