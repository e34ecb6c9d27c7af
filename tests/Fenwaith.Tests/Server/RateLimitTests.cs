using System.IO;
using System.Net.Http;
using System.Net.Sockets;
using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

/// <summary>Tests that a single client can't use up the server's resources.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class RateLimitTests
{
    [Fact]
    public async Task Requests_are_rate_limited_per_player()
    {
        await using var server = new TestServer();
        var (greedy, honest) = (await server.Join("Greedy"), await server.Join("Honest"));
        await AssertRateLimit(server, 30, aSecond: 2, _ => greedy.Send(Scripts.FindUser, ("findNick", "hon")));
        Assert.Equal((200, "Honest" + Separator.Record), await honest.Send(Scripts.FindUser, ("findNick", "hon")));
        Assert.Equal(Answers.Ok, await greedy.Ask(Scripts.AddGlobalChat, ("text", "hello"))); // chat has a separate limit
    }

    [Fact]
    public async Task Purchases_and_sign_ins_are_rate_limited()
    {
        await using var server = new TestServer();
        var player = await server.Join("Again");
        await AssertRateLimit(server, 200, aSecond: 0.02, Buy);
        await AssertRateLimit(server, 30, aSecond: 1, ComeBack);

        Task<(int, string)> Buy(int number) => player.Send(Scripts.PurchaseProduct, ("orderId", $"order {number}"));
        Task<(int, string)> ComeBack(int number) => player.Send(Scripts.LogIn, ("ver", "94"), ("psw", player.Secret!.Text));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(60)]
    public async Task Many_simultaneous_profile_changes_do_not_delay_other_players(int accounts)
    {
        await using var server = new TestServer();
        var greedy = await Task.WhenAll(Enumerable.Range(0, accounts).Select(number => server.Join($"Greedy{number}")));
        var honest = await server.Join("Honest") with { Home = "127.0.0.2" };
        var values = Enumerable.Range(0, 40_000).Select(static key => KeyValuePair.Create($"{key}", ""));
        await server.ProfileOf(greedy[0], new(new(values) { [ProfileKeys.PlayerName] = greedy[0].Nick }));
        await server.Do("""
            INSERT INTO profile (account_id, body, rank_points, changed_at)
            SELECT account.id, body, 0, 0 FROM account, profile WHERE nick LIKE 'Greedy%' ON CONFLICT DO NOTHING
            """);
        await server.Do("UPDATE account SET synced = 1");

        var changes = Enumerable.Range(0, 120).Select(number => greedy[number % accounts].Send(Scripts.SaveCoins)).ToArray();
        await Task.WhenAny(changes);
        await honest.Send(Scripts.SaveCoins);
        Assert.InRange(changes.Count(static change => change.IsCompleted), 1, 50);
        await Task.WhenAll(changes);
    }

    /// <summary>
    /// Sign-ins to the same account have to wait for each other. With PostgreSQL, each of them also occupies one of the few connections.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Many_simultaneous_sign_ins_do_not_delay_other_players(bool isStillIn)
    {
        await using var server = new TestServer();
        var greedy = await server.Join("Greedy");
        var honest = await server.Join("Honest") with { Home = "127.0.0.2" };
        var proof = isStillIn ? ("sid", greedy.Secret!.Name) : ("psw", greedy.Secret!.Text);
        var replies = await server.Open(async transaction =>
        {
            await transaction.Execute("UPDATE account SET last_seen = 0 WHERE nick = 'Greedy'");
            var signsIn = Enumerable.Range(0, 25).Select(_ => greedy.Ask(Scripts.LogIn, ("ver", "94"), proof)).ToArray();
            // Send many requests, because the test can't tell when the sign-ins have reached the server.
            for (var asked = 0; asked < 30; asked++)
                Assert.Equal(Answers.NoClan, await honest.Ask(Scripts.GetClanList).WaitAsync(TimeSpan.FromSeconds(10)));
            return signsIn;
        });
        await Task.WhenAll(replies);
    }

    /// <summary>Sends 300 requests at once, and checks that the server accepts only the allowed number.</summary>
    /// <param name="aSecond">How many more requests are allowed per second. They accumulate while the client sends nothing.</param>
    internal static async Task AssertRateLimit(
        TestServer server, int first, double aSecond, Func<int, Task<(int Status, string Text)>> ask)
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 300).Select(ask));
        Assert.All(replies, static reply => Assert.True(reply.Status is 200 or 429));
        Assert.InRange(
            replies.Count(static reply => reply.Status == 200), first - 1, first + 1 + aSecond * server.Uptime.TotalSeconds);
    }

    /// <summary>A household has a whole range of IPv6 addresses, which count as one address.</summary>
    [Fact]
    public async Task Emails_to_one_address_are_limited_per_household()
    {
        string[] spellings = ["stranger", "Stranger", "stranger+1", "s.tranger", "\"stranger\""];
        var folder = Directory.CreateTempSubdirectory("fenwaith-letters-");
        using (var server = new ServerHost(new() { Folder = folder.FullName, AllowsPlainHttp = true }))
        {
            for (var i = 0; i < spellings.Length; i++)
            {
                var sender = new ServerPlayer(server.Port, $"Sender{i}", "secret77");
                await sender.Ask(Scripts.CreateAccount, ("ni", sender.Nick), ("psw", sender.Password));
                sender = await sender.SignIn();
                var form = sender.Form(Scripts.SendUserInfo, ("mail", $"{spellings[i]}@example.org"));
                var body = new FormUrlEncodedContent(form.Select(static field => KeyValuePair.Create(field.Name, field.Value)));
                body.Headers.Add("X-Forwarded-For", $"2001:db8:0:1::{i}");
                Assert.Equal(200, (await sender.Post(Scripts.SendUserInfo, body)).Status);
            }
        }
        Assert.Equal(3, folder.GetFiles("outbox/*").Length);
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Player_who_requests_many_emails_does_not_block_others_at_the_same_address()
    {
        await using var server = new TestServer();
        var (eve, bob) = (await server.Join("Eve"), await server.Join("Bob"));
        for (var i = 0; i < 30; i++) await eve.Ask(Scripts.SendUserInfo, ("mail", "eve@example.org"));
        await bob.Ask(Scripts.SendUserInfo, ("mail", "bob@example.org"));
        Assert.Equal(4, server.Emails.Length);
    }

    [Fact]
    public async Task Event_log_keeps_only_the_newest_million_entries()
    {
        await using var server = new TestServer();
        await server.Do(
            "INSERT INTO event (id, time, script, body) VALUES (1, @now, 'old', ''), (1000002, @now, 'new', '')",
            new { now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
        server.Restart();
        await LongWait.Until(async () => (await Left()).Count == 1);
        Assert.Equal(["new"], await Left());

        Task<IReadOnlyList<string>> Left() =>
            server.Open(static transaction => transaction.Query<string>("SELECT script FROM event"));
    }

    [Fact]
    public async Task Server_can_stop_while_it_deletes_old_log_entries()
    {
        await using var server = new TestServer();
        for (var i = 0; i < 20; i++) server.StartSecondServer().Dispose();
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Uploads_from_unverified_senders_are_cut_off_early(bool hasProved)
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        var sender = hasProved ? player : player with { Secret = DeviceSecret.Draw() };
        var (client, end) = await BeginUpload(server, sender);
        using var closing = client;
        await using var line = client.GetStream();

        using var reader = new StreamReader(line);
        var answer = reader.ReadLineAsync(TestContext.Current.CancellationToken).AsTask();
        if (hasProved)
        {
            Assert.NotEqual(answer, await Task.WhenAny(answer, Task.Delay(300, TestContext.Current.CancellationToken)));
            await line.WriteAsync(end, TestContext.Current.CancellationToken);
        }
        Assert.Equal("HTTP/1.1 200 OK", await answer);
    }

    [Fact]
    public async Task Unfinished_uploads_cannot_fill_the_servers_memory()
    {
        await using var server = new TestServer();
        var greedy = await Task.WhenAll(Enumerable.Range(0, 5).Select(number => server.Join($"Greedy{number}")));
        var honest = await server.Join("Honest");
        List<TcpClient> begun = [];
        Assert.True(await LongWait.Until(() => AreAllPlacesTaken(greedy[..1], greedy[0])));
        Assert.Equal(200, await Upload(honest, 200_000));
        Assert.True(await LongWait.Until(() => AreAllPlacesTaken(greedy, honest)));
        Assert.Equal(200, await Upload(honest, 20_000)); // longer than the profile of a player who owns everything
        Assert.Equal(200, await Upload(honest with { Home = "127.0.0.2" }, 200_000));
        foreach (var client in begun) client.Dispose();
        Assert.True(await LongWait.Until(async () => await Upload(honest, 200_000) == 200));

        // This check briefly takes an upload slot itself, so the server may refuse one of the other uploads because of it.
        async Task<bool> AreAllPlacesTaken(ServerPlayer[] senders, ServerPlayer witness)
        {
            foreach (var sender in senders) begun.Add((await BeginUpload(server, sender)).Client);
            return await Upload(witness, 200_000) == 429;
        }

        static async Task<int> Upload(ServerPlayer player, int letters) =>
            (await player.Send(Scripts.UploadUserData, ("cs", new('x', letters)))).Status;
    }

    /// <returns>The connection, and the rest of the request, which hasn't been sent yet.</returns>
    private static async Task<(TcpClient Client, byte[] End)> BeginUpload(TestServer server, ServerPlayer sender)
    {
        var form = sender.Form(Scripts.UploadUserData, ("cs", new('x', 200_000)));
        var body = string.Join('&', form.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}"));
        var head = $"POST /{Scripts.Folder}{Scripts.UploadUserData.File} HTTP/1.1\r\nHost: server\r\n"
            + $"Content-Type: application/x-www-form-urlencoded\r\nContent-Length: {body.Length}\r\n\r\n";
        var client = new TcpClient("127.0.0.1", server.Port);
        await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(head + body[..100_000]), TestContext.Current.CancellationToken);
        return (client, Encoding.ASCII.GetBytes(body[100_000..]));
    }

    [Fact]
    public async Task Full_inbox_drops_its_oldest_messages()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.Join("Ann"), await server.Join("Bob"));
        await server.Open(static async transaction =>
        {
            for (var i = 0; i < 300; i++)
                await transaction.Execute("""
                    INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                    SELECT 0, 'Note', '2', 1, id, @text, '' FROM account WHERE nick = 'Bob'
                    """, new { text = $"old {i}" });
            return true;
        });
        await ann.Ask(Scripts.PostUserMessage, ("nickto", "Bob"), ("msgId", NoteCodes.Private), ("msg", "new"));
        var notes = Records.SplitRecords(await bob.Ask(Scripts.GetUserMessage));
        var texts = notes.Select(static note => Records.Split(note, Separator.Field)[3]).ToArray();
        Assert.Equal((200, "old 101", "new"), (texts.Length, texts[0], texts[^1]));
    }

    [Fact]
    public async Task Banned_player_can_write_nothing_and_is_told_about_the_ban()
    {
        await using var server = new TestServer();
        var player = await server.Join("Cheater");
        await server.Do("UPDATE account SET banned = 1");
        Assert.Equal(Answers.WrongSender, await player.Ask(Scripts.AddGlobalChat, ("text", "hello")));
        Assert.Equal(Answers.WrongSender, await player.Ask(Scripts.SaveCoins, ("coins", "5")));
        Assert.Equal(Answers.Yes, await player.Ask(Scripts.IsUserBanned));
        Assert.Equal(Answers.Banned, await player.Ask(Scripts.LogIn, ("ver", "94")));
        var letter = await player.Send(Scripts.PostUserMessage, ("nickto", "Cheater"), ("msgId", NoteCodes.Private), ("msg", "hello"));
        Assert.Equal(403, letter.Status);
    }
}
