using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class RejoinBattleTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.6)] // most messages are lost, so the vehicles reappear one after the other
    public void Battle_continues_in_the_same_state_after_a_lost_connection(double loss)
    {
        using var world = new RoomBattle();
        world.Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        new BoosterManagerUUI(10101).SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(BoosterId.Armor1, 10101));
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Advance(20);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.MaxHP = own.CurrentHP = 100000; // enough to survive until the end of the test
        var place = own.Node.Position;
        var wrecks = RoomBattle.Battle.GetEnemyLiveTank().Take(4).ToArray();
        foreach (var enemy in wrecks) RoomBattle.Battle.HitTankByMine(enemy, enemy.CurrentHP);
        world.Advance(6); // the wrecks come to rest
        var places = Array.ConvertAll(wrecks, static wreck => (wreck.PlayerId, wreck.Node.Position));

        var launcher = own.GetSecondaryWeapon()!;
        launcher.Capacity = 2;

        world.CutConnection();
        world.Loss = loss;
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(IsBackWithAll, atMost: 15);
        world.Advance(1);

        world.Loss = 0;
        var again = RoomBattle.Battle.GetMyTankController()!;
        Assert.NotSame(own, again);
        var metres = Vector3.Distance(place, again.Node.Position);
        Assert.True(
            again is { isMine: true, IsAI: false } && metres < 3,
            $"The vehicle moved from {place} to {again.Node.Position}.");
        var result = GameNetwork.Client.Room![RoomKeys.Result].Int;
        Assert.Equal((int)RoomGameResultEnum.InGame, result); // the battle must not end while only wrecks have been restored
        Assert.All(places, static wreck =>
        {
            var now = RoomBattle.Battle.GetTankTransformByPlayerId(wreck.PlayerId)!.Position;
            Assert.InRange(Vector3.Distance(wreck.Position, now), 0, 3);
        });

        var hud = GameGuiManager.Instance!.gameHudController;
        Assert.Equal(2, again.GetSecondaryWeapon()!.Capacity);
        Assert.Equal("2", hud.RocketCapacity!.Text);
        Assert.Equal([true, false, false], hud.boosterIcons.Select(static icon => icon.Node.IsLive).Take(3)); // the booster is still active
        again.Fire();
        world.Advance(0.5);
        var sight = hud.centerGunSight!.Child(0).Get<GunSightuUI>()!;
        Assert.InRange(sight.reloadTimeIndicator[0].Fill, 0, 0.9f);

        var bots = RoomBattle.Battle.GetAllTankControllers().Where(static tank => tank.IsAI).ToArray();
        places = Array.ConvertAll(bots, static bot => (bot.PlayerId, bot.Node.Position));
        Assert.Equal(11, bots.Length);
        world.Advance(12);
        var driving = bots.Where((bot, i) => !bot.IsDestroyed && Vector3.Distance(bot.Node.Position, places[i].Position) > 5);
        Assert.True(driving.Count() >= 4);
        world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 900);

        static bool IsBackWithAll() =>
            !GameNetManager.Instance!.IsReconnecting && RoomBattle.Battle.GetAllTankControllers().Count == 12;
    }

    [Fact]
    public void Player_whose_computer_was_asleep_resumes_in_the_same_position()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        for (var times = 0; times < 2; times++)
        {
            world.Game.Press(Key.W);
            world.Advance(4);
            world.Game.Release(Key.W);
            world.Advance(2);
            var place = RoomBattle.Battle.GetMyTankController()!.Node.Position;
            world.HasNetwork = false;
            world.CutConnection();
            world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
            world.Advance(40);
            world.HasNetwork = true;
            world.Until(static () => GameNetManager.Instance is { IsReconnecting: false }, atMost: 8);
            Assert.False(RoomBattle.Battle.IsGameOver);
            Assert.InRange(Vector3.Distance(place, RoomBattle.Battle.GetMyTankController()!.Node.Position), 0, 3);
        }
    }

    [Fact]
    public void Debug_menu_can_cut_and_restore_the_connection()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.Press(Key.Escape);
        world.Advance(0.5);
        Assert.Null(Scenes.Find("Disconnect"));
        AppManager.IsDebugNet = true;
        world.Advance(0.1);
        var own = RoomBattle.Battle.GetMyTankController();
        world.Game.Tap("Disconnect");
        world.Until(
            () => RoomBattle.Battle.GetMyTankController() is { } again && again != own,
            atMost: 15);
        world.Game.Tap("Reconnect");
        world.Advance(1);
        Assert.Equal((false, true), (GameNetManager.Instance!.IsReconnecting, RoomBattle.Battle.GetMyTankController() != null));
    }

    [Fact]
    public void Damage_warning_is_not_repeated_after_reconnecting()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var own = RoomBattle.Battle.GetMyTankController()!;
        RoomBattle.Battle.HitTankByMine(own, own.MaxHP / 2);
        Assert.True(IsArmourTold());
        world.Advance(5.1);
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        world.Advance(1);
        RoomBattle.Battle.HitTankByMine(RoomBattle.Battle.GetMyTankController()!, 5);
        Assert.False(IsArmourTold());

        static bool IsArmourTold() =>
            ChatBoardManager.Instance!.chatMessages.Any(static line => line.Text.Contains("Armor", StringComparison.Ordinal));
    }

    [Fact]
    public void Spectator_who_reconnects_still_watches_a_teammate_and_the_chat_is_unchanged()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        PanelGameChat.Instance!.OnClickChatOnButton();
        var own = RoomBattle.Battle.GetMyTankController()!;
        RoomBattle.Battle.HitTankByMine(own, own.CurrentHP);
        world.Advance(5);
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        world.Advance(4.5);
        var battle = RoomBattle.Battle;
        var hud = GameGuiManager.Instance!.gameHudController;
        Assert.True(hud.onKillSPectate!.IsOn);
        Assert.False(hud.commandsButton!.IsOn);
        Assert.Contains(battle.GetLiveTank(), tank => !tank.IsEnemy && tank.CameraTarget == battle.playerCamera!.Target);
    }

    [Fact]
    public void Vehicle_destroyed_while_offline_is_alive_after_reconnecting()
    {
        using var world = new RoomBattle();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        var lost = RoomBattle.Battle.GetMyTankController()!;
        world.CutConnection();
        RoomBattle.Battle.HitTankByMine(lost, lost.CurrentHP);
        Assert.True(lost.IsDestroyed);
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        var own = RoomBattle.Battle.GetMyTankController()!;
        var place = own.Node.Position;
        world.Game.Press(Key.W);
        world.Advance(3);
        Assert.True(!own.IsDestroyed && Vector3.Distance(place, own.Node.Position) > 3, "the player can't drive");
        var hud = GameGuiManager.Instance!.gameHudController;
        Assert.True(hud.fireButton!.IsOn && hud.boosters!.IsOn && hud.centerGunSight!.Child(0).IsOn, "the player can't aim and fire");
        Assert.Equal(0, GameStats.Instance.GetMyPlayerStats().TimeAlive); // only set once the player's vehicle is destroyed
    }

    [Fact]
    public void Own_vehicle_is_restored_exactly_once_over_a_very_poor_connection()
    {
        using var world = new RoomBattle(seed: 6);
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.CutConnection();
        world.Loss = 0.97;
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 120);
        world.Loss = 0;
        world.Until(static () => RoomBattle.Battle.GetAllTankControllers().Count == 12, atMost: 60);
        world.Advance(5);
        Assert.Equal(12, RoomBattle.Battle.GetAllTankControllers().Count);
        Assert.Single(RoomBattle.Battle.GetAllTankControllers(), static tank => tank.PlayerId == GameConfig.Player.ID);
    }

    [Fact]
    public void Player_on_the_server_for_slow_connections_can_reconnect()
    {
        using var world = new RoomBattle();
        world.Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        LobbyManageruUI.Instance!.ConnectToBadPingServer();
        world.Until(RoomBattle.IsFighting, atMost: 30);
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        Assert.False(RoomBattle.Battle.IsGameOver);
    }

    [Fact]
    public void Boosters_are_returned_when_the_player_gives_up_reconnecting()
    {
        using var world = new RoomBattle();
        world.FightWithBooster(BoosterId.Armor1, coins: 5000);
        world.CutConnection();
        world.Loss = 0.97;
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        RoomBattle.Battle.LeaveLostBattle();
        Assert.Equal(BoosterId.Armor1, new BoosterManagerUUI(10101).Slot2Booster.Id);
    }

    [Fact]
    public void Player_who_gives_up_reconnecting_before_the_start_does_not_rejoin_the_battle()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady, atMost: 30);
        world.HasNetwork = false;
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        RoomBattle.Battle.LeaveLostBattle();
        world.HasNetwork = true;
        world.Advance(8);
        Assert.Null(GameNetwork.Client.Room);
    }

    [Fact]
    public void Player_whose_battle_vanished_before_its_start_can_enter_the_next_one()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady, atMost: 30);
        GameNetwork.Client.Leave(); // simulates a server that restarted and has no record of the battle
        world.Advance(0.5);
        RoomBattle.Battle.EndWithoutRoom();
        AppManager.LoadMenuScene();
        world.Until(IsAmongOthers, atMost: 20);
        GameNetwork.Client.Leave(); // platoons and clan teams leave the menu's shared room before they look for their own
        world.Until(IsAmongOthers, atMost: 5);

        static bool IsAmongOthers() => GameNetwork.Client.Room is { Name: ChatManager.allChatRoomName };
    }
}
