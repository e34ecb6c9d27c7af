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
    public async Task Only_who_has_an_accounts_password_gets_into_the_rooms_under_its_name()
    {
        await using var server = new TestServer();
        await server.Join("Kestrel", "secret77");
        Assert.Equal("in", Enter(server.Port, "Kestrel", "secret77"));
        Assert.Equal("SignInRefused", Enter(server.Port, "Kestrel", "secret78"));
        Assert.Equal("SignInRefused", Enter(server.Port, "Nobody", "secret77"));
    }

    private static string Enter(int port, string nick, string password)
    {
        using var client = new RoomClient(new UdpNet()) { PlayerName = nick };
        var told = "";
        client.ConnectedToMaster += () => told = "in";
        client.ConnectFailed += cause => told = $"{cause}";
        client.Connect(new() { Version = "1", Servers = [new("eu", "127.0.0.1", port)], SignIn = SignIn.Player(AnyAccount.ClientVersion, nick, SignIn.SecretOf(password)) });
        for (var clock = Stopwatch.StartNew(); told == "" && clock.Elapsed.TotalSeconds < 20; Thread.Sleep(5)) client.Step(clock.Elapsed.TotalSeconds);
        return told;
    }
}
