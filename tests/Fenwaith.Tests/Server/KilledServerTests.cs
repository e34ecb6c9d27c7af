using System.Threading.Tasks;

namespace Fenwaith.Tests;

[Trait("Category", "Slow")]
public sealed class KilledServerTests
{
    [Fact]
    public async Task Each_account_is_whole_and_each_purchase_counts_once_whenever_the_server_dies()
    {
        using var run = await KilledServer.Run(players: 20, kills: 5, seed: 1);
        Assert.Empty(run.Faults);
        Assert.True(run.Done >= 3 * 20 && run.Cut == 5 * 20, $"{run.Done} steps were done, {run.Cut} cut off.");
    }
}
