using Fenwaith.Game;

namespace Fenwaith.Tests;

[ExpectsErrors(Ports.Refused)]
[Trait("Category", "Slow")]
public sealed class WreckTests
{
    private const string Flyer = "10105";

    /// <summary>Tries several random seeds, because a captured flag may end a battle before there are enough wrecks.</summary>
    [Fact]
    public void All_players_see_the_wrecks_in_the_same_positions() =>
        Assert.Contains(Enumerable.Range(0, 5).Select(CompareWrecks), static wrecks => wrecks > 4);

    /// <returns>The number of wrecks.</returns>
    private static int CompareWrecks(int seed)
    {
        using var world = new LobbyWorld(3, hasContent: true, loss: 0.05, seed: seed, vehicle: Flyer);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.Until(IsFighting, atMost: 90);
        for (var i = 0; i < 3; i++) world[i].Do(MatchActions.PressKey, "W");
        world.Until(HasWrecks, atMost: 900, player: 0);
        world.Advance(12, asleep: 2); // the third player's game freezes, and receives the next wrecks late
        world.Until(IsOver, atMost: 950);
        world.Advance(4);

        // A player who missed the capture of a flag saw the battle end later than the others, who may have left by now.
        if (world.Ask(HasLeftBattle).Contains(true)) return 0;
        var seen = Array.ConvertAll(world.Ask(Wrecks), ParseWrecks);
        foreach (var other in seen[1..])
        {
            Assert.Equal(seen[0].Keys, other.Keys);
            Assert.All(seen[0], wreck => Assert.InRange(Vector3.Distance(wreck.Value, other[wreck.Key]), 0, 0.5f));
        }
        Assert.DoesNotContain(world.Refusals, static told => told.Contains("*rest", StringComparison.Ordinal));
        return seen[0].Count;
    }

    [Fact]
    public void Robot_destroyed_by_a_mine_is_soon_shown_where_its_wreck_lies()
    {
        using var duel = new Match([10104, 10101], delay: 0.15);
        duel[0].Do(MatchActions.PressKey, "W");
        duel.Advance(4);
        duel[0].Do(HitMine);
        duel.Until(1, HasWreck, atMost: 1);
        duel.Advance(0.9);

        // The remote wreck used to jump to its final position a second later.
        Assert.InRange(Vector3.Distance(duel[0].Ask(Place), duel[1].Ask(Place)), 0, 0.3f);

        static void HitMine() => Battle!.HitTankByMine(MatchActions.Own, 10000);
        static bool HasWreck() => Battle!.GetTankControllerByPlayerId(1)!.IsDestroyed;
        static Vector3 Place() => Battle!.GetTankControllerByPlayerId(1)!.Node.Position;
    }

    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;
    private static bool IsFighting() => Battle is { IsGameStarted: true };
    private static bool IsOver() => Battle is null or { IsGameOver: true };
    private static bool HasLeftBattle() => Battle == null;
    private static bool HasWrecks() => IsOver() || Battle?.GetAllTankControllers().Count(static tank => tank.IsDestroyed) >= 2;

    private static string Wrecks()
    {
        var wrecks = GameManager.Instance!.GetAllTankControllers().Where(static tank => tank.IsDestroyed);
        return string.Join(';', wrecks.OrderBy(static tank => tank.PlayerId).Select(Describe));

        static string Describe(VehicleController tank)
        {
            var place = tank.Node.Position;
            return string.Create(CultureInfo.InvariantCulture, $"{tank.PlayerId} {place.X} {place.Y} {place.Z}");
        }
    }

    private static Dictionary<int, Vector3> ParseWrecks(string wrecks) => wrecks.Split(';', StringSplitOptions.RemoveEmptyEntries)
        .Select(static wreck => Array.ConvertAll(wreck.Split(' '), static part => float.Parse(part, CultureInfo.InvariantCulture)))
        .ToDictionary(static wreck => (int)wreck[0], static wreck => new Vector3(wreck[1], wreck[2], wreck[3]));
}
