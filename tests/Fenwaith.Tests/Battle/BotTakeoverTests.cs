using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>When the player who hosts the bots leaves or freezes, another player's game takes the bots over.</summary>
[ExpectsErrors(Ports.ConnectionRefusedText)]
[Trait("Category", "Slow")]
public sealed class BotTakeoverTests
{
    [Theory]
    [InlineData(0)] // the players leave while the bots are still being created
    [InlineData(0.1)]
    [InlineData(3)]
    public void Bots_keep_driving_when_the_players_who_host_them_leave_before_the_start(double seconds)
    {
        using var world = new LobbyWorld(3, hasContent: true);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(IsBattleLoaded, maxSeconds: 60);
        world.Advance(seconds);
        for (var i = 2; i >= 0; i--)
            if (world[i].Evaluate(LobbyActions.CountBots) > 0) world.Quit(i);
        world.AdvanceUntil(IsFighting, maxSeconds: 60);
        world.Advance(4);
        world[0].Invoke(RememberBotPositions);
        world.Advance(12);
        Assert.Equal("9 of 9", world[0].Evaluate(CountMovedBots));
        Assert.Empty(world.Refusals);
    }

    /// <summary>The host's game is frozen, but its connection still works.</summary>
    [Fact]
    public void Bots_of_a_player_with_a_frozen_game_are_taken_over()
    {
        using var world = new LobbyWorld(2, hasContent: true);
        for (var i = 0; i < 2; i++) world.EnterLobby(i);
        world.AdvanceUntil(IsFighting, maxSeconds: 60);
        world.Advance(12);
        Assert.Equal([5, 5], world.QueryAll(CountOwnBots));

        world[1].Invoke(RememberOwnBotPositions);
        var frozenSeconds = FreezeUntilBotsAreTakenOver(world, frozenPlayerIndex: 1);
        Assert.True(world[0].Evaluate(LobbyActions.HasOtherPlayers));
        world[1].RunFrame(frozenSeconds);
        Assert.Equal([10, 0], world.QueryAll(CountOwnBots));
        Assert.Equal("0 of 5", world[1].Evaluate(CountMovedBots)); // after the freeze, this game hasn't got the bots' new positions yet

        // Now the other player's game, which has taken over the bots, freezes.
        frozenSeconds = FreezeUntilBotsAreTakenOver(world, frozenPlayerIndex: 0);
        world[1].Invoke(HitBotsWithMines);
        world.Advance(5, frozenPlayerIndex: 0);
        world[0].RunFrame(frozenSeconds + 5);
        world.Advance(1);
        Assert.Equal(0, world[0].Evaluate(CountOwnBots));
        var positionsByPlayer = world.QueryAll(GetVehiclePositions);
        Assert.All(positionsByPlayer[0].Zip(positionsByPlayer[1], Vector3.Distance), static distance => Assert.InRange(distance, 0, 5));
        var hitPoints = world[1].Evaluate(GetHitPoints);
        world.Advance(0.5); // waits for messages about hits that are still in transit
        Assert.All(hitPoints.Zip(world[0].Evaluate(GetHitPoints)), static pair => Assert.InRange(pair.Second, 0, pair.First));
        Assert.Empty(world.Refusals);
    }

    private static double FreezeUntilBotsAreTakenOver(LobbyWorld world, int frozenPlayerIndex)
    {
        var seconds = 0.0;
        for (; world[1 - frozenPlayerIndex].Evaluate(CountOwnBots) < 10; seconds += 0.1)
        {
            Assert.InRange(seconds, 0, 13);
            world.Advance(0.1, frozenPlayerIndex);
        }
        return seconds;
    }

    private static Dictionary<VehicleController, Vector3> _oldPositions = [];

    private static bool IsBattleLoaded() => GameManager.IsReady;
    private static bool IsFighting() => GameManager.IsReady && GameManager.Instance!.IsGameStarted;

    private static int CountOwnBots() => OwnBots.Count();
    private static IEnumerable<VehicleController> OwnBots =>
        GameManager.Instance!.Vehicles.All.Where(static vehicle => vehicle is { IsAI: true, IsDestroyed: false });

    private static void HitBotsWithMines()
    {
        foreach (var bot in OwnBots.ToArray()) GameManager.Instance!.Damage.HitByHazard(bot, 50, DamageKind.Mine);
    }

    private static int[] GetHitPoints() =>
        [.. GameManager.Instance!.Vehicles.All
            .OrderBy(static vehicle => vehicle.PlayerId)
            .Select(static vehicle => vehicle.CurrentHP)];

    private static Vector3[] GetVehiclePositions() =>
        [.. GameManager.Instance!.Vehicles.All
            .OrderBy(static vehicle => vehicle.PlayerId)
            .Select(static vehicle => vehicle.Node.Position)];

    private static void RememberBotPositions() => _oldPositions = GameManager.Instance!.Vehicles.All
        .Where(static vehicle => vehicle is { isMine: false, NickName: not ("Ann" or "Bob" or "Cid") })
        .ToDictionary(static vehicle => vehicle, static vehicle => vehicle.Node.Position);

    private static void RememberOwnBotPositions() =>
        _oldPositions = OwnBots.ToDictionary(static vehicle => vehicle, static vehicle => vehicle.Node.Position);

    private static string CountMovedBots() =>
        $"{_oldPositions.Count(static bot => HasMoved(bot.Key, bot.Value))} of {_oldPositions.Count}";

    private static bool HasMoved(VehicleController vehicle, Vector3 oldPosition) =>
        vehicle.IsDestroyed || Vector3.Distance(vehicle.Node.Position, oldPosition) > 2;
}
