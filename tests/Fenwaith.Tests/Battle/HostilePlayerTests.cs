using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class HostilePlayerTests
{
    [Fact]
    [ExpectsErrors("Not on the starting list: Eve")]
    public void What_one_player_sends_too_often_neither_fills_the_battle_nor_the_log()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        var hostile = new HostilePlayer(world);
        var lines = 0;
        Log.Written += (_, _, _) => lines++;
        world.Advance(5);
        foreach (var (name, attack) in HostilePlayer.Attacks)
        {
            var (before, nodes) = (lines, CountNodes());
            for (var number = 0; number < 2000; number++)
            {
                attack(hostile, number);
                if (number % 20 == 0) world.Advance(RoomBattle.Step);
            }
            Assert.True(hostile.IsIn, $"The server has turned the hostile player out for {name}, so the games were not tried.");
            Assert.True(lines - before < 100 && CountNodes() - nodes < 1000, $"{name}: {lines - before} lines, {CountNodes() - nodes} nodes");
        }
    }

    [Fact]
    public void A_vehicle_with_the_players_number_and_name_is_not_the_players()
    {
        using var world = new RoomBattle();
        world.Until(static () => GameManager.IsReady && RoomBattle.Battle.IsGameStarted, atMost: 30);
        var (own, view) = (RoomBattle.Battle.GetMyTankController()!, TankNetwork.MyNetworkView);
        new HostilePlayer(world).Bring(GameConfig.Player.ID, UserSettings.Instance.PlayerName);
        world.Advance(1);
        Assert.Same(own, RoomBattle.Battle.GetMyTankController());
        Assert.Same(view, TankNetwork.MyNetworkView);
        Assert.Single(RoomBattle.Battle.GetAllTankControllers(), static tank => tank.isMine);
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
