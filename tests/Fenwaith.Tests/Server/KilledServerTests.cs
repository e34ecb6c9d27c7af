using System.Threading.Tasks;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class KilledServerTests
{
    [Fact]
    public async Task Accounts_and_purchases_survive_when_the_server_is_killed()
    {
        using var simulation = await KilledServer.Run(playerCount: 20, killCount: 5, seed: 1);
        Assert.Empty(simulation.Errors);
        Assert.True(simulation.ConfirmedStepCount >= 3 * 20 && simulation.InterruptedStepCount == 5 * 20,
            $"{simulation.ConfirmedStepCount} steps were confirmed, {simulation.InterruptedStepCount} interrupted.");
    }
}
