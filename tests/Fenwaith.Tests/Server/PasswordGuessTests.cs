using System.IO;
using System.Net.Http;
using System.Threading;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Tests that attackers can't guess passwords quickly, while the owner of an account can still sign in.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class PasswordGuessTests
{
    private const int TooManyRequests = 429;

    [Fact]
    public async Task Password_guesses_from_many_addresses_are_limited_and_the_owner_can_sign_in()
    {
        const int addressCount = 60;
        await using var server = new TestServer(new ManualClock()); // the clock stands still, so the limit never resets
        var owner = await server.AddPlayer("Hunter");
        var guesses = Task.WhenAll(Enumerable.Range(0, 20 * addressCount).Select(i => Task.Run(() => GuessFromOtherAddress(i))));
        Assert.Equal(Replies.Ok, await owner.Ask(Endpoints.LogIn, ("ver", "94")));
        Assert.NotNull((await (owner with { SourceAddress = "127.0.1.1" }).SignIn()).Secret);
        var replies = await guesses;
        Assert.All(replies, static reply => Assert.True(reply is (TooManyRequests, "") or (200, Replies.WrongPassword)));
        Assert.InRange(replies.Count(static reply => reply.Status == 200), 1, 2 * addressCount);

        Task<(int Status, string Text)> GuessFromOtherAddress(int number) =>
            GuessPassword(owner with { SourceAddress = $"127.0.0.{2 + number % addressCount}" }, $"guess{number}");
    }

    [Fact]
    public async Task Password_guesses_at_many_accounts_do_not_delay_players_at_other_addresses()
    {
        var accountCount = 20 * Environment.ProcessorCount;
        await using var server = new TestServer();
        var owner = await server.AddPlayer("Hunter");
        var replyCount = 0;
        await server.RunTransaction(async transaction =>
        {
            for (var i = 0; i < accountCount; i++)
                await transaction.Execute("""
                    INSERT INTO account (nick, nick_key, password, password_print)
                    SELECT @nick, @nick, '', password_print FROM account WHERE nick = 'Hunter'
                    """, new { nick = $"NAME{i}" });
            return true;
        });

        var guesses = Task.WhenAll(Enumerable.Range(0, accountCount).Select(async i =>
        {
            Assert.Equal((200, Replies.WrongPassword), await GuessPassword(
                owner with { Nick = $"NAME{i}", SourceAddress = "127.0.0.2" }, "guess77"));
            Interlocked.Increment(ref replyCount);
        }));

        while (Volatile.Read(ref replyCount) == 0) await Task.Delay(5, TestContext.Current.CancellationToken);
        Assert.NotNull((await owner.SignIn()).Secret);
        Assert.InRange(Volatile.Read(ref replyCount), 1, accountCount / 2);
        await guesses;
    }

    [Fact]
    public async Task Rate_limits_use_the_client_address_added_by_the_proxy()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-proxy-");
        using (var server = new ServerHost(new() { DataFolder = folder.FullName, AllowsPlainHttp = true }))
        {
            var owner = new ServerPlayer(server.Port, "Hunter", "secret77");
            Assert.Equal(Replies.True, await owner.Ask(Endpoints.CreateAccount, ("ni", owner.Nick), ("psw", owner.Password)));
            // Attackers can forge the first addresses in the header, but the proxy adds the real one at the end.
            var replies = await Task.WhenAll(Enumerable.Range(0, 20).Select(i => SignInFrom($"198.51.100.{i}, 203.0.113.7", "guess1")));
            Assert.Contains((TooManyRequests, ""), replies);
            Assert.StartsWith(Replies.Info, (await SignInFrom("203.0.113.8", owner.Password)).Text, StringComparison.Ordinal);

            Task<(int Status, string Text)> SignInFrom(string address, string password)
            {
                var form = owner.CreateForm(Endpoints.LogIn, ("ver", "94"), ("psw", password));
                var body = new FormUrlEncodedContent(form.Select(static field => KeyValuePair.Create(field.Name, field.Value)));
                body.Headers.Add("X-Forwarded-For", address);
                return owner.Post(Endpoints.LogIn, body);
            }
        }
        folder.Delete(recursive: true);
    }

    private static Task<(int Status, string Text)> GuessPassword(ServerPlayer player, string password) =>
        player.SendRequest(Endpoints.LogIn, ("ver", "94"), ("psw", password));
}
