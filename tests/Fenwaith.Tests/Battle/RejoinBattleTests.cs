using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class RejoinBattleTests
{
    [Fact]
    public void After_a_lost_connection_the_battle_goes_on_where_it_was()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        world.Advance(20);
        var own = RoomBattle.Battle.GetMyTankController()!;
        own.MaxHP = own.CurrentHP = 100000; // it shall live to see the end
        foreach (var enemy in RoomBattle.Battle.GetEnemyLiveTank().Take(2)) RoomBattle.Battle.HitTankByMine(enemy, enemy.CurrentHP);
        var place = own.Node.Position;

        world.CutConnection();
        world.Until(static () => GameNetManager.Instance!.IsReconnecting, atMost: 8);
        world.Until(static () => !GameNetManager.Instance!.IsReconnecting && RoomBattle.Battle.GetAllTankControllers().Count == 12, atMost: 15);
        world.Advance(1);

        var again = RoomBattle.Battle.GetMyTankController()!;
        Assert.NotSame(own, again);
        Assert.Equal((int)RoomGameResultEnum.InGame, GameNetwork.Client.Room![RoomPropsManager.GameResultKey].Int); // wrecks that come back first beat nobody
        Assert.True(again is { isMine: true, IsAI: false } && Vector3.Distance(place, again.Node.Position) < 3, $"It was at {place} and is at {again.Node.Position}.");
        again.Fire();
        world.Advance(0.5);
        Assert.InRange(GameGuiManager.Instance!.gameHudController.centerGunSight!.Child(0).Get<GunSightuUI>()!.reloadTimeIndicator[0].Fill, 0, 0.9f);
        var bots = RoomBattle.Battle.GetAllTankControllers().Where(static tank => tank.IsAI).ToArray();
        var places = bots.Select(static bot => bot.Node.Position).ToArray();
        Assert.Equal(11, bots.Length);
        world.Advance(12);
        Assert.True(bots.Where((bot, i) => !bot.IsDestroyed && Vector3.Distance(bot.Node.Position, places[i]) > 5).Count() >= 4);
        world.Until(static () => RoomBattle.Battle.IsGameOver, atMost: 900);
    }
}
