using Fenwaith.Game;

namespace Fenwaith.Tests;

[ExpectsErrors(Ports.ConnectionRefusedText)]
[Trait("Category", "Slow")]
public sealed class WreckTests
{
    private const string FlyerId = "10105";

    /// <summary>Tries several random seeds, because a captured flag may end a battle before there are enough wrecks.</summary>
    [Fact]
    public void All_players_see_the_wrecks_in_the_same_positions() =>
        Assert.Contains(Enumerable.Range(0, 5).Select(CompareAndCountWrecks), static wrecks => wrecks > 4);

    /// <returns>The number of wrecks.</returns>
    private static int CompareAndCountWrecks(int seed)
    {
        using var world = new LobbyWorld(3, hasContent: true, packetLoss: 0.05, seed: seed, vehicleId: FlyerId);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(IsFighting, maxSeconds: 90);
        for (var i = 0; i < 3; i++) world[i].Invoke(MatchActions.PressKey, "W");
        world.AdvanceUntil(HasWrecks, maxSeconds: 900, playerIndex: 0);
        world.Advance(12, frozenPlayerIndex: 2); // the third player's game freezes, and receives the next wrecks late
        world.AdvanceUntil(IsOver, maxSeconds: 950);
        world.Advance(4);

        // If one player noticed the end of the battle late, the others may have left already. There is nothing to compare then.
        if (world.QueryAll(HasLeftBattle).Contains(true)) return 0;
        var wrecksByPlayer = Array.ConvertAll(world.QueryAll(DescribeWrecks), ParseWrecks);
        foreach (var otherWrecks in wrecksByPlayer[1..])
        {
            Assert.Equal(wrecksByPlayer[0].Keys, otherWrecks.Keys);
            Assert.All(wrecksByPlayer[0], wreck => Assert.InRange(Vector3.Distance(wreck.Value, otherWrecks[wreck.Key]), 0, 0.5f));
        }
        Assert.DoesNotContain(world.Refusals, static refusal => refusal.Contains("*rest", StringComparison.Ordinal));
        return wrecksByPlayer[0].Count;
    }

    [Fact]
    public void Robot_destroyed_by_a_mine_is_soon_shown_where_its_wreck_lies()
    {
        using var duel = new Match([10104, 10101], delaySeconds: 0.15);
        duel[0].Invoke(MatchActions.PressKey, "W");
        duel.Advance(4);
        duel[0].Invoke(HitMine);
        duel.AdvanceUntil(1, HasWreck, maxSeconds: 1);
        duel.Advance(0.9);

        // The remote wreck used to jump to its final position a second later.
        Assert.InRange(Vector3.Distance(duel[0].Evaluate(GetAnnsPosition), duel[1].Evaluate(GetAnnsPosition)), 0, 0.3f);

        static void HitMine() => Battle!.Damage.HitByHazard(MatchActions.OwnVehicle, 10000, DamageKind.Mine);
        static bool HasWreck() => Battle!.Vehicles.FindByPlayerId(1)!.IsDestroyed;
        static Vector3 GetAnnsPosition() => Battle!.Vehicles.FindByPlayerId(1)!.Node.Position;
    }

    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;
    private static bool IsFighting() => Battle is { IsGameStarted: true };
    private static bool IsOver() => Battle is null or { IsGameOver: true };
    private static bool HasLeftBattle() => Battle == null;
    private static bool HasWrecks() => IsOver() || Battle?.Vehicles.All.Count(static vehicle => vehicle.IsDestroyed) >= 2;

    private static string DescribeWrecks()
    {
        var wrecks = GameManager.Instance!.Vehicles.All.Where(static vehicle => vehicle.IsDestroyed);
        return string.Join(';', wrecks.OrderBy(static vehicle => vehicle.PlayerId).Select(DescribeWreck));

        static string DescribeWreck(VehicleController vehicle)
        {
            var position = vehicle.Node.Position;
            return string.Create(CultureInfo.InvariantCulture, $"{vehicle.PlayerId} {position.X} {position.Y} {position.Z}");
        }
    }

    private static Dictionary<int, Vector3> ParseWrecks(string wrecks) => wrecks.Split(';', StringSplitOptions.RemoveEmptyEntries)
        .Select(static wreck => Array.ConvertAll(wreck.Split(' '), static field => float.Parse(field, CultureInfo.InvariantCulture)))
        .ToDictionary(static wreck => (int)wreck[0], static wreck => new Vector3(wreck[1], wreck[2], wreck[3]));
}
