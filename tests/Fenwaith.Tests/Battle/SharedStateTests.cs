using System.Text.RegularExpressions;
using Fenwaith.Content;
using Fenwaith.Game;
using Fenwaith.Net;
using static Fenwaith.Tests.MatchActions;

namespace Fenwaith.Tests;

/// <summary>All players must see the same battle, even after lost connections, late arrivals and simultaneous hits.</summary>
[Trait("Category", "Slow")]
public sealed class SharedStateTests
{
    private const int TankId = 10101, WalkingRobotId = 10104, RidingRobotId = 10103;

    [Fact]
    public void Battle_does_not_end_while_the_enemies_are_still_loading()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], latePlayerCount: 3);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 40);
        match[2].Invoke(EnterBattle);
        match.Advance(3);
        Assert.False(match[0].Evaluate(IsOver));
        match[1].Invoke(EnterBattle);
        match.Advance(1);
        match[0].Invoke(HitEnemies, 50);
        match.Advance(1);
        match[3].Invoke(EnterBattle);
        match.Advance(3);
        Assert.False(match[0].Evaluate(IsOver));
        Assert.Equal(match[1].Evaluate(GetBobsHitPoints), match[3].Evaluate(GetBobsHitPoints)); // Dan was still loading when Bob was hit
        match[0].Invoke(HitEnemies, 50);
        match.Advance(1);
        Assert.Equal(match[1].Evaluate(GetOwnHitPoints), match[1].Evaluate(GetOwnHitPointsInRoom));
        match[0].Invoke(HitEnemies, 10000);
        match.AdvanceUntil(1, IsOver, maxSeconds: 1);
        match.AdvanceUntil(0, IsOver, maxSeconds: 1);
    }

    [Theory]
    [InlineData(0.1)] // the other players have left when this player reconnects
    [InlineData(3)]
    public void Player_who_reconnects_after_the_end_sees_the_result(double secondsBeforeEnd)
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Invoke(CutConnection);
        match.Advance(secondsBeforeEnd);
        match[2].Invoke(HitEnemies, 10000);
        match.AdvanceUntil(2, IsOver, maxSeconds: 1);
        match.AdvanceUntil(0, IsReconnecting, maxSeconds: 6);
        match.AdvanceUntil(0, IsOver, maxSeconds: 4);
        Assert.Equal("Victory", match[0].Evaluate(GetResult));
    }

    /// <summary>The server deletes a room one minute after its last player lost the connection.</summary>
    [Theory]
    [InlineData(15, "Victory")]
    [InlineData(100, "NetError")]
    public void Results_report_a_lost_connection_if_the_room_is_gone(double offlineSeconds, string result)
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Invoke(CutConnection);
        match[0].Invoke(BlockConnections, true);
        match.Advance(1);
        match[2].Invoke(HitEnemies, 10000);
        match.Advance(offlineSeconds);
        match[0].Invoke(BlockConnections, false);
        match.AdvanceUntil(0, IsAtResults, maxSeconds: 15);
        Assert.Equal(result, match[0].Evaluate(GetResult));
    }

    [Fact]
    public void Destroyed_player_can_watch_only_teammates_who_are_still_connected()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], botHosts: [1]);
        match[2].Invoke(LeaveGame);
        match.Advance(1);
        match[0].Invoke(DestroyOwnVehicle);
        for (var i = 0; i < 3; i++) Assert.True(match[0].Evaluate(IsNextTeammateConnected));
    }

    [Fact]
    public void Spectator_camera_leaves_a_teammate_who_quits()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], botHosts: [1]);
        match[0].Invoke(DestroyOwnVehicle);
        while (match[0].Evaluate(GetWatchedPlayerId) != 3) match[0].Evaluate(IsNextTeammateConnected);
        match[2].Invoke(LeaveGame);
        match.Advance(5);
        Assert.NotEqual(3, match[0].Evaluate(GetWatchedPlayerId));

        static int GetWatchedPlayerId() => Battle.playerCamera!.FollowedVehicle!.PlayerId;
    }

    [Fact]
    public void Bots_go_easy_on_a_new_player_until_that_player_leaves()
    {
        using var match = new Match([TankId, TankId], botHosts: [0]);
        Assert.True(match[0].Evaluate(IsTreatedLeniently, 2));
        match[1].Invoke(LeaveGame);
        match.Advance(5);
        Assert.True(match[0].Evaluate(IsTreatedLeniently, 2)); // leaving looks like a lost connection at first, so the player may return
        match.Advance(30);
        Assert.False(match[0].Evaluate(IsTreatedLeniently, 2));
    }

    [Fact]
    public void Bot_handicap_for_uneven_teams_ends_when_the_extra_player_leaves()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [0]);
        match[0].Invoke(AddBotManager);
        Assert.True(match[0].Evaluate(AreBotLeaguesDifferent));
        match[2].Invoke(LeaveGame);
        match.Advance(1);
        Assert.False(match[0].Evaluate(AreBotLeaguesDifferent));
        match[1].Invoke(DestroyVehicle, 3);
        match.Advance(1);
        Assert.False(match[0].Evaluate(AreBotLeaguesDifferent));

        static void AddBotManager()
        {
            Scenes.Root.Add(new Node("Bots") { new AIManager() });
            AIManager.Instance!.SetVehicles(Battle.Vehicles.All);
        }

        static bool AreBotLeaguesDifferent() =>
            AIManager.Instance!.Handicap.GetBotSkill(isTeamA: true) != AIManager.Instance.Handicap.GetBotSkill(isTeamA: false);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(10, false)]
    public void Bots_consider_the_upgrades_of_remote_players(int upgradeLevel, bool isTreatedLeniently)
    {
        using var match = new Match([RidingRobotId, RidingRobotId], botHosts: [0], latePlayerCount: 1);
        match[1].Invoke(UpgradeRidingRobot, upgradeLevel);
        match[1].Invoke(EnterBattle);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 40);
        Assert.Equal(isTreatedLeniently, match[0].Evaluate(IsTreatedLeniently, 2));
    }

    [Fact]
    public void Bots_stop_going_easy_on_a_player_whose_kill_their_host_missed()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [0]);
        match[0].Invoke(CutConnection);
        match[0].Invoke(BlockConnections, true);
        match.Advance(8);
        match[1].Invoke(DestroyEnemyVehicle, 3);
        match.Advance(2);
        match[0].Invoke(BlockConnections, false);
        match.AdvanceUntil(0, HasReconnected, maxSeconds: 15);
        match.Advance(1);
        Assert.Equal([false, true], new[] { 2, 3 }.Select(playerId => match[0].Evaluate(IsTreatedLeniently, playerId)));
    }

    [Fact]
    public void Connection_lost_during_the_countdown_does_not_delay_the_start()
    {
        using var match = new Match([TankId, TankId], latePlayerCount: 1);
        match[1].Invoke(EnterBattle);
        match.AdvanceUntil(0, IsCountingDown, maxSeconds: 5);
        match[1].Invoke(CutConnection);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 12);
        match.AdvanceUntil(1, IsStarted, maxSeconds: 1);
        Assert.Equal(match[0].Evaluate(GetElapsedSeconds), match[1].Evaluate(GetElapsedSeconds), tolerance: 0.3f);
    }

    [Fact]
    public void Battle_without_a_room_never_starts()
    {
        using var match = new Match([TankId, TankId], latePlayerCount: 1);
        match[1].Invoke(EnterBattleOffline);
        match.Advance(50);
        Assert.Equal((false, 3), (match[1].Evaluate(IsStarted), match[1].Evaluate(GetPremiumBattleCount)));
    }

    [Fact]
    public void Simultaneous_hits_are_both_counted()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Invoke(HitEnemies, 30);
        match[2].Invoke(HitEnemies, 40);
        match.Advance(3);
        Assert.Equal(match[1].Evaluate(GetOwnHitPoints), match[1].Evaluate(GetOwnHitPointsInRoom));
    }

    /// <summary>Ann and Cat both deal the final hit, each in their own game.</summary>
    [Theory]
    [InlineData(0, 2, "1 0 0 0")]
    [InlineData(2, 0, "0 0 1 0")]
    public void Simultaneous_kill_is_credited_to_the_first_player_in_all_games(int firstPlayer, int secondPlayer, string expectedKills)
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        for (var player = 0; player < 4; player++) match[player].Invoke(ShowBattle);
        match[secondPlayer].Invoke(HitBob);
        match.Advance(1);
        match[firstPlayer].Invoke(HitBob);
        match.Advance(0.03);
        match[secondPlayer].Invoke(HitBob);
        Assert.DoesNotContain(true, match.QueryAll(IsKillMarkShown)); // the games haven't agreed yet on who gets the kill
        match.Advance(0.5);
        Assert.Equal([firstPlayer == 0, false, firstPlayer == 2, false], match.QueryAll(IsKillMarkShown));
        Assert.Equal([firstPlayer == 0, false, firstPlayer == 2, false], match.QueryAll(IsKillPraised));
        Assert.Equal([expectedKills, expectedKills, expectedKills, expectedKills], match.QueryAll(GetKills));
        var names = new[] { "Ann", "Bob", "Cat", "Dan" };
        Assert.StartsWith("You destroyed Bob", match[firstPlayer].Evaluate(GetLastMessage), StringComparison.Ordinal);
        Assert.StartsWith($"{names[firstPlayer]} destroyed Bob", match[secondPlayer].Evaluate(GetLastMessage), StringComparison.Ordinal);
        Assert.StartsWith($"{names[firstPlayer]} destroyed you", match[1].Evaluate(GetLastMessage), StringComparison.Ordinal);

        static void ShowBattle() => Scenes.Root.Add(BattleScreen.Build(new Picture("map", 1, 1, new byte[4])));
        static void HitBob() => Battle.Damage.HitByLocalVehicle(OwnVehicle, Battle.Vehicles.FindByPlayerId(2)!, 400, isEngineHit: false);
        static bool IsKillMarkShown() => Scenes.Find("HitMark")!.Find("Skull")!.Get<Icon>()!.Color.A > 0;
        static bool IsKillPraised() => AudioController.Instance!.AudioLists[0].VoiceSpeaker.ExtraVoices
            .Exists(static voice => voice.Sound.Name.Contains("KilledEnemy", StringComparison.Ordinal));
        static string GetKills() =>
            string.Join(' ', Enumerable.Range(1, 4).Select(static id => GameStats.Instance.GetPlayerStats(id).Kills));
        static string GetLastMessage() => Regex.Replace(ChatBoardManager.Instance!.chatMessages[0].Text, "<.*?>", "");
    }

    [Fact]
    public void Simultaneous_hits_on_one_vehicle_are_not_refused_as_cheating()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[0].Invoke(HitEnemies, 3000);
        match[2].Invoke(HitEnginesRepeatedly);
        match.Advance(2);
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Bot_of_a_late_player_is_not_created_twice()
    {
        using var match = new Match([TankId, TankId], latePlayerCount: 1, botHosts: [0, 1]);
        match.AdvanceUntil(0, IsStarted, maxSeconds: 45);
        match.Advance(8);
        match[1].Invoke(EnterBattle);
        match.Advance(6);
        Assert.Equal(("1 2 3 4", "1 2 3 4"), (match[0].Evaluate(GetVehicleIds), match[1].Evaluate(GetVehicleIds)));
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Fire_is_visible_after_reconnecting_and_goes_out_without_its_owner()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Invoke(CutConnection);
        match.Advance(4);
        match[2].Invoke(SetOnFire, 2);
        match.AdvanceUntil(0, IsReconnecting, maxSeconds: 4);
        match.Advance(1);
        Assert.True(match[0].Evaluate(IsEnemyBurning));
        match[1].Invoke(LeaveGame);
        match.Advance(8);
        Assert.False(match[0].Evaluate(IsEnemyBurning) || match[2].Evaluate(IsEnemyBurning));
    }

    [Fact]
    public void Fire_that_burnt_out_during_a_disconnect_does_not_restart()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[2].Invoke(SetOnFire, 2);
        match.Advance(2);
        match[1].Invoke(CutConnection);
        match.AdvanceUntil(1, IsReconnecting, maxSeconds: 8);
        match.AdvanceUntil(1, HasReconnected, maxSeconds: 8);
        match.Advance(1);
        Assert.False(match[0].Evaluate(IsEnemyBurning) || match[1].Evaluate(IsOwnVehicleBurning));
    }

    [Fact]
    public void Old_wrecks_do_not_explode_again_after_reconnecting()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[1].Invoke(DestroyOwnVehicle);
        match.Advance(2);
        Assert.Equal((true, true), (match[0].Evaluate(HasBobsWreckShadow), match[0].Evaluate(HasFlyingParts)));
        match.Advance(10);
        match[0].Invoke(CutConnection);
        match.AdvanceUntil(0, IsReconnecting, maxSeconds: 6);
        match.AdvanceUntil(0, HasBobsWreck, maxSeconds: 4);
        match.Advance(0.5);
        Assert.Equal((true, false), (match[0].Evaluate(HasBobsWreckShadow), match[0].Evaluate(HasFlyingParts)));
    }

    [Fact]
    public void Damaged_vehicle_smokes_for_all_players_even_if_their_hit_points_differ()
    {
        using var match = new Match([TankId, TankId]);
        match[1].Invoke(DamageOwnVehicle, 0.1f);
        match.Advance(1);
        match[0].Invoke(ChangeBobsHitPointsLocally);
        match[1].Invoke(DamageOwnVehicle, 0.4f);
        match.Advance(1);
        Assert.Equal((true, true), (match[0].Evaluate(IsBobSmoking), match[1].Evaluate(IsBobSmoking)));
        Assert.Equal(match[1].Evaluate(GetBobsHitPoints), match[0].Evaluate(GetBobsHitPoints));
    }

    [Fact]
    public void Last_wreck_comes_to_rest_in_the_same_position_for_all_players()
    {
        using var match = new Match([TankId, TankId]);
        match[1].Invoke(PressKey, "S");
        match.Advance(4);
        match[0].Invoke(HitEnemies, 10000);
        match.AdvanceUntil(0, IsOver, maxSeconds: 1);
        match.Advance(4);
        match.AssertSameVehicles(maxMetres: 0.5f, maxDegrees: 5);
    }

    /// <summary>
    /// The offline player's own game still moves the vehicle, so its position there differs from the one that the other players see.
    /// </summary>
    [Theory]
    [InlineData(2)]
    [InlineData(4)] // a bot that the offline player hosts
    public void Vehicle_destroyed_while_its_player_is_offline_lies_where_the_others_saw_it(int victimId)
    {
        using var match = new Match([TankId, TankId], botHosts: [0, 1]);
        match[1].Invoke(CutConnection);
        match[1].Invoke(MoveVehicle, victimId);
        match.Advance(0.5); // timed so that the player reconnects just when the wreck has come to rest
        match[0].Invoke(DestroyVehicle, victimId);
        var wreckPosition = match[0].Evaluate(GetPosition, victimId);
        match.AdvanceUntil(1, IsReconnecting, maxSeconds: 8);
        match.AdvanceUntil(1, HasReconnected, maxSeconds: 8);
        match.Advance(8);
        for (var i = 0; i < 2; i++) Assert.InRange(Vector3.Distance(wreckPosition, match[i].Evaluate(GetPosition, victimId)), 0, 0.5f);
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Destroyed_robots_leave_the_same_wrecks_for_all_players()
    {
        using var match = new Match([TankId, WalkingRobotId, RidingRobotId, WalkingRobotId]);
        for (var i = 1; i < 4; i++) match[i].Invoke(DestroyOwnVehicle);
        match.Advance(1);
        var wrecks = match[0].Evaluate(DescribeWrecks);
        Assert.Contains("True", wrecks);
        Assert.Equal(
            [wrecks, wrecks, wrecks],
            [match[1].Evaluate(DescribeWrecks), match[2].Evaluate(DescribeWrecks), match[3].Evaluate(DescribeWrecks)]);
    }

    [Fact]
    public void Bot_is_taken_over_while_its_host_is_offline_and_handed_back()
    {
        using var match = new Match([TankId, TankId], botHosts: [0, 1]);
        Assert.Equal((false, true), (match[0].Evaluate(IsBotHostedHere), match[1].Evaluate(IsBotHostedHere)));
        Assert.Equal(["1 2", "1 2"], match.QueryAll(GetHumanPlayerIds)); // both games adapt the bots' skill to the players on this list
        match[0].Invoke(HitEnemies, 50);
        var hitPoints = match[0].Evaluate(GetBotHitPoints);
        match[1].Invoke(CutConnection);
        match[1].Invoke(BlockConnections, true);
        match.AdvanceUntil(0, IsBotHostedHere, maxSeconds: 15);
        Assert.Equal(hitPoints, match[0].Evaluate(GetBotHitPoints));
        match[0].Invoke(SetOnFire, 4); // the bot burns while another game takes it over
        match[1].Invoke(BlockConnections, false);
        while (match[0].Evaluate(IsBotHostedHere))
        {
            match[0].Invoke(DamageOwnVehicleAndBot); // keeps damaging both vehicles until the bot is handed back
            match.Advance(0.02);
        }
        match.AdvanceUntil(1, IsBotHostedHere, maxSeconds: 1);
        match.Advance(5); // waits until the fire has gone out
        Assert.Equal(match[0].Evaluate(GetOwnHitPointsInRoom), match[0].Evaluate(GetOwnHitPoints));
        Assert.Equal(match[1].Evaluate(GetBotHitPoints), match[0].Evaluate(GetBotHitPoints));
        match[1].Invoke(CutConnection);
        match[1].Invoke(BlockConnections, true);
        match.AdvanceUntil(0, IsBotHostedHere, maxSeconds: 15); // the same bot can be taken over again
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Bot_taken_over_by_another_player_does_not_overshoot_its_position()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [1]);
        var position = match[0].Evaluate(GetPosition, 4) + 10 * Vector3.UnitX;
        match[1].Invoke(QuitBattle);
        while (!match[0].Evaluate(IsBotHostedHere))
        {
            match[0].Invoke(MoveBot, position);
            match.Advance(0.02);
        }
        for (var i = 0; i < 40; i++)
        {
            match.Advance(0.05);
            Assert.InRange(match[2].Evaluate(GetPosition, 4).X, 0, position.X + 1);
        }
    }

    [Theory]
    [InlineData("result")]
    [InlineData("start")]
    public void Invalid_messages_neither_end_nor_prolong_a_battle(string property)
    {
        using var match = new Match([TankId, TankId]);
        match[1].Invoke(SendInvalidProperty, property);
        match.Advance(2);
        Assert.False(match[0].Evaluate(IsOver));
        match[0].Invoke(HitEnemies, 10000);
        match.AdvanceUntil(0, IsOver, maxSeconds: 1);
        Assert.Equal("Victory", match[0].Evaluate(GetResult));
    }

    private static bool IsNextTeammateConnected()
    {
        var playerCamera = Battle.playerCamera!;
        playerCamera.MoveCameraToNextLiveTank();
        return playerCamera.FollowedVehicle is { isMine: false, tankNetwork.IsDriverAway: false };
    }

    private static VehicleController GetVehicle(int playerId) => Battle.Vehicles.FindByPlayerId(playerId)!;
    private static Vector3 GetPosition(int playerId) => GetVehicle(playerId).Node.Position;
    private static void MoveVehicle(int playerId) => GetVehicle(playerId).Node.Position += 20 * Vector3.UnitX;

    private static void DestroyVehicle(int playerId)
    {
        var enemy = GetVehicle(playerId);
        while (!enemy.IsDestroyed) Battle.Damage.HitByLocalVehicle(OwnVehicle, enemy, 500, isEngineHit: false);
    }

    private static string GetHumanPlayerIds() =>
        string.Join(' ', Battle.Vehicles.All
            .Where(static vehicle => !vehicle.IsBot)
            .Select(static vehicle => vehicle.PlayerId)
            .Order());

    private static void QuitBattle() => Battle.End.Leave();
    private static void MoveBot(Vector3 position) => Bot.Node.Position = position;
    private static VehicleController Bot => Battle.Vehicles.All.Single(static vehicle => vehicle.PlayerId == 4);
    private static bool IsBotHostedHere()
    {
        var hasDriver = Battle.Vehicles.All
            .Exists(static vehicle => vehicle is { PlayerId: 4, IsAI: true, aiController: not null });
        return hasDriver && !Bot.Node.Get<Body>()!.IsKinematic;
    }

    private static int GetBotHitPoints() => Bot.CurrentHP;

    private static void DamageOwnVehicleAndBot()
    {
        Battle.Damage.HitByLocalVehicle(Bot, OwnVehicle, 1, isEngineHit: false);
        Battle.Damage.HitByHazard(Bot, 1, DamageKind.Mine);
        Battle.Damage.HitByHazard(OwnVehicle, 1, DamageKind.Mine);
    }

    private static void SendInvalidProperty(string property)
    {
        if (property == "result") GameNetwork.Client.Write(RoomKeys.Result, 7);
        else GameNetwork.Client.Write(RoomKeys.StartsAt, 1.0);
    }

    private static bool IsCountingDown() => GameNetManager.Instance is { IsGameStartCountDownActivated: true };
    private static float GetElapsedSeconds() => Battle.GetGameTimeElapsed();
    private static string GetResult() => GameStats.Instance.GameResult.ToString();
    private static int GetBobsHitPoints() => BobsVehicle!.CurrentHP;
    private static int GetOwnHitPoints() => OwnVehicle.CurrentHP;
    private static int GetOwnHitPointsInRoom() => GameNetwork.Client.Room![$"{OwnVehicle.PlayerId}*hp"].Int;
    private static int GetPremiumBattleCount() => UserSettings.Instance.PlatinumBattles;
    private static bool IsEnemyBurning() => Battle.Vehicles.FindLivingEnemies()[0].EngineFire.IsBurning;
    private static bool IsOwnVehicleBurning() => OwnVehicle.EngineFire.IsBurning;
    private static bool HasReconnected() => !IsReconnecting();
    private static bool IsTreatedLeniently(int playerId) => new AIManager().BeginnerHelp.GetLeniency(GetVehicle(playerId)) > 0;
    private static void LeaveGame() => GameNetManager.Instance!.LeaveTheGame();

    private static string GetVehicleIds() =>
        string.Join(' ', Battle.Vehicles.All.Select(static vehicle => vehicle.PlayerId).Order());

    private static void UpgradeRidingRobot(int upgradeLevel)
    {
        _ = new TankUpgrades(RidingRobotId) { ProtectionLevel = upgradeLevel };
        _ = new WeaponUpgrades(Tanks.Stinger.DefaultPrimaryWeapon) { WeaponLevel = upgradeLevel };
    }

    private static void DestroyEnemyVehicle(int playerId)
    {
        var enemy = GetVehicle(playerId);
        while (!enemy.IsDestroyed) Battle.Damage.HitByLocalVehicle(OwnVehicle, enemy, 500, isEngineHit: false);
    }

    private static void HitEnginesRepeatedly()
    {
        foreach (var enemy in Battle.Vehicles.FindLivingEnemies())
            for (var i = 0; i < 40; i++) Battle.Damage.HitByLocalVehicle(OwnVehicle, enemy, 1, isEngineHit: true);
    }

    private static void SetOnFire(int playerId)
    {
        HitEnemies(1);
        GameNetwork.Client.Write($"{playerId}*burn_info_k", "True");
    }

    private static void EnterBattleOffline()
    {
        UserSettings.Instance.PlatinumBattles = 3;
        EnterBattle();
        GameNetwork.DisconnectFromServer();
    }

    private static VehicleController? BobsVehicle => Battle.Vehicles.FindByPlayerId(2);
    private static bool HasBobsWreck() => BobsVehicle is { Wreck.Model.IsOn: true };
    private static bool HasBobsWreckShadow() => HasBobsWreck() && BobsVehicle!.Visibility.Shadow is { IsOn: true };
    private static bool HasFlyingParts() => Scenes.Find("Splinters") != null;

    private static void DamageOwnVehicle(float fraction) =>
        Battle.Damage.HitByHazard(OwnVehicle, (int)(OwnVehicle.MaxHP * fraction), DamageKind.Mine);
    private static void ChangeBobsHitPointsLocally() => BobsVehicle!.CurrentHP += 3;
    private static bool IsBobSmoking() => BobsVehicle!.Health.Smoke is { IsOn: true };
    private static void DestroyOwnVehicle() => Battle.Damage.HitByHazard(OwnVehicle, OwnVehicle.CurrentHP, DamageKind.Mine);

    private static string DescribeWrecks() => string.Join(' ', Battle.Vehicles.All
        .OrderBy(static vehicle => vehicle.PlayerId)
        .Select(static vehicle => vehicle.Wreck.Model is { IsOn: true }));
}
