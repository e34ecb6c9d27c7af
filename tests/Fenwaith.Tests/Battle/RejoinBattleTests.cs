using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RejoinBattleTests
{
    [Theory]
    [InlineData(0)]
    [InlineData(0.6)] // the vehicles come back one by one
    public void After_a_lost_connection_the_battle_goes_on_where_it_was(double loss)
    {
        using var world = new RoomBattle();
        world.Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        new BoosterManagerUUI(10101).SetBoosterToSlot(SlotId.slot02, BoosteruUI.CreateBooster(BoosterId.Armor1, 10101));
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        world.Advance(20);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.MaxHP = own.CurrentHP = 100000; // it shall live to see the end
        var place = own.Node.Position;
        var wrecks = RoomBattle.Battle.GetEnemyLiveTank().Take(4).ToArray();
        foreach (var enemy in wrecks) RoomBattle.Battle.HitTankByMine(enemy, enemy.CurrentHP);
        world.Advance(6); // until they lie still
        var places = Array.ConvertAll(wrecks, static wreck => (wreck.PlayerId, wreck.Node.Position));

        var launcher = own.GetSecondaryWeapon()!;
        launcher.Capacity = 2;

        world.CutConnection();
        world.Loss = loss;
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting && RoomBattle.Battle.GetAllTankControllers().Count == 12, atMost: 15);
        world.Advance(1);

        world.Loss = 0;
        var again = RoomBattle.Battle.GetMyTankController()!;
        Assert.NotSame(own, again);
        Assert.Equal((int)RoomGameResultEnum.InGame, GameNetwork.Client.Room![RoomKeys.Result].Int); // wrecks that come back first beat nobody
        Assert.True(again is { isMine: true, IsAI: false } && Vector3.Distance(place, again.Node.Position) < 3, $"It was at {place} and is at {again.Node.Position}.");
        Assert.All(places, static wreck => Assert.InRange(Vector3.Distance(wreck.Position, RoomBattle.Battle.GetTankTransformByPlayerId(wreck.PlayerId)!.Position), 0, 3));
        Assert.Equal(2, again.GetSecondaryWeapon()!.Capacity);
        Assert.Equal("2", GameGuiManager.Instance!.gameHudController.RocketCapacity!.Text);
        Assert.Equal([true, false, false], GameGuiManager.Instance.gameHudController.boosterIcons.Select(static icon => icon.Node.IsLive).Take(3)); // it still acts
        again.Fire();
        world.Advance(0.5);
        Assert.InRange(GameGuiManager.Instance!.gameHudController.centerGunSight!.Child(0).Get<GunSightuUI>()!.reloadTimeIndicator[0].Fill, 0, 0.9f);
        var bots = RoomBattle.Battle.GetAllTankControllers().Where(static tank => tank.IsAI).ToArray();
        places = Array.ConvertAll(bots, static bot => (bot.PlayerId, bot.Node.Position));
        Assert.Equal(11, bots.Length);
        world.Advance(12);
        Assert.True(bots.Where((bot, i) => !bot.IsDestroyed && Vector3.Distance(bot.Node.Position, places[i].Position) > 5).Count() >= 4);
        world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 900);
    }

    [Fact]
    public void A_spectator_who_comes_back_watches_his_team_and_has_the_chat_as_he_left_it()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        PanelGameChat.Instance!.OnClickChatOnButton();
        var own = RoomBattle.Battle.GetMyTankController()!;
        RoomBattle.Battle.HitTankByMine(own, own.CurrentHP);
        world.Advance(5);
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        world.Advance(4.5);
        var (battle, hud) = (RoomBattle.Battle, GameGuiManager.Instance!.gameHudController);
        Assert.True(hud.onKillSPectate!.IsOn);
        Assert.False(hud.commandsButton!.IsOn);
        Assert.Contains(battle.GetLiveTank(), tank => !tank.IsEnemy && tank.CameraTarget == battle.playerCamera!.Target);
    }

    [Fact]
    public void Over_a_very_bad_line_the_own_vehicle_comes_late_but_once()
    {
        using var world = new RoomBattle(seed: 6);
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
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
    public void Whoever_was_sorted_out_for_a_slow_line_comes_back_too()
    {
        using var world = new RoomBattle();
        world.Until(static () => LobbyManageruUI.Instance != null, atMost: 5);
        LobbyManageruUI.Instance!.ConnectToBadPingServer();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting, atMost: 15);
        Assert.False(RoomBattle.Battle.IsGameOver);
    }

    [Fact]
    public void Whoever_has_lost_a_battle_before_its_start_finds_the_way_from_the_menu_to_the_next_one()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady, atMost: 30);
        GameNetwork.Client.Leave(); // the server has restarted, and knows nothing of the battle
        world.Advance(0.5);
        RoomBattle.Battle.EndWithoutRoom();
        AppManager.LoadMenuScene();
        world.Until(IsAmongOthers, atMost: 20);
        GameNetwork.Client.Leave(); // platoons and clans' teams look for their rooms from the server's door
        world.Until(IsAmongOthers, atMost: 5);

        static bool IsAmongOthers() => GameNetwork.Client.Room is { Name: ChatManager.allChatRoomName };
    }
}
