using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class SeasonGreetingTests
{
    [Theory]
    [InlineData("2026-12-24", "Christmas")]
    [InlineData("2026-12-31", "NEWYEAR")]
    [InlineData("2027-01-01", "NEWYEAR")]
    public async Task Seasonal_greeting_is_shown_once_and_only_after_the_first_battle(string date, string greeting)
    {
        var midnight = DateTimeOffset.Parse(date, CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal);
        await using var server = new TestServer(new ManualClock { Now = midnight });
        var player = await server.AddPlayer("Marta");
        var stranger = player with { Secret = DeviceSecret.Generate() };
        Assert.DoesNotContain(greeting, await GetProperties(player), StringComparison.Ordinal);
        await server.GetProfile(player, new(new() { [ProfileKeys.PlayerName] = "Marta", [ProfileKeys.XP] = "95" }));
        Assert.DoesNotContain(greeting, await GetProperties(stranger), StringComparison.Ordinal);
        Assert.Contains($"{greeting}:1", await GetProperties(player), StringComparison.Ordinal);
        Assert.DoesNotContain(greeting, await GetProperties(player), StringComparison.Ordinal);

        static Task<string> GetProperties(ServerPlayer player) =>
            player.Ask(Endpoints.GetGameProperties, ("ver", "94"), ("own", player.Nick));
    }
}
