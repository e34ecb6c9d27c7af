using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Sends the same request many times at once. The server must not grant it more often than the player has paid for.</summary>
[Trait("Category", "Server")]
public sealed class RaceConditionTests
{
    private const int RequestCount = 100;

    [Theory]
    [InlineData("1", 0)]
    [InlineData("0", SharedPrices.NickChange)]
    public async Task Simultaneous_renames_grant_and_charge_only_one(string freeField, int price)
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await server.GetProfile(player, CreateProfile(player, price + 1000));
        var replies = await RunConcurrently(i => player.Ask(Endpoints.ChangeNick, ("nnick", $"Falcon{i}"), ("free", freeField)));
        var name = $"Falcon{Assert.Single(replies.Index(), static reply => reply.Item == Replies.Ok).Index}";

        // Players can change upper and lower case in their own name for free.
        player = player with { Nick = name };
        var secondReplies = await RunConcurrently(_ => player.Ask(Endpoints.ChangeNick, ("nnick", name.ToUpperInvariant()), ("free", "0")));
        Assert.All(secondReplies, static reply => Assert.Equal(Replies.Ok, reply));
        player = await player.SignIn();
        Assert.Equal(name.ToUpperInvariant(), player.Nick);
        Assert.Equal("1000", (await server.GetProfile(player))[ProfileKeys.Coins]);
    }

    [Fact]
    public async Task Simultaneous_claims_of_a_name_succeed_once()
    {
        await using var server = new TestServer();
        var players = await Task.WhenAll(Enumerable.Range(0, 20).Select(i => server.AddPlayer($"Hunter{i}")));
        var replies = await RunConcurrently(TakeName, requestCount: players.Length + 3);
        Assert.Single(replies, static reply => reply is Replies.Ok or Replies.True);

        Task<string> TakeName(int number) => number < players.Length
            ? players[number].Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1"))
            : players[0].Ask(Endpoints.CreateAccount, ("ni", "falcon"), ("psw", "secret77"));
    }

    [Fact]
    public async Task Simultaneous_clan_requests_create_one_clan_one_war_and_one_new_general()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await server.GetProfile(ann, CreateProfile(ann, 1_500_000));
        await server.GetProfile(bob, CreateProfile(bob, 1_000_000));
        Assert.Single(await RunConcurrently(i => ann.Ask(Endpoints.CreateClan, ("name", $"Wolves {i}"), ("label", $"W{i}"))), Replies.Ok);
        Assert.Equal("500000", (await server.GetProfile(ann))[ProfileKeys.Coins]);
        Assert.Equal(Replies.Ok, await bob.Ask(Endpoints.CreateClan, ("name", "Foxes"), ("label", "F")));
        Assert.Equal(2, await server.GetRow<long>("SELECT COUNT(*) FROM clan"));

        var tag = (await server.GetRow<string>("SELECT tag FROM clan WHERE tag <> 'F'"))!;
        var warReplies = await RunConcurrently(i => i % 2 == 0
            ? bob.Ask(Endpoints.AddClanWar, ("invitedClanTag", tag))
            : ann.Ask(Endpoints.AddClanWar, ("invitedClanTag", "F")));
        Assert.Single(warReplies, static reply => reply.StartsWith(Replies.WarDate, StringComparison.Ordinal));

        var members = await Task.WhenAll(Enumerable.Range(1, 5).Select(i => server.AddPlayer($"Heir{i}")));
        await server.Execute("""
            UPDATE account SET clan_role = 1, clan_id = (SELECT clan_id FROM account WHERE nick = 'Ann')
            WHERE nick LIKE 'Heir%'
            """);
        await RunConcurrently(i =>
            ann.Ask(Endpoints.SetClanRole, ("clanuser", members[i % members.Length].Nick), ("clanrole", $"{ClanRoles.General}")));
        Assert.Equal(1, await server.GetRow<long>("SELECT COUNT(*) FROM account WHERE clan_role = 2 AND nick <> 'Bob'"));
    }

    private static Task<string[]> RunConcurrently(Func<int, Task<string>> sendRequest, int requestCount = RequestCount) =>
        Task.WhenAll(Enumerable.Range(0, requestCount).Select(i => Task.Run(() => sendRequest(i))));

    private static Fenwaith.Server.Profile CreateProfile(ServerPlayer player, int coins) =>
        new(new() { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = $"{coins}" });
}
