using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>When the player who hosts the bots leaves or freezes, another player's game takes the bots over.</summary>
[ExpectsErrors(Ports.Refused)]
[Trait("Category", "Slow")]
public sealed class BotTakeoverTests
{
    [Theory]
    [InlineData(0)] // the bots are still being created
    [InlineData(0.1)]
    [InlineData(3)]
    public void Bots_keep_driving_when_the_players_who_host_them_leave_before_the_start(double seconds)
    {
        using var world = new LobbyWorld(3, hasContent: true);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.Until(IsBattleLoaded, atMost: 60);
        world.Advance(seconds);
        for (var i = 2; i >= 0; i--)
            if (world[i].Ask(LobbyActions.CountBots) > 0) world.Quit(i);
        world.Until(IsFighting, atMost: 60);
        world.Advance(4);
        world[0].Do(Remember);
        world.Advance(12);
        Assert.Equal("9 of 9", world[0].Ask(CountMovedBots));
        Assert.Empty(world.Refusals);
    }

    /// <summary>The host's game is frozen, but its connection still works.</summary>
    [Fact]
    public void Bots_of_a_player_with_a_frozen_game_are_taken_over()
    {
        using var world = new LobbyWorld(2, hasContent: true);
        for (var i = 0; i < 2; i++) world.EnterLobby(i);
        world.Until(IsFighting, atMost: 60);
        world.Advance(12);
        Assert.Equal([5, 5], world.Ask(CountOwnBots));

        world[1].Do(RememberOwnBots);
        var asleep = FreezeUntilBotsAreTakenOver(world, sleeper: 1);
        Assert.True(world[0].Ask(LobbyActions.HasOtherPlayers));
        world[1].Step(asleep);
        Assert.Equal([10, 0], world.Ask(CountOwnBots));
        Assert.Equal("0 of 5", world[1].Ask(CountMovedBots)); // this player hasn't received the bots' new positions yet

        // Now the game that has taken over the bots freezes.
        asleep = FreezeUntilBotsAreTakenOver(world, sleeper: 0);
        world[1].Do(HitBotsWithMines);
        world.Advance(5, asleep: 0);
        world[0].Step(asleep + 5);
        world.Advance(1);
        Assert.Equal(0, world[0].Ask(CountOwnBots));
        var seen = world.Ask(Places);
        Assert.All(seen[0].Zip(seen[1], Vector3.Distance), static metres => Assert.InRange(metres, 0, 5));
        var left = world[1].Ask(GetHitPoints);
        world.Advance(0.5); // some hits are still in transit
        Assert.All(left.Zip(world[0].Ask(GetHitPoints)), static tank => Assert.InRange(tank.Second, 0, tank.First));
        Assert.Empty(world.Refusals);
    }

    private static double FreezeUntilBotsAreTakenOver(LobbyWorld world, int sleeper)
    {
        var seconds = 0.0;
        for (; world[1 - sleeper].Ask(CountOwnBots) < 10; seconds += 0.1)
        {
            Assert.InRange(seconds, 0, 13);
            world.Advance(0.1, sleeper);
        }
        return seconds;
    }

    private static Dictionary<VehicleController, Vector3> _oldPositions = [];

    private static bool IsBattleLoaded() => GameManager.IsReady;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;

    private static int CountOwnBots() => OwnBots.Count();
    private static IEnumerable<VehicleController> OwnBots =>
        GameManager.Instance!.GetAllTankControllers().Where(static tank => tank is { IsAI: true, IsDestroyed: false });

    private static void HitBotsWithMines()
    {
        foreach (var bot in OwnBots.ToArray()) GameManager.Instance!.HitTankByMine(bot, 50);
    }

    private static int[] GetHitPoints() =>
        [.. GameManager.Instance!.GetAllTankControllers()
            .OrderBy(static tank => tank.PlayerId)
            .Select(static tank => tank.CurrentHP)];

    private static Vector3[] Places() =>
        [.. GameManager.Instance!.GetAllTankControllers()
            .OrderBy(static tank => tank.PlayerId)
            .Select(static tank => tank.Node.Position)];

    private static void Remember() => _oldPositions = GameManager.Instance!.GetAllTankControllers()
        .Where(static tank => tank is { isMine: false, NickName: not ("Ann" or "Bob" or "Cid") })
        .ToDictionary(static tank => tank, static tank => tank.Node.Position);

    private static void RememberOwnBots() =>
        _oldPositions = OwnBots.ToDictionary(static tank => tank, static tank => tank.Node.Position);

    private static string CountMovedBots() =>
        $"{_oldPositions.Count(static place => HasMovedFrom(place.Key, place.Value))} of {_oldPositions.Count}";

    private static bool HasMovedFrom(VehicleController tank, Vector3 place) =>
        tank.IsDestroyed || Vector3.Distance(tank.Node.Position, place) > 2;
}
