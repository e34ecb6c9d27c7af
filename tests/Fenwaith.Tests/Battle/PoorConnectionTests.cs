using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Three players with bots fight a whole battle over a poor connection. The server checks all messages of their games, and must not refuse
/// any.
/// </summary>
[ExpectsErrors(Ports.ConnectionRefusedText)]
[Trait("Category", "Slow")]
public sealed class PoorConnectionTests
{
    private const double PacketLoss = 0.1;

    [Theory]
    [InlineData(1)]
    public void Honest_players_with_poor_connections_are_never_refused(int seed)
    {
        using var world = new LobbyWorld(3, hasContent: true, packetLoss: PacketLoss, delaySeconds: 0.08, seed: seed);
        for (var i = 0; i < 3; i++) world.EnterLobby(i);
        world.AdvanceUntil(IsFighting, maxSeconds: 90);
        world.Advance(15);
        world.PacketLoss = 0.99; // makes all players lose the connection and reconnect
        world.Advance(8);
        world.PacketLoss = PacketLoss;
        world.AdvanceUntil(IsConnectedOrOver, maxSeconds: 30);
        world.Advance(15);
        if (!world[0].Evaluate(IsOver)) world.Quit(0); // the room's master client leaves
        world.AdvanceUntil(IsOver, maxSeconds: 900);
        Assert.Empty(world.Refusals);
        Assert.Single(world.QueryAll(GetWinningTeam).Distinct());
    }

    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;
    private static bool IsFighting() => Battle is { IsGameStarted: true };
    private static bool IsConnectedOrOver() =>
        Battle is null or { IsGameOver: true } || GameNetManager.Instance is { IsReconnecting: false };
    private static bool IsOver() => Battle is null or { IsGameOver: true };
    private static string GetWinningTeam()
    {
        var hasWon = GameStats.Instance.GameResult == GameResultEnum.Victory;
        return GameConfig.Player.IsTeamA == hasWon ? "A" : "B";
    }
}
