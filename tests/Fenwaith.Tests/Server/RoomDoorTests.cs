using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Real accounts at the rooms' door.</summary>
[Trait("Category", "Server")]
public sealed class RoomDoorTests
{
    [Fact]
    [ExpectsErrors("is not let in")]
    public async Task Only_the_machine_that_has_signed_in_gets_into_the_rooms_under_the_accounts_name()
    {
        await using var server = new TestServer();
        var first = await server.Join("Kestrel");
        Assert.Equal("in", Enter(server.Port, "Kestrel", first.Secret));
        var second = await first.SignIn();
        Assert.Equal("in", Enter(server.Port, "Kestrel", second.Secret));
        Assert.Equal("SignInRefused", Enter(server.Port, "Merlin", second.Secret));
        foreach (var other in new[] { first.Secret, MachineSecret.Draw(), null }) Assert.Equal("SignInRefused", Enter(server.Port, "Kestrel", other));
    }

    private static string Enter(int port, string nick, MachineSecret? secret)
    {
        using var client = new RoomClient(new UdpNet()) { PlayerName = nick };
        var told = "";
        client.ConnectedToMaster += () => told = "in";
        client.ConnectFailed += cause => told = $"{cause}";
        client.Connect(new() { Version = "1", Servers = [new("eu", "127.0.0.1", port)], SignIn = SignIn.Player(AnyAccount.ClientVersion, nick, secret) });
        for (var clock = Stopwatch.StartNew(); told == "" && clock.Elapsed.TotalSeconds < 20; Thread.Sleep(5)) client.Step(clock.Elapsed.TotalSeconds);
        return told;
    }
}
