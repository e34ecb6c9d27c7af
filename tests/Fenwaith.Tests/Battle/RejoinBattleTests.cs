using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class RejoinBattleTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.6)] // most messages are lost, so the vehicles reappear one after the other
    public void Battle_continues_in_the_same_state_after_a_lost_connection(double packetLoss)
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(static () => LobbyManageruUI.Instance != null, maxSeconds: 5);
        new VehicleBoosters(10101, UserSettings.Instance)[SlotId.slot02] = new Booster(BoosterId.Armor1, 10101);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.Advance(20);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        ownVehicle.MaxHP = ownVehicle.CurrentHP = 100000; // enough hit points to survive until the end of the test
        var position = ownVehicle.Node.Position;
        var wrecks = RoomBattle.Battle.Vehicles.FindLivingEnemies().Take(4).ToArray();
        foreach (var enemy in wrecks) RoomBattle.Battle.Damage.HitByHazard(enemy, enemy.CurrentHP, DamageKind.Mine);
        world.Advance(6); // waits until the wrecks have come to rest
        var positions = Array.ConvertAll(wrecks, static wreck => (wreck.PlayerId, wreck.Node.Position));

        var launcher = ownVehicle.Weapons.RocketLauncher!;
        launcher.Capacity = 2;

        world.CutConnection();
        world.PacketLoss = packetLoss;
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(HasRestoredAllVehicles, maxSeconds: 15);
        world.Advance(1);

        world.PacketLoss = 0;
        var restoredVehicle = RoomBattle.Battle.Vehicles.Own!;
        Assert.NotSame(ownVehicle, restoredVehicle);
        var distance = Vector3.Distance(position, restoredVehicle.Node.Position);
        Assert.True(
            restoredVehicle is { isMine: true, IsAI: false } && distance < 3,
            $"The vehicle moved from {position} to {restoredVehicle.Node.Position}.");
        var result = GameNetwork.Client.Room![RoomKeys.Result].Int;
        Assert.Equal((int)RoomGameResultEnum.InGame, result); // the battle must not end while only wrecks have been restored
        Assert.All(positions, static wreck =>
        {
            var currentPosition = RoomBattle.Battle.Vehicles.FindByPlayerId(wreck.PlayerId)!.Node.Position;
            Assert.InRange(Vector3.Distance(wreck.Position, currentPosition), 0, 3);
        });

        var hud = GameGuiManager.Instance!.ControlPanel;
        Assert.Equal(2, restoredVehicle.Weapons.RocketLauncher!.Capacity);
        Assert.Equal("2", hud.Rockets.Label.Text);
        Assert.Equal([true, false, false], hud.Boosters.Icons.Select(static icon => icon.Node.IsLive).Take(3)); // it is still active
        restoredVehicle.Weapons.FireGuns();
        world.Advance(0.5);
        var crosshair = hud.GunSights.NormalParent.Child(0).Get<GunSight>()!;
        Assert.InRange(crosshair.Reload.Gauges[0].Fill, 0, 0.9f);

        var bots = RoomBattle.Battle.Vehicles.All.Where(static vehicle => vehicle.IsAI).ToArray();
        positions = Array.ConvertAll(bots, static bot => (bot.PlayerId, bot.Node.Position));
        Assert.Equal(11, bots.Length);
        world.Advance(12);
        var drivingBots = bots.Where((bot, i) => !bot.IsDestroyed && Vector3.Distance(bot.Node.Position, positions[i].Position) > 5);
        Assert.True(drivingBots.Count() >= 4);
        world.AdvanceUntil(static () => RoomBattle.Battle.IsGameOver, maxSeconds: 900);

        static bool HasRestoredAllVehicles() =>
            !GameNetManager.Instance!.IsReconnecting && RoomBattle.Battle.Vehicles.All.Count == 12;
    }

    [Fact]
    public void Player_whose_computer_was_asleep_resumes_in_the_same_position()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        for (var attempt = 0; attempt < 2; attempt++)
        {
            world.Game.Press(Key.W);
            world.Advance(4);
            world.Game.Release(Key.W);
            world.Advance(2);
            var position = RoomBattle.Battle.Vehicles.Own!.Node.Position;
            world.HasNetwork = false;
            world.CutConnection();
            world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
            world.Advance(40);
            world.HasNetwork = true;
            world.AdvanceUntil(static () => GameNetManager.Instance is { IsReconnecting: false }, maxSeconds: 8);
            Assert.False(RoomBattle.Battle.IsGameOver);
            Assert.InRange(Vector3.Distance(position, RoomBattle.Battle.Vehicles.Own!.Node.Position), 0, 3);
        }
    }

    [Fact]
    public void Debug_menu_can_cut_and_restore_the_connection()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.PressKey(Key.Escape);
        world.Advance(0.5);
        Assert.Null(Scenes.Find("Disconnect"));
        DebugOptions.ReportsBattleEvents = true;
        world.Advance(0.1);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own;
        world.Game.Tap("Disconnect");
        world.AdvanceUntil(
            () => RoomBattle.Battle.Vehicles.Own is { } restoredVehicle && restoredVehicle != ownVehicle,
            maxSeconds: 15);
        world.Game.Tap("Reconnect");
        world.Advance(1);
        Assert.Equal((false, true), (GameNetManager.Instance!.IsReconnecting, RoomBattle.Battle.Vehicles.Own != null));
    }

    [Fact]
    public void Damage_warning_is_not_repeated_after_reconnecting()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        RoomBattle.Battle.Damage.HitByHazard(ownVehicle, ownVehicle.MaxHP / 2, DamageKind.Mine);
        Assert.True(IsArmourWarningShown());
        world.Advance(5.1);
        world.CutConnection();
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 15);
        world.Advance(1);
        RoomBattle.Battle.Damage.HitByHazard(RoomBattle.Battle.Vehicles.Own!, 5, DamageKind.Mine);
        Assert.False(IsArmourWarningShown());

        static bool IsArmourWarningShown() =>
            ChatBoardManager.Instance!.chatMessages.Any(static message => message.Text.Contains("Armor", StringComparison.Ordinal));
    }

    [Fact]
    public void Spectator_who_reconnects_still_watches_a_teammate_and_the_chat_is_unchanged()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        PanelGameChat.Instance!.OnClickChatOnButton();
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        RoomBattle.Battle.Damage.HitByHazard(ownVehicle, ownVehicle.CurrentHP, DamageKind.Mine);
        world.Advance(5);
        world.CutConnection();
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 15);
        world.Advance(4.5);
        var battle = RoomBattle.Battle;
        var hud = GameGuiManager.Instance!.ControlPanel;
        Assert.True(hud.Spectator.Node.IsOn);
        Assert.False(hud.Chat.OpenListButton.IsOn);
        Assert.Contains(battle.Vehicles.FindLiving(), vehicle => !vehicle.IsEnemy && vehicle.CameraTarget == battle.playerCamera!.Target);
    }

    [Fact]
    public void Vehicle_destroyed_while_offline_is_alive_after_reconnecting()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        var lostVehicle = RoomBattle.Battle.Vehicles.Own!;
        world.CutConnection();
        RoomBattle.Battle.Damage.HitByHazard(lostVehicle, lostVehicle.CurrentHP, DamageKind.Mine);
        Assert.True(lostVehicle.IsDestroyed);
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 15);
        var ownVehicle = RoomBattle.Battle.Vehicles.Own!;
        var position = ownVehicle.Node.Position;
        world.Game.Press(Key.W);
        world.Advance(3);
        Assert.True(!ownVehicle.IsDestroyed && Vector3.Distance(position, ownVehicle.Node.Position) > 3, "the player can't drive");
        var hud = GameGuiManager.Instance!.ControlPanel;
        Assert.True(hud.fireButton.IsOn && hud.Boosters.Node.IsOn, "the player can't fire");
        Assert.True(hud.GunSights.NormalParent.Child(0).IsOn, "the player can't aim");
        Assert.Equal(0, GameStats.Instance.GetMyPlayerStats().TimeAlive); // TimeAlive is only set once the player's vehicle is destroyed
    }

    [Fact]
    public void Own_vehicle_is_restored_exactly_once_over_a_very_poor_connection()
    {
        using var world = new RoomBattle(seed: 6);
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.CutConnection();
        world.PacketLoss = 0.97;
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 120);
        world.PacketLoss = 0;
        world.AdvanceUntil(static () => RoomBattle.Battle.Vehicles.All.Count == 12, maxSeconds: 60);
        world.Advance(5);
        Assert.Equal(12, RoomBattle.Battle.Vehicles.All.Count);
        Assert.Single(RoomBattle.Battle.Vehicles.All, static vehicle => vehicle.PlayerId == GameConfig.Player.ID);
    }

    [Fact]
    public void Player_on_the_server_for_slow_connections_can_reconnect()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(static () => LobbyManageruUI.Instance != null, maxSeconds: 5);
        LobbyManageruUI.Instance!.ConnectToBadPingServer();
        world.AdvanceUntil(RoomBattle.IsFighting, maxSeconds: 30);
        world.CutConnection();
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        world.AdvanceUntil(static () => !GameNetManager.Instance!.IsReconnecting, maxSeconds: 15);
        Assert.False(RoomBattle.Battle.IsGameOver);
    }

    [Fact]
    public void Boosters_are_returned_when_the_player_gives_up_reconnecting()
    {
        using var world = new RoomBattle();
        world.FightWithBooster(BoosterId.Armor1, coins: 5000);
        world.CutConnection();
        world.PacketLoss = 0.97;
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        RoomBattle.Battle.End.OnReconnectCancelled();
        Assert.Equal(BoosterId.Armor1, new VehicleBoosters(10101, UserSettings.Instance)[SlotId.slot02].Id);
    }

    [Fact]
    public void Player_who_gives_up_reconnecting_before_the_start_does_not_rejoin_the_battle()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(static () => GameManager.IsReady, maxSeconds: 30);
        world.HasNetwork = false;
        world.CutConnection();
        world.AdvanceUntil(static () => GameNetManager.Instance!.IsReconnecting, maxSeconds: 8);
        RoomBattle.Battle.End.OnReconnectCancelled();
        world.HasNetwork = true;
        world.Advance(8);
        Assert.Null(GameNetwork.Client.Room);
    }

    [Fact]
    public void Player_whose_battle_vanished_before_its_start_can_enter_the_next_one()
    {
        using var world = new RoomBattle();
        world.AdvanceUntil(static () => GameManager.IsReady, maxSeconds: 30);
        GameNetwork.Client.LeaveRoom(); // simulates a server that restarted and has no record of the battle
        world.Advance(0.5);
        RoomBattle.Battle.End.OnReconnectFailed();
        GameScenes.LoadMenu();
        world.AdvanceUntil(IsInMenuRoom, maxSeconds: 20);
        GameNetwork.Client.LeaveRoom(); // platoons and clan teams leave the menu's shared room before they look for their own
        world.AdvanceUntil(IsInMenuRoom, maxSeconds: 5);

        static bool IsInMenuRoom() => GameNetwork.Client.Room is { Name: ChatManager.allChatRoomName };
    }
}
