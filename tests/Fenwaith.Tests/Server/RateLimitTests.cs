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
        var (greedyPlayer, honestPlayer) = (await server.AddPlayer("Greedy"), await server.AddPlayer("Honest"));
        await AssertRateLimit(server, 30, requestsPerSecond: 2, _ => greedyPlayer.SendRequest(Endpoints.FindUser, ("findNick", "hon")));
        Assert.Equal((200, "Honest" + Separator.Record), await honestPlayer.SendRequest(Endpoints.FindUser, ("findNick", "hon")));
        Assert.Equal(Replies.Ok, await greedyPlayer.Ask(Endpoints.AddGlobalChat, ("text", "hello"))); // chat has a separate limit
    }

    [Fact]
    public async Task Purchases_and_sign_ins_are_rate_limited()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Again");
        await AssertRateLimit(server, 200, requestsPerSecond: 0.02, SendPurchase);
        await AssertRateLimit(server, 30, requestsPerSecond: 1, SignInAgain);

        Task<(int, string)> SendPurchase(int number) => player.SendRequest(Endpoints.PurchaseProduct, ("orderId", $"order {number}"));
        Task<(int, string)> SignInAgain(int number) => player.SendRequest(Endpoints.LogIn, ("ver", "94"), ("psw", player.Secret!.Text));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(60)]
    public async Task Many_simultaneous_profile_changes_do_not_delay_other_players(int accountCount)
    {
        await using var server = new TestServer();
        var greedyPlayers = await Task.WhenAll(Enumerable.Range(0, accountCount).Select(number => server.AddPlayer($"Greedy{number}")));
        var honestPlayer = await server.AddPlayer("Honest") with { SourceAddress = "127.0.0.2" };
        var values = Enumerable.Range(0, 40_000).Select(static key => KeyValuePair.Create($"{key}", ""));
        await server.GetProfile(greedyPlayers[0], new(new(values) { [ProfileKeys.PlayerName] = greedyPlayers[0].Nick }));
        await server.Execute("""
            INSERT INTO profile (account_id, body, rank_points, changed_at)
            SELECT account.id, body, 0, 0 FROM account, profile WHERE nick LIKE 'Greedy%' ON CONFLICT DO NOTHING
            """);
        await server.Execute("UPDATE account SET synced = 1");

        var requests = Enumerable.Range(0, 120)
            .Select(number => greedyPlayers[number % accountCount].SendRequest(Endpoints.SaveCoins)).ToArray();
        await Task.WhenAny(requests);
        await honestPlayer.SendRequest(Endpoints.SaveCoins);
        Assert.InRange(requests.Count(static request => request.IsCompleted), 1, 50);
        await Task.WhenAll(requests);
    }

    /// <summary>
    /// Sign-ins to the same account have to wait for each other. With PostgreSQL, each of them also occupies one of the few connections.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Many_simultaneous_sign_ins_do_not_delay_other_players(bool isSignedIn)
    {
        await using var server = new TestServer();
        var greedyPlayer = await server.AddPlayer("Greedy");
        var honestPlayer = await server.AddPlayer("Honest") with { SourceAddress = "127.0.0.2" };
        var proof = isSignedIn ? ("sid", greedyPlayer.Secret!.Name) : ("psw", greedyPlayer.Secret!.Text);
        var replies = await server.RunTransaction(async transaction =>
        {
            await transaction.Execute("UPDATE account SET last_seen = 0 WHERE nick = 'Greedy'");
            var signIns = Enumerable.Range(0, 25).Select(_ => greedyPlayer.Ask(Endpoints.LogIn, ("ver", "94"), proof)).ToArray();
            // Send many requests, because the test can't tell when the sign-ins have reached the server.
            for (var attempt = 0; attempt < 30; attempt++)
                Assert.Equal(Replies.NoClan, await honestPlayer.Ask(Endpoints.GetClanList).WaitAsync(TimeSpan.FromSeconds(10)));
            return signIns;
        });
        await Task.WhenAll(replies);
    }

    /// <summary>Sends 300 requests at once, and checks that the server accepts only the allowed number.</summary>
    /// <param name="requestsPerSecond">How many more requests are allowed per second. They accumulate while nothing is sent.</param>
    internal static async Task AssertRateLimit(
        TestServer server, int burstSize, double requestsPerSecond, Func<int, Task<(int Status, string Text)>> sendRequest)
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 300).Select(sendRequest));
        Assert.All(replies, static reply => Assert.True(reply.Status is 200 or 429));
        Assert.InRange(
            replies.Count(static reply => reply.Status == 200),
            burstSize - 1, burstSize + 1 + requestsPerSecond * server.Uptime.TotalSeconds);
    }

    /// <summary>A household has a whole range of IPv6 addresses, which count as one address.</summary>
    [Fact]
    public async Task Emails_to_one_address_are_limited_per_household()
    {
        string[] mailboxNames = ["stranger", "Stranger", "stranger+1", "s.tranger", "\"stranger\""];
        var folder = Directory.CreateTempSubdirectory("fenwaith-letters-");
        using (var server = new ServerHost(new() { DataFolder = folder.FullName, AllowsPlainHttp = true }))
        {
            for (var i = 0; i < mailboxNames.Length; i++)
            {
                var sender = new ServerPlayer(server.Port, $"Sender{i}", "secret77");
                await sender.Ask(Endpoints.CreateAccount, ("ni", sender.Nick), ("psw", sender.Password));
                sender = await sender.SignIn();
                var form = sender.CreateForm(Endpoints.SendUserInfo, ("mail", $"{mailboxNames[i]}@example.org"));
                var body = new FormUrlEncodedContent(form.Select(static field => KeyValuePair.Create(field.Name, field.Value)));
                body.Headers.Add("X-Forwarded-For", $"2001:db8:0:1::{i}");
                Assert.Equal(200, (await sender.Post(Endpoints.SendUserInfo, body)).Status);
            }
        }
        Assert.Equal(3, folder.GetFiles("outbox/*").Length);
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Player_who_requests_many_emails_does_not_block_others_at_the_same_address()
    {
        await using var server = new TestServer();
        var (eve, bob) = (await server.AddPlayer("Eve"), await server.AddPlayer("Bob"));
        for (var i = 0; i < 30; i++) await eve.Ask(Endpoints.SendUserInfo, ("mail", "eve@example.org"));
        await bob.Ask(Endpoints.SendUserInfo, ("mail", "bob@example.org"));
        Assert.Equal(4, server.Emails.Length);
    }

    [Fact]
    public async Task Event_log_keeps_only_the_newest_million_entries()
    {
        await using var server = new TestServer();
        await server.Execute(
            "INSERT INTO event (id, time, script, body) VALUES (1, @now, 'old', ''), (1000002, @now, 'new', '')",
            new { now = DateTimeOffset.UtcNow.ToUnixTimeSeconds() });
        server.Restart();
        await WaitHelper.WaitUntil(async () => (await ReadEvents()).Count == 1);
        Assert.Equal(["new"], await ReadEvents());

        Task<IReadOnlyList<string>> ReadEvents() =>
            server.RunTransaction(static transaction => transaction.Query<string>("SELECT script FROM event"));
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
    public async Task Uploads_from_unverified_senders_are_cut_off_early(bool isVerified)
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        var sender = isVerified ? player : player with { Secret = DeviceSecret.Generate() };
        var (client, remainingBytes) = await BeginUpload(server, sender);
        using var ownedClient = client;
        await using var stream = client.GetStream();

        using var reader = new StreamReader(stream);
        var statusLine = reader.ReadLineAsync(TestContext.Current.CancellationToken).AsTask();
        if (isVerified)
        {
            Assert.NotEqual(statusLine, await Task.WhenAny(statusLine, Task.Delay(300, TestContext.Current.CancellationToken)));
            await stream.WriteAsync(remainingBytes, TestContext.Current.CancellationToken);
        }
        Assert.Equal("HTTP/1.1 200 OK", await statusLine);
    }

    [Fact]
    public async Task Unfinished_uploads_cannot_fill_the_servers_memory()
    {
        await using var server = new TestServer();
        var greedyPlayers = await Task.WhenAll(Enumerable.Range(0, 5).Select(number => server.AddPlayer($"Greedy{number}")));
        var honestPlayer = await server.AddPlayer("Honest");
        List<TcpClient> unfinishedUploads = [];
        Assert.True(await WaitHelper.WaitUntil(() => AreUploadSlotsTaken(greedyPlayers[..1], greedyPlayers[0])));
        Assert.Equal(200, await UploadProfile(honestPlayer, 200_000));
        Assert.True(await WaitHelper.WaitUntil(() => AreUploadSlotsTaken(greedyPlayers, honestPlayer)));
        Assert.Equal(200, await UploadProfile(honestPlayer, 20_000)); // longer than the profile of a player who owns everything
        Assert.Equal(200, await UploadProfile(honestPlayer with { SourceAddress = "127.0.0.2" }, 200_000));
        foreach (var client in unfinishedUploads) client.Dispose();
        Assert.True(await WaitHelper.WaitUntil(async () => await UploadProfile(honestPlayer, 200_000) == 200));

        // This check briefly takes an upload slot itself, so the server may refuse one of the other uploads because of it.
        async Task<bool> AreUploadSlotsTaken(ServerPlayer[] senders, ServerPlayer testPlayer)
        {
            foreach (var sender in senders) unfinishedUploads.Add((await BeginUpload(server, sender)).Client);
            return await UploadProfile(testPlayer, 200_000) == 429;
        }

        static async Task<int> UploadProfile(ServerPlayer player, int length) =>
            (await player.SendRequest(Endpoints.UploadProfile, ("cs", new('x', length)))).Status;
    }

    /// <returns>The connection, and the rest of the request, which hasn't been sent yet.</returns>
    private static async Task<(TcpClient Client, byte[] RemainingBytes)> BeginUpload(TestServer server, ServerPlayer sender)
    {
        var form = sender.CreateForm(Endpoints.UploadProfile, ("cs", new('x', 200_000)));
        var body = string.Join('&', form.Select(static field => $"{field.Name}={Uri.EscapeDataString(field.Value)}"));
        var header = $"POST /{Endpoints.Folder}{Endpoints.UploadProfile.FileName} HTTP/1.1\r\nHost: server\r\n"
            + $"Content-Type: application/x-www-form-urlencoded\r\nContent-Length: {body.Length}\r\n\r\n";
        var client = new TcpClient("127.0.0.1", server.Port);
        await client.GetStream().WriteAsync(Encoding.ASCII.GetBytes(header + body[..100_000]), TestContext.Current.CancellationToken);
        return (client, Encoding.ASCII.GetBytes(body[100_000..]));
    }

    [Fact]
    public async Task Full_inbox_drops_its_oldest_messages()
    {
        await using var server = new TestServer();
        var (ann, bob) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"));
        await server.RunTransaction(static async transaction =>
        {
            for (var i = 0; i < 300; i++)
                await transaction.Execute("""
                    INSERT INTO message (time, kind, code, from_id, to_id, text, extra)
                    SELECT 0, 'Note', '2', 1, id, @text, '' FROM account WHERE nick = 'Bob'
                    """, new { text = $"old {i}" });
            return true;
        });
        await ann.Ask(Endpoints.SendNote, ("nickto", "Bob"), ("msgId", NoteCodes.Private), ("msg", "new"));
        var notes = Records.SplitRecords(await bob.Ask(Endpoints.GetNotes));
        var texts = notes.Select(static note => Records.Split(note, Separator.Field)[3]).ToArray();
        Assert.Equal((200, "old 101", "new"), (texts.Length, texts[0], texts[^1]));
    }

    [Fact]
    public async Task Banned_player_can_write_nothing_and_is_told_about_the_ban()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Cheater");
        await server.Execute("UPDATE account SET banned = 1");
        Assert.Equal(Replies.WrongSender, await player.Ask(Endpoints.AddGlobalChat, ("text", "hello")));
        Assert.Equal(Replies.WrongSender, await player.Ask(Endpoints.SaveCoins, ("coins", "5")));
        Assert.Equal(Replies.Yes, await player.Ask(Endpoints.IsUserBanned));
        Assert.Equal(Replies.Banned, await player.Ask(Endpoints.LogIn, ("ver", "94")));
        var reply = await player.SendRequest(
            Endpoints.SendNote, ("nickto", "Cheater"), ("msgId", NoteCodes.Private), ("msg", "hello"));
        Assert.Equal(403, reply.Status);
    }
}
