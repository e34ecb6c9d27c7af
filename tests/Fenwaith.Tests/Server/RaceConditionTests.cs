using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Sends the same request many times at once. The server must not grant it more often than the player has paid for.</summary>
[Trait("Category", "Server")]
public sealed class RaceConditionTests
{
    private const int Times = 100;

    [Theory]
    [InlineData("1", 0)]
    [InlineData("0", Scripts.NickChangePrice)]
    public async Task Simultaneous_renames_grant_and_charge_only_one(string free, int price)
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.ProfileOf(player, ProfileWithCoins(player, price + 1000));
        var granted = await RunConcurrently(i => player.Ask(Scripts.ChangeNick, ("nnick", $"Falcon{i}"), ("free", free)));
        var name = $"Falcon{Assert.Single(granted.Index(), static one => one.Item == Answers.Ok).Index}";

        // Players can change the capital letters in their own name for free.
        player = player with { Nick = name };
        var answers = await RunConcurrently(_ => player.Ask(Scripts.ChangeNick, ("nnick", name.ToUpperInvariant()), ("free", "0")));
        Assert.All(answers, static answer => Assert.Equal(Answers.Ok, answer));
        player = await player.SignIn();
        Assert.Equal(name.ToUpperInvariant(), player.Nick);
        Assert.Equal("1000", (await server.ProfileOf(player))[ProfileKeys.Coins]);
    }

    [Fact]
    public async Task Simultaneous_claims_of_a_name_succeed_once()
    {
        await using var server = new TestServer();
        var players = await Task.WhenAll(Enumerable.Range(0, 20).Select(i => server.Join($"Hunter{i}")));
        var answers = await RunConcurrently(Take, times: players.Length + 3);
        Assert.Single(answers, static answer => answer is Answers.Ok or Answers.True);

        Task<string> Take(int number) => number < players.Length
            ? players[number].Ask(Scripts.ChangeNick, ("nnick", "Falcon"), ("free", "1"))
            : players[0].Ask(Scripts.CreateAccount, ("ni", "falcon"), ("psw", "secret77"));
    }

    [Fact]
    public async Task Simultaneous_clan_requests_create_one_clan_one_war_and_one_new_general()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.Join("Ann"), await server.Join("Bob"));
        await server.ProfileOf(ann, ProfileWithCoins(ann, 1_500_000));
        await server.ProfileOf(bob, ProfileWithCoins(bob, 1_000_000));
        Assert.Single(await RunConcurrently(i => ann.Ask(Scripts.CreateClan, ("name", $"Wolves {i}"), ("label", $"W{i}"))), Answers.Ok);
        Assert.Equal("500000", (await server.ProfileOf(ann))[ProfileKeys.Coins]);
        Assert.Equal(Answers.Ok, await bob.Ask(Scripts.CreateClan, ("name", "Foxes"), ("label", "F")));
        Assert.Equal(2, await server.Row<long>("SELECT COUNT(*) FROM clan"));

        var tag = (await server.Row<string>("SELECT tag FROM clan WHERE tag <> 'F'"))!;
        var wars = await RunConcurrently(i => i % 2 == 0
            ? bob.Ask(Scripts.AddClanWar, ("invitedClanTag", tag))
            : ann.Ask(Scripts.AddClanWar, ("invitedClanTag", "F")));
        Assert.Single(wars, static answer => answer.StartsWith(Answers.WarDate, StringComparison.Ordinal));

        var heirs = await Task.WhenAll(Enumerable.Range(1, 5).Select(i => server.Join($"Heir{i}")));
        await server.Do("""
            UPDATE account SET clan_role = 1, clan_id = (SELECT clan_id FROM account WHERE nick = 'Ann')
            WHERE nick LIKE 'Heir%'
            """);
        await RunConcurrently(i =>
            ann.Ask(Scripts.SetClanRole, ("clanuser", heirs[i % heirs.Length].Nick), ("clanrole", $"{ClanRoles.General}")));
        Assert.Equal(1, await server.Row<long>("SELECT COUNT(*) FROM account WHERE clan_role = 2 AND nick <> 'Bob'"));
    }

    private static Task<string[]> RunConcurrently(Func<int, Task<string>> ask, int times = Times) =>
        Task.WhenAll(Enumerable.Range(0, times).Select(i => Task.Run(() => ask(i))));

    private static Fenwaith.Server.Profile ProfileWithCoins(ServerPlayer player, int coins) =>
        new(new() { [ProfileKeys.PlayerName] = player.Nick, [ProfileKeys.Coins] = $"{coins}" });
}
