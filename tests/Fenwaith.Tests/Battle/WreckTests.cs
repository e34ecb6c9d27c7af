using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Wrecks lie where everybody sees them, to the end of the battle.</summary>
public sealed class WreckTests
{
    private const string Flyer = "10105";

    [Theory]
    [ExpectsErrors("Connection refused")]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    [InlineData(5)]
    [InlineData(6)]
    [InlineData(7)]
    [InlineData(8)]
    public void Three_players_see_all_wrecks_of_a_battle_in_the_same_places(int seed)
    {
        using var world = new LobbyWorld(3, hasContent: true, loss: 0.05, seed: seed, vehicle: Flyer);
        for (var i = 0; i < 3; i++) world.Play(i);
        world.Until(IsFighting, atMost: 90);
        for (var i = 0; i < 3; i++) world[i].Do(MatchSide.Hold, "W");
        world.Until(HasWrecks, atMost: 900, player: 0);
        world.Advance(12, asleep: 2);
        world.Until(IsOver, atMost: 950);
        world.Advance(4);
        var seen = world.Ask(Wrecks);
        System.IO.File.WriteAllText($"/tmp/w/wrecks-{seed}.txt", string.Join("\n\n", seen) + "\n" + string.Join("\n", world.Refusals));
    }

    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;
    private static bool IsFighting() => Battle is { IsGameStarted: true };
    private static bool IsOver() => Battle is null or { IsGameOver: true };
    private static bool HasWrecks() => Battle?.GetAllTankControllers().Count(static tank => tank.IsDestroyed) >= 4;

    private static string Wrecks() => string.Join('\n', GameManager.Instance!.GetAllTankControllers().Where(static tank => tank.IsDestroyed).OrderBy(static tank => tank.PlayerId)
        .Select(static tank => string.Create(CultureInfo.InvariantCulture, $"{tank.PlayerId} {(tank.lod0_wreck is { IsOn: true } ? "" : "gone")} {tank.Node.Position.X:0.0} {tank.Node.Position.Y:0.0} {tank.Node.Position.Z:0.0} {tank.TankId}")));
}
