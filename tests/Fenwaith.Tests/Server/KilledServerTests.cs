using System.Threading.Tasks;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class KilledServerTests
{
    [Fact]
    public async Task Accounts_and_purchases_survive_when_the_server_is_killed()
    {
        using var run = await KilledServer.Run(players: 20, kills: 5, seed: 1);
        Assert.Empty(run.Faults);
        Assert.True(run.Done >= 3 * 20 && run.Cut == 5 * 20,
            $"{run.Done} steps were confirmed, {run.Cut} interrupted.");
    }
}
