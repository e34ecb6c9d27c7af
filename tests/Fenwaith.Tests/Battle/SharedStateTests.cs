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
    private const int TankId = 10101, Walker = 10104, Rider = 10103;

    [Fact]
    public void Battle_does_not_end_while_the_enemies_are_still_loading()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], late: 3);
        match.Until(0, IsStarted, atMost: 40);
        match[2].Do(EnterBattle);
        match.Advance(3);
        Assert.False(match[0].Ask(IsOver));
        match[1].Do(EnterBattle);
        match.Advance(1);
        match[0].Do(HitEnemies, 50);
        match.Advance(1);
        match[3].Do(EnterBattle);
        match.Advance(3);
        Assert.False(match[0].Ask(IsOver));
        Assert.Equal(match[1].Ask(BobsHitPoints), match[3].Ask(BobsHitPoints)); // Dan was still loading when Bob was hit
        match[0].Do(HitEnemies, 50);
        match.Advance(1);
        Assert.Equal(match[1].Ask(OwnHitPoints), match[1].Ask(StoredHitPoints));
        match[0].Do(HitEnemies, 10000);
        match.Until(1, IsOver, atMost: 1);
        match.Until(0, IsOver, atMost: 1);
    }

    [Theory]
    [InlineData(0.1)] // the other players have left when this player reconnects
    [InlineData(3)]
    public void Player_who_reconnects_after_the_end_sees_the_result(double secondsToTheEnd)
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Do(CutConnection);
        match.Advance(secondsToTheEnd);
        match[2].Do(HitEnemies, 10000);
        match.Until(2, IsOver, atMost: 1);
        match.Until(0, IsReconnecting, atMost: 6);
        match.Until(0, IsOver, atMost: 4);
        Assert.Equal("Victory", match[0].Ask(Result));
    }

    /// <summary>The server deletes a room one minute after its last player lost the connection.</summary>
    [Theory]
    [InlineData(15, "Victory")]
    [InlineData(100, "NetError")]
    public void Results_report_a_lost_connection_if_the_room_is_gone(double secondsAway, string result)
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Do(CutConnection);
        match[0].Do(BlockConnections, true);
        match.Advance(1);
        match[2].Do(HitEnemies, 10000);
        match.Advance(secondsAway);
        match[0].Do(BlockConnections, false);
        match.Until(0, IsAtResults, atMost: 15);
        Assert.Equal(result, match[0].Ask(Result));
    }

    [Fact]
    public void Destroyed_player_can_watch_only_teammates_who_are_still_connected()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], botHosts: [1]);
        match[2].Do(LeaveForGood);
        match.Advance(1);
        match[0].Do(DestroyOwnVehicle);
        for (var i = 0; i < 3; i++) Assert.True(match[0].Ask(IsNextMateConnected));
    }

    [Fact]
    public void Spectator_camera_leaves_a_teammate_who_quits()
    {
        using var match = new Match([TankId, TankId, TankId, TankId], botHosts: [1]);
        match[0].Do(DestroyOwnVehicle);
        while (match[0].Ask(Watched) != 3) match[0].Ask(IsNextMateConnected);
        match[2].Do(LeaveForGood);
        match.Advance(5);
        Assert.NotEqual(3, match[0].Ask(Watched));

        static int Watched() => Battle.playerCamera!.Followed!.PlayerId;
    }

    [Fact]
    public void Bots_go_easy_on_a_new_player_until_that_player_leaves()
    {
        using var match = new Match([TankId, TankId], botHosts: [0]);
        Assert.True(match[0].Ask(IsSpared, 2));
        match[1].Do(LeaveForGood);
        match.Advance(5);
        Assert.True(match[0].Ask(IsSpared, 2)); // it looks like a lost connection, so the player may return
        match.Advance(30);
        Assert.False(match[0].Ask(IsSpared, 2));
    }

    [Fact]
    public void Bot_handicap_for_uneven_teams_ends_when_the_extra_player_leaves()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [0]);
        match[0].Do(LeadBots);
        Assert.True(match[0].Ask(IsOneSideBetter));
        match[2].Do(LeaveForGood);
        match.Advance(1);
        Assert.False(match[0].Ask(IsOneSideBetter));
        match[1].Do(DestroyVehicle, 3);
        match.Advance(1);
        Assert.False(match[0].Ask(IsOneSideBetter));

        static void LeadBots()
        {
            Scenes.Root.Add(new Node("Bots") { new AIManager() });
            AIManager.Instance!.RefreshTankList(Battle.GetAllTankControllers());
        }

        static bool IsOneSideBetter() => AIManager.Instance!.LeagueOf(isTeamA: true) != AIManager.Instance.LeagueOf(isTeamA: false);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(10, false)]
    public void Bots_consider_the_upgrades_of_remote_players(int levels, bool isSpared)
    {
        using var match = new Match([Rider, Rider], botHosts: [0], late: 1);
        match[1].Do(UpgradeRider, levels);
        match[1].Do(EnterBattle);
        match.Until(0, IsStarted, atMost: 40);
        Assert.Equal(isSpared, match[0].Ask(IsSpared, 2));
    }

    [Fact]
    public void Bots_stop_going_easy_on_a_player_whose_kill_their_host_missed()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [0]);
        match[0].Do(CutConnection);
        match[0].Do(BlockConnections, true);
        match.Advance(8);
        match[1].Do(DestroyEnemy, 3);
        match.Advance(2);
        match[0].Do(BlockConnections, false);
        match.Until(0, IsBack, atMost: 15);
        match.Advance(1);
        Assert.Equal([false, true], new[] { 2, 3 }.Select(number => match[0].Ask(IsSpared, number)));
    }

    [Fact]
    public void Connection_lost_during_the_countdown_does_not_delay_the_start()
    {
        using var match = new Match([TankId, TankId], late: 1);
        match[1].Do(EnterBattle);
        match.Until(0, IsCountingDown, atMost: 5);
        match[1].Do(CutConnection);
        match.Until(0, IsStarted, atMost: 12);
        match.Until(1, IsStarted, atMost: 1);
        Assert.Equal(match[0].Ask(GetElapsedSeconds), match[1].Ask(GetElapsedSeconds), tolerance: 0.3f);
    }

    [Fact]
    public void Battle_without_a_room_never_starts()
    {
        using var match = new Match([TankId, TankId], late: 1);
        match[1].Do(EnterDisconnected);
        match.Advance(50);
        Assert.Equal((false, 3), (match[1].Ask(IsStarted), match[1].Ask(PremiumBattles)));
    }

    [Fact]
    public void Simultaneous_hits_are_both_counted()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Do(HitEnemies, 30);
        match[2].Do(HitEnemies, 40);
        match.Advance(3);
        Assert.Equal(match[1].Ask(OwnHitPoints), match[1].Ask(StoredHitPoints));
    }

    /// <summary>Ann and Cat both deal the final hit, each in their own game.</summary>
    [Theory]
    [InlineData(0, 2, "1 0 0 0")]
    [InlineData(2, 0, "0 0 1 0")]
    public void Simultaneous_kill_is_credited_to_the_first_player_in_all_games(int quicker, int slower, string kills)
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        for (var player = 0; player < 4; player++) match[player].Do(ShowBattle);
        match[slower].Do(HitBob);
        match.Advance(1);
        match[quicker].Do(HitBob);
        match.Advance(0.03);
        match[slower].Do(HitBob);
        Assert.DoesNotContain(true, match.Ask(IsKillMarked)); // the games haven't agreed yet on who gets the kill
        match.Advance(0.5);
        Assert.Equal([quicker == 0, false, quicker == 2, false], match.Ask(IsKillMarked));
        Assert.Equal([quicker == 0, false, quicker == 2, false], match.Ask(IsPraised));
        Assert.Equal([kills, kills, kills, kills], match.Ask(Kills));
        var names = new[] { "Ann", "Bob", "Cat", "Dan" };
        Assert.StartsWith("You destroyed Bob", match[quicker].Ask(Told), StringComparison.Ordinal);
        Assert.StartsWith($"{names[quicker]} destroyed Bob", match[slower].Ask(Told), StringComparison.Ordinal);
        Assert.StartsWith($"{names[quicker]} destroyed you", match[1].Ask(Told), StringComparison.Ordinal);

        static void ShowBattle() => Scenes.Root.Add(BattleScreen.Build(new Picture("map", 1, 1, new byte[4])));
        static void HitBob() => Battle.LocalTankHitTank(Own, Battle.GetTankControllerByPlayerId(2)!, 400, engine_hitted: false);
        static bool IsKillMarked() => Scenes.Find("HitMark")!.Find("Skull")!.Get<Icon>()!.Color.A > 0;
        static bool IsPraised() => AudioController.Instance!.AudioLists[0].MainSource.Extra
            .Exists(static line => line.Sound.Name.Contains("KilledEnemy", StringComparison.Ordinal));
        static string Kills() =>
            string.Join(' ', Enumerable.Range(1, 4).Select(static id => GameStats.Instance.GetPlayerStats(id).Kills));
        static string Told() => Regex.Replace(ChatBoardManager.Instance!.chatMessages[0].Text, "<.*?>", "");
    }

    [Fact]
    public void Simultaneous_hits_on_one_vehicle_are_not_refused_as_cheating()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[0].Do(HitEnemies, 3000);
        match[2].Do(HitEnginesRepeatedly);
        match.Advance(2);
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Bot_of_a_late_player_is_not_created_twice()
    {
        using var match = new Match([TankId, TankId], late: 1, botHosts: [0, 1]);
        match.Until(0, IsStarted, atMost: 45);
        match.Advance(8);
        match[1].Do(EnterBattle);
        match.Advance(6);
        Assert.Equal(("1 2 3 4", "1 2 3 4"), (match[0].Ask(Numbers), match[1].Ask(Numbers)));
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Fire_is_visible_after_reconnecting_and_goes_out_without_its_owner()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[0].Do(CutConnection);
        match.Advance(4);
        match[2].Do(SetOnFire, 2);
        match.Until(0, IsReconnecting, atMost: 4);
        match.Advance(1);
        Assert.True(match[0].Ask(IsEnemyBurning));
        match[1].Do(LeaveForGood);
        match.Advance(8);
        Assert.False(match[0].Ask(IsEnemyBurning) || match[2].Ask(IsEnemyBurning));
    }

    [Fact]
    public void Fire_that_burnt_out_during_a_disconnect_does_not_restart()
    {
        using var match = new Match([TankId, TankId, TankId]);
        match[2].Do(SetOnFire, 2);
        match.Advance(2);
        match[1].Do(CutConnection);
        match.Until(1, IsReconnecting, atMost: 8);
        match.Until(1, IsBack, atMost: 8);
        match.Advance(1);
        Assert.False(match[0].Ask(IsEnemyBurning) || match[1].Ask(IsOwnBurning));
    }

    [Fact]
    public void Old_wrecks_do_not_explode_again_after_reconnecting()
    {
        using var match = new Match([TankId, TankId, TankId, TankId]);
        match[1].Do(DestroyOwnVehicle);
        match.Advance(2);
        Assert.Equal((true, true), (match[0].Ask(HasBobsWreckShadow), match[0].Ask(HasFlyingParts)));
        match.Advance(10);
        match[0].Do(CutConnection);
        match.Until(0, IsReconnecting, atMost: 6);
        match.Until(0, HasBobsWreck, atMost: 4);
        match.Advance(0.5);
        Assert.Equal((true, false), (match[0].Ask(HasBobsWreckShadow), match[0].Ask(HasFlyingParts)));
    }

    [Fact]
    public void Damaged_vehicle_smokes_for_all_players_even_if_their_hit_points_differ()
    {
        using var match = new Match([TankId, TankId]);
        match[1].Do(DamageOwnVehicle, 0.1f);
        match.Advance(1);
        match[0].Do(FalsifyBobsHitPoints);
        match[1].Do(DamageOwnVehicle, 0.4f);
        match.Advance(1);
        Assert.Equal((true, true), (match[0].Ask(IsBobSmoking), match[1].Ask(IsBobSmoking)));
        Assert.Equal(match[1].Ask(BobsHitPoints), match[0].Ask(BobsHitPoints));
    }

    [Fact]
    public void Last_wreck_comes_to_rest_in_the_same_position_for_all_players()
    {
        using var match = new Match([TankId, TankId]);
        match[1].Do(PressKey, "S");
        match.Advance(4);
        match[0].Do(HitEnemies, 10000);
        match.Until(0, IsOver, atMost: 1);
        match.Advance(4);
        match.AssertSameVehicles(metres: 0.5f, degrees: 5);
    }

    /// <summary>In the offline player's own game, the vehicle drove on, so its wreck is in a different position there.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(4)] // a bot hosted by that player
    public void Vehicle_destroyed_while_its_player_is_offline_lies_where_the_others_saw_it(int victim)
    {
        using var match = new Match([TankId, TankId], botHosts: [0, 1]);
        match[1].Do(CutConnection);
        match[1].Do(MoveForward, victim);
        match.Advance(0.5); // the player reconnects just when the wreck has come to rest
        match[0].Do(DestroyVehicle, victim);
        var end = match[0].Ask(PositionOf, victim);
        match.Until(1, IsReconnecting, atMost: 8);
        match.Until(1, IsBack, atMost: 8);
        match.Advance(8);
        for (var i = 0; i < 2; i++) Assert.InRange(Vector3.Distance(end, match[i].Ask(PositionOf, victim)), 0, 0.5f);
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Destroyed_robots_leave_the_same_wrecks_for_all_players()
    {
        using var match = new Match([TankId, Walker, Rider, Walker]);
        for (var i = 1; i < 4; i++) match[i].Do(DestroyOwnVehicle);
        match.Advance(1);
        var left = match[0].Ask(Wrecks);
        Assert.Contains("True", left);
        Assert.Equal([left, left, left], [match[1].Ask(Wrecks), match[2].Ask(Wrecks), match[3].Ask(Wrecks)]);
    }

    [Fact]
    public void Bot_is_taken_over_while_its_host_is_offline_and_handed_back()
    {
        using var match = new Match([TankId, TankId], botHosts: [0, 1]);
        Assert.Equal((false, true), (match[0].Ask(IsBotHostedHere), match[1].Ask(IsBotHostedHere)));
        Assert.Equal(["1 2", "1 2"], match.Ask(HumanPlayers)); // both games need this list to choose the bots' skill
        match[0].Do(HitEnemies, 50);
        var health = match[0].Ask(BotsHitPoints);
        match[1].Do(CutConnection);
        match[1].Do(BlockConnections, true);
        match.Until(0, IsBotHostedHere, atMost: 15);
        Assert.Equal(health, match[0].Ask(BotsHitPoints));
        match[0].Do(SetOnFire, 4); // the bot burns while another game takes it over
        match[1].Do(BlockConnections, false);
        while (match[0].Ask(IsBotHostedHere))
        {
            match[0].Do(DamageBothByBattle); // the vehicles take damage until the bot is handed back
            match.Advance(0.02);
        }
        match.Until(1, IsBotHostedHere, atMost: 1);
        match.Advance(5); // the fire goes out
        Assert.Equal(match[0].Ask(StoredHitPoints), match[0].Ask(OwnHitPoints));
        Assert.Equal(match[1].Ask(BotsHitPoints), match[0].Ask(BotsHitPoints));
        match[1].Do(CutConnection);
        match[1].Do(BlockConnections, true);
        match.Until(0, IsBotHostedHere, atMost: 15); // the same bot can be taken over again
        Assert.Empty(match.Refusals);
    }

    [Fact]
    public void Bot_taken_over_by_another_player_does_not_overshoot_its_position()
    {
        using var match = new Match([TankId, TankId, TankId], botHosts: [1]);
        var place = match[0].Ask(PositionOf, 4) + 10 * Vector3.UnitX;
        match[1].Do(Leave);
        while (!match[0].Ask(IsBotHostedHere))
        {
            match[0].Do(MoveBot, place);
            match.Advance(0.02);
        }
        for (var i = 0; i < 40; i++)
        {
            match.Advance(0.05);
            Assert.InRange(match[2].Ask(PositionOf, 4).X, 0, place.X + 1);
        }
    }

    [Theory]
    [InlineData("result")]
    [InlineData("start")]
    public void Invalid_messages_neither_end_nor_prolong_a_battle(string what)
    {
        using var match = new Match([TankId, TankId]);
        match[1].Do(SendInvalidProperty, what);
        match.Advance(2);
        Assert.False(match[0].Ask(IsOver));
        match[0].Do(HitEnemies, 10000);
        match.Until(0, IsOver, atMost: 1);
        Assert.Equal("Victory", match[0].Ask(Result));
    }

    private static bool IsNextMateConnected()
    {
        var view = Battle.playerCamera!;
        view.MoveCameraToNextLiveTank();
        return view.Followed is { isMine: false, tankNetwork.IsDriverAway: false };
    }

    private static VehicleController Vehicle(int number) => Battle.GetTankControllerByPlayerId(number)!;
    private static Vector3 PositionOf(int number) => Vehicle(number).Node.Position;
    private static void MoveForward(int number) => Vehicle(number).Node.Position += 20 * Vector3.UnitX;

    private static void DestroyVehicle(int enemy)
    {
        while (!Vehicle(enemy).IsDestroyed) Battle.LocalTankHitTank(Own, Vehicle(enemy), 500, engine_hitted: false);
    }

    private static string HumanPlayers() =>
        string.Join(' ', Battle.GetAllTankControllers()
            .Where(static tank => !tank.IsBot)
            .Select(static tank => tank.PlayerId)
            .Order());

    private static void Leave() => Battle.UserQuitTheGame();
    private static void MoveBot(Vector3 place) => Bot.Node.Position = place;
    private static VehicleController Bot => Battle.GetAllTankControllers().Single(static tank => tank.PlayerId == 4);
    private static bool IsBotHostedHere()
    {
        var hasDriver = Battle.GetAllTankControllers()
            .Exists(static tank => tank is { PlayerId: 4, IsAI: true, aiController: not null });
        return hasDriver && !Bot.Node.Get<Body>()!.IsKinematic;
    }

    private static int BotsHitPoints() => Bot.CurrentHP;

    private static void DamageBothByBattle()
    {
        Battle.LocalTankHitTank(Bot, Own, 1, engine_hitted: false);
        Battle.HitTankByMine(Bot, 1);
        Battle.HitTankByMine(Own, 1);
    }

    private static void SendInvalidProperty(string what)
    {
        if (what == "result") GameNetwork.Client.Write(RoomKeys.Result, 7);
        else GameNetwork.Client.Write(RoomKeys.StartsAt, 1.0);
    }

    private static bool IsCountingDown() => GameNetManager.Instance is { IsGameStartCountDownActivated: true };
    private static float GetElapsedSeconds() => Battle.GetGameTimeElapsed();
    private static string Result() => GameStats.Instance.GameResult.ToString();
    private static int BobsHitPoints() => Bob!.CurrentHP;
    private static int OwnHitPoints() => Own.CurrentHP;
    private static int StoredHitPoints() => GameNetwork.Client.Room![$"{Own.PlayerId}*hp"].Int;
    private static int PremiumBattles() => UserSettings.Instance.PlatinumBattles;
    private static bool IsEnemyBurning() => Battle.GetEnemyLiveTank()[0].Burning;
    private static bool IsOwnBurning() => Own.Burning;
    private static bool IsBack() => !IsReconnecting();
    private static bool IsSpared(int number) => new AIManager().GetLeniency(Vehicle(number)) > 0;
    private static void LeaveForGood() => GameNetManager.Instance!.LeaveTheGame();

    private static string Numbers() =>
        string.Join(' ', Battle.GetAllTankControllers().Select(static tank => tank.PlayerId).Order());

    private static void UpgradeRider(int levels)
    {
        _ = new TankUpgrades(Rider) { ProtectionLevel = levels };
        _ = new WeaponUpgrades(Tanks.Stinger.DefaultPrimaryWeapon) { WeaponLevel = levels };
    }

    private static void DestroyEnemy(int number)
    {
        while (!Vehicle(number).IsDestroyed) Battle.LocalTankHitTank(Own, Vehicle(number), 500, engine_hitted: false);
    }

    private static void HitEnginesRepeatedly()
    {
        foreach (var enemy in Battle.GetEnemyLiveTank())
            for (var i = 0; i < 40; i++) Battle.LocalTankHitTank(Own, enemy, 1, engine_hitted: true);
    }

    private static void SetOnFire(int enemy)
    {
        HitEnemies(1);
        GameNetwork.Client.Write($"{enemy}*burn_info_k", "True");
    }

    private static void EnterDisconnected()
    {
        UserSettings.Instance.PlatinumBattles = 3;
        EnterBattle();
        GameNetwork.DisconnectFromServer();
    }

    private static VehicleController? Bob => Battle.GetTankControllerByPlayerId(2);
    private static bool HasBobsWreck() => Bob is { lod0_wreck.IsOn: true };
    private static bool HasBobsWreckShadow() => HasBobsWreck() && Bob!.BlobShadow is { IsOn: true };
    private static bool HasFlyingParts() => Scenes.Find("Splinters") != null;

    private static void DamageOwnVehicle(float share) => Battle.HitTankByMine(Own, (int)(Own.MaxHP * share));
    private static void FalsifyBobsHitPoints() => Bob!.CurrentHP += 3;
    private static bool IsBobSmoking() => Bob!.criticalHP_Emmiter is { IsOn: true };
    private static void DestroyOwnVehicle() => Battle.HitTankByMine(Own, Own.CurrentHP);

    private static string Wrecks() => string.Join(' ', Battle.GetAllTankControllers()
        .OrderBy(static tank => tank.PlayerId)
        .Select(static tank => tank.lod0_wreck is { IsOn: true }));
}
