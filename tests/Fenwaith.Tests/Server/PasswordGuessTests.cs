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
        const int homes = 60;
        await using var server = new TestServer(new ManualClock()); // a clock that stands still never allows more attempts
        var owner = await server.Join("Hunter");
        var storm = Task.WhenAll(Enumerable.Range(0, 20 * homes).Select(i => Task.Run(() => GuessFromAfar(i))));
        Assert.Equal(Answers.Ok, await owner.Ask(Scripts.LogIn, ("ver", "94")));
        Assert.NotNull((await (owner with { Home = "127.0.1.1" }).SignIn()).Secret);
        var answers = await storm;
        Assert.All(answers, static answer => Assert.True(answer is (TooManyRequests, "") or (200, Answers.WrongPassword)));
        Assert.InRange(answers.Count(static answer => answer.Status == 200), 1, 2 * homes);

        Task<(int Status, string Text)> GuessFromAfar(int number) =>
            Guess(owner with { Home = $"127.0.0.{2 + number % homes}" }, $"guess{number}");
    }

    [Fact]
    public async Task Password_guesses_at_many_accounts_do_not_delay_players_at_other_addresses()
    {
        var names = 20 * Environment.ProcessorCount;
        await using var server = new TestServer();
        var owner = await server.Join("Hunter");
        var answered = 0;
        await server.Open(async transaction =>
        {
            for (var i = 0; i < names; i++)
                await transaction.Execute("""
                    INSERT INTO account (nick, nick_key, password, password_print)
                    SELECT @nick, @nick, '', password_print FROM account WHERE nick = 'Hunter'
                    """, new { nick = $"NAME{i}" });
            return true;
        });

        var storm = Task.WhenAll(Enumerable.Range(0, names).Select(async i =>
        {
            Assert.Equal((200, Answers.WrongPassword), await Guess(
                owner with { Nick = $"NAME{i}", Home = "127.0.0.2" }, "guess77"));
            Interlocked.Increment(ref answered);
        }));

        while (Volatile.Read(ref answered) == 0) await Task.Delay(5, TestContext.Current.CancellationToken);
        Assert.NotNull((await owner.SignIn()).Secret);
        Assert.InRange(Volatile.Read(ref answered), 1, names / 2);
        await storm;
    }

    [Fact]
    public async Task Rate_limits_use_the_client_address_added_by_the_proxy()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-proxy-");
        using (var server = new ServerHost(new() { Folder = folder.FullName, AllowsPlainHttp = true }))
        {
            var owner = new ServerPlayer(server.Port, "Hunter", "secret77");
            Assert.Equal(Answers.True, await owner.Ask(Scripts.CreateAccount, ("ni", owner.Nick), ("psw", owner.Password)));
            // Attackers can forge the first addresses in the header, but the proxy adds the real one at the end.
            var answers = await Task.WhenAll(Enumerable.Range(0, 20).Select(i => From($"198.51.100.{i}, 203.0.113.7", "guess1")));
            Assert.Contains((TooManyRequests, ""), answers);
            Assert.StartsWith(Answers.Info, (await From("203.0.113.8", owner.Password)).Text, StringComparison.Ordinal);

            Task<(int Status, string Text)> From(string address, string password)
            {
                var form = owner.Form(Scripts.LogIn, ("ver", "94"), ("psw", password));
                var body = new FormUrlEncodedContent(form.Select(static field => KeyValuePair.Create(field.Name, field.Value)));
                body.Headers.Add("X-Forwarded-For", address);
                return owner.Post(Scripts.LogIn, body);
            }
        }
        folder.Delete(recursive: true);
    }

    private static Task<(int Status, string Text)> Guess(ServerPlayer player, string password) =>
        player.Send(Scripts.LogIn, ("ver", "94"), ("psw", password));
}
