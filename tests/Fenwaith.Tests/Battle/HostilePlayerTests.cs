using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>One player cheats in the lobby or during the battle. This must not affect the other players.</summary>
[ExpectsErrors(Ports.ConnectionRefusedText, "DepackTankId", "has an unreadable record")]
[Trait("Category", "Slow")]
public sealed class HostilePlayerTests
{
    public static TheoryData<string> LobbyCheatNames => [.. Cheats.LobbyCheats.Keys];

    [Fact]
    public void Flood_of_messages_does_not_fill_up_the_scene_or_the_log()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world);
        cheater.EnterBattle();
        var lineCount = 0;
        Log.LineWritten += (_, _, _) => lineCount++;
        world.Advance(5);
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            var linesBefore = lineCount;
            var nodesBefore = CountNodes();
            for (var messageNumber = 0; messageNumber < 2000; messageNumber++)
            {
                attack(cheater, messageNumber);
                if (messageNumber % 20 == 0) world.Advance(RoomBattle.StepSeconds);
            }
            Assert.True(cheater.IsInRoom, $"The server removed the player because of {name}, before the games were affected.");
            var (newLines, newNodes) = (lineCount - linesBefore, CountNodes() - nodesBefore);
            Assert.True(newLines < 100 && newNodes < 1000, $"{name}: {newLines} lines, {newNodes} nodes");
        }
    }

    [Theory]
    [MemberData(nameof(LobbyCheatNames))]
    public void Cheat_in_the_lobby_cannot_prevent_the_battle(string cheat)
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world, isFirst: true);
        var roomName = GameNetwork.GetJoinedRoomName();
        for (var seconds = 0.0; Scenes.Name == AppConstant.SceneLobby; seconds += 0.1)
        {
            Assert.True(seconds < 30, "The battle hasn't begun in time.");
            Cheats.LobbyCheats[cheat](cheater);
            world.Advance(0.1);
        }
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 40);
        Assert.Equal(roomName, GameNetwork.GetJoinedRoomName());
        // All vehicles appear except the cheater's own, which this client never creates.
        world.AdvanceUntil(static () => RoomBattle.Battle.Vehicles.All.Count(IsRegularVehicle) == 11, maxSeconds: 5);
        var errorCount = 0;
        Log.LineWritten += (_, _, kind) => errorCount += kind == LogKind.Error ? 1 : 0;
        world.Advance(5);
        Assert.InRange(errorCount, 0, 5);

        static bool IsRegularVehicle(VehicleController vehicle) =>
            GameNetwork.GetVehicleProperties(vehicle.PlayerId).Exists
                && vehicle.MaxHP <= BattleLevel.GetById((int)MatchMakingLevel.Novice).HitPoints;
    }

    [Fact]
    public void Player_who_is_in_the_room_twice_cannot_prevent_the_battle()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world);
        world.Connect(cheater.Client.PlayerName, static _ => { }).JoinRoom(GameNetwork.GetJoinedRoomName());
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 60);
        Assert.Single(GameConfig.startingList!.All, cheater.Client.PlayerName);
    }

    /// <summary>The cheater creates the room, and enters the battle before the other players have loaded the map.</summary>
    [Fact]
    public void Bots_of_a_cheater_are_replaced_by_regular_bots()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world, isFirst: true);
        while (cheater.Client.Objects.Count == 0) world.Advance(RoomBattle.StepSeconds);
        for (var playerId = 1; playerId <= RoomKeys.MaxParticipants; playerId++) cheater.CreateVehicle(playerId, hitPoints: 1);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 40);
        Assert.Equal(5, CountBots(isEnemy: false));
        world.AdvanceUntil(static () => CountBots(isEnemy: true) == 5, maxSeconds: 5);

        static int CountBots(bool isEnemy) => RoomBattle.Battle.Vehicles.All
            .Count(vehicle => vehicle is { IsAI: true, IsLocal: true, CurrentHP: >= 690 } && vehicle.IsEnemy == isEnemy);
    }

    [Fact]
    public void Cheats_have_no_effect_in_a_battle()
    {
        using var world = new RoomBattle(isShared: true, map: AppConstant.SceneGames[1]);
        var cheater = new HostilePlayer(world);
        cheater.EnterBattle();
        StopBots();
        world.Advance(3);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own;
        var previousState = DescribeBattle();
        List<string> effectiveCheats = [];
        foreach (var (name, cheat) in Cheats.BattleCheats)
        {
            for (var attemptNumber = 0; attemptNumber < 5; attemptNumber++)
            {
                cheat(cheater);
                world.Advance(0.2);
            }
            if (DescribeBattle() is var newState && newState != previousState) effectiveCheats.Add($"{name}: {newState}");
            previousState = newState;
        }
        Assert.Empty(effectiveCheats);
        Assert.Same(ownVehicle, RoomBattle.Battle.Vehicles.Own);
        Assert.True(cheater.IsInRoom);

        // The team that destroys the other one wins, whatever result the cheater reports.
        var isCheaterTeammate = RoomBattle.Battle.Vehicles.FindByPlayerId(cheater.PlayerNumber)!.isTeamA == ownVehicle!.isTeamA;
        foreach (var vehicle in RoomBattle.Battle.Vehicles.FindLiving().Where(vehicle => vehicle.IsEnemy == isCheaterTeammate))
        {
            Cheats.BattleCheats["claims a capture and the victory"](cheater);
            world.Advance(0.5);
            Assert.False(RoomBattle.Battle.IsGameOver);
            RoomBattle.Battle.Damage.HitByHazard(vehicle, vehicle.CurrentHP, DamageKind.Mine);
        }
        world.AdvanceUntil(static () => RoomBattle.Battle.IsGameOver, maxSeconds: 3);
        Assert.Equal(isCheaterTeammate ? GameResultEnum.Victory : GameResultEnum.Defeat, GameStats.Instance.GameResult);
    }

    /// <summary>The server allows no more damage than a good player could deal with the best weapons of this battle level.</summary>
    [Fact]
    public void Cheater_cannot_deal_more_damage_than_the_best_weapons()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world);
        cheater.EnterBattle();
        StopBots();
        world.Advance(5);
        var level = BattleLevel.GetById((int)MatchMakingLevel.Novice);
        var hitPointsBefore = GetTotalHitPoints();
        for (var hit = 0; hit < 100; hit++)
            foreach (var victim in cheater.Victims) cheater.HitVehicle(victim, level.MaxHitDamage);
        world.Advance(1);
        var maxDamagePerSecond = 7 * level.HitPointsPerSecond + BattleLevel.MaxSalvoRockets * level.MaxHitDamage;
        Assert.InRange(hitPointsBefore - GetTotalHitPoints(), 1000, maxDamagePerSecond);
        Assert.False(RoomBattle.Battle.IsGameOver);

        static int GetTotalHitPoints() => RoomBattle.Battle.Vehicles.All.Sum(static vehicle => vehicle.CurrentHP);
    }

    [Fact]
    public void Cheater_with_a_forged_position_can_still_be_hit()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world);
        cheater.EnterBattle();
        var remoteVehicle = RoomBattle.Battle.Vehicles.FindByPlayerId(cheater.PlayerNumber)!;
        cheater.SendPosition(remoteVehicle.Node.Position);
        world.Advance(1);
        const int seconds = 4;
        var previousPosition = remoteVehicle.Node.Position;
        var distance = 0f;
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            cheater.SendPosition((frame % 3) switch
            {
                0 => new(100, 5000, 100),
                1 => new(1e6f, 0, 100),
                _ => new(frame % 2 * 400 + 50, 20, 250),
            });
            world.Advance(0.1);
            distance += Vector3.Distance(previousPosition, remoteVehicle.Node.Position);
            previousPosition = remoteVehicle.Node.Position;
        }
        Assert.InRange(distance, 0, 60 * seconds);
        Assert.InRange(remoteVehicle.Node.Position.Y - Terrain.Active!.HeightAt(remoteVehicle.Node.Position), -3, 30);
    }

    /// <summary>All games read the positions of wrecks in every frame, so an overlong text would slow them down.</summary>
    [Fact]
    public void Overlong_wreck_position_is_refused()
    {
        using var world = new RoomBattle(isShared: true);
        var cheater = new HostilePlayer(world);
        cheater.EnterBattle();
        world.Advance(3);
        cheater.Client.Write(RoomKeys.GetVehicleKey(cheater.PlayerNumber, RoomKeys.MineDamage), 5000);
        world.Advance(1);
        foreach (var position in (string[])[new(' ', 10_000), "1 2 3 4 5 6"])
            cheater.Client.Write(RoomKeys.GetVehicleKey(cheater.PlayerNumber, RoomKeys.WreckPosition), position);
        world.Advance(1);
        Assert.Equal("1 2 3 4 5 6", GameNetwork.Client.Room![RoomKeys.GetVehicleKey(cheater.PlayerNumber, RoomKeys.WreckPosition)].Text);
    }

    [Fact]
    public void Uninvited_players_cannot_join_a_running_battle()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var uninvitedClient = world.Connect("Eve", static _ => { });
        var joinFailure = RoomFailure.NotNow;
        uninvitedClient.JoinFailed += (failure, _) => joinFailure = failure;
        uninvitedClient.JoinRoom(GameNetwork.GetJoinedRoomName());
        world.Advance(1);
        Assert.Equal((RoomFailure.Closed, false), (joinFailure, uninvitedClient.Room != null));
    }

    /// <summary>Describes the state of the battle and of all its vehicles.</summary>
    private static string DescribeBattle()
    {
        var battle = RoomBattle.Battle;
        var vehicles = battle.Vehicles.All
            .OrderBy(static vehicle => vehicle.PlayerId)
            .Select(static vehicle =>
                $"{vehicle.PlayerId}:{vehicle.CurrentHP}{(vehicle.EngineFire.IsBurning ? "!" : "")}{DescribeCapture(vehicle.PlayerId)}");
        var objectives = new[] { RoomKeys.FlagA, RoomKeys.FlagB, RoomKeys.Objective }
            .Select(static key => $"{key} {GameNetwork.Client.Room![key]}");
        var startTime = GameNetManager.Instance!.GameStartTime;
        return $"{string.Join(' ', vehicles)} over {battle.IsGameOver}, starts {startTime}, {string.Join(' ', objectives)}";

        static string DescribeCapture(int playerId) =>
            GameNetwork.GetVehicleProperties(playerId).CapturedPercent is > 0 and var capturePercentage
                ? $" has taken {capturePercentage} %"
                : "";
    }

    private static void StopBots()
    {
        foreach (var vehicle in RoomBattle.Battle.Vehicles.All.Where(static vehicle => vehicle.IsAI))
            vehicle.aiController!.StopBot();
    }

    private static int CountNodes()
    {
        var count = 0;
        var unvisitedNodes = new Stack<Node>([Scenes.Root]);
        while (unvisitedNodes.TryPop(out var node))
        {
            count++;
            for (var i = 0; i < node.ChildCount; i++) unvisitedNodes.Push(node.Child(i));
        }
        return count;
    }
}
