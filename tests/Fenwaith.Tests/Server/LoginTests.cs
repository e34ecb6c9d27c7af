using System.IO;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using System.Threading.Tasks;
using Fenwaith.Net;
using Fenwaith.Server;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed partial class LoginTests
{
    private const string Mail = "owner@example.org";

    [Fact]
    public async Task Signing_in_ends_the_previous_session_which_learns_the_reason()
    {
        await using var server = new TestServer();
        var desk = await server.Join("Hunter");
        var couch = await desk.SignIn();
        Assert.Equal(
            [Answers.WrongSender, Answers.SignedInElsewhere], [await desk.Ask(Scripts.SaveCoins), await RefusalReason(desk)]);
        desk = await SignInAgain(desk);
        Assert.Equal(Answers.SignedInElsewhere, await RefusalReason(couch));

        Assert.Equal(Answers.Ok, await desk.Ask(Scripts.ChangePassword, ("npsw", "another1")));
        await server.Do("UPDATE account SET ended_at = 0"); // as if an older server had changed the password
        foreach (var machine in (ServerPlayer[])[desk, couch])
        {
            Assert.Equal(Answers.PasswordChanged, await RefusalReason(machine));
            await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(machine));
        }
        Assert.Equal(Answers.Ok, await RefusalReason(await (couch with { Password = "another1" }).SignIn()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task New_password_also_locks_out_a_device_that_signs_in_at_the_same_moment(bool playsElsewhere)
    {
        await using var server = new TestServer();
        var stolen = await server.Join("Hunter");
        if (playsElsewhere) await stolen.SignIn();
        var comesBack = await server.Open(async transaction =>
        {
            var account = await Accounts.Find(transaction, "Hunter");
            await Accounts.SetPassword(transaction, account!, print: "another");
            var reply = stolen.Ask(Scripts.LogIn, ("ver", "94"), ("psw", stolen.Secret!.Text));
            await Task.WhenAny(reply, Task.Delay(500)); // by now, the server has accepted the old session and waits for the database
            return (Reply: reply, IsWaiting: !reply.IsCompleted);
        });
        Assert.True(comesBack.IsWaiting);
        Assert.Equal(Answers.WrongPassword, await comesBack.Reply);
    }

    [Fact]
    public async Task Third_device_stays_signed_in_while_the_player_alternates_between_two_others()
    {
        await using var server = new TestServer();
        var tent = await server.Join("Hunter");
        var desk = await tent.SignIn();
        var couch = await tent.SignIn();
        for (var day = 1; day <= 5; day++) (desk, couch) = (await SignInAgain(desk), await SignInAgain(couch));
        Assert.Equal(2, await server.Row<long>("SELECT COUNT(*) FROM ended_login"));
        Assert.Equal(Answers.Ok, await RefusalReason(await SignInAgain(tent)));
    }

    [Fact]
    public async Task Newest_thousand_ended_sessions_are_kept_regardless_of_age()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.Open(static async transaction =>
        {
            for (var day = 1; day <= 1020; day++)
                await transaction.Execute(
                    "INSERT INTO ended_login (name, account_id, time, may_return) SELECT @name, id, @time, 1 FROM account",
                    new { name = $"machine {day}", time = day * 86_400L });
            return true;
        });
        await player.SignIn();
        var kept = await server.Open(static transaction => transaction.Query<string>("SELECT name FROM ended_login ORDER BY time"));
        Assert.Equal((1000, "machine 22", "machine 1020"), (kept.Count, kept[0], kept[^2]));
    }

    [Fact]
    public async Task Devices_keep_their_access_after_the_database_was_restored_from_a_backup()
    {
        await using var server = new TestServer();
        var stolen = await server.Join("Hunter");
        await server.Save();
        Assert.Equal(Answers.Ok, await stolen.Ask(Scripts.ChangePassword, ("npsw", "another1")));
        var desk = await (stolen with { Password = "another1" }).SignIn();
        var couch = await desk.SignIn();
        Assert.Equal(Answers.Ok, await couch.Ask(Scripts.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        var newcomer = await server.Join("Eve");
        var number = await server.Row<long>("SELECT id FROM account WHERE nick = 'Eve'");

        await server.Restore();
        await server.Do(
            "INSERT INTO account (id, nick, nick_key, password) VALUES (@number, 'Bob', 'BOB', '')", new { number });
        Assert.Equal(Answers.NoSuchNick, await newcomer.Ask(Scripts.LogIn, ("ver", "94"), ("psw", newcomer.Secret!.Text)));
        couch = await SignInAgain(couch with { Nick = "Falcon" });
        desk = await SignInAgain(desk);
        Assert.Equal("Falcon", desk.Nick);
        Assert.Equal(Answers.PasswordChanged, await RefusalReason(stolen));
        await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(stolen));

        Assert.Equal(Answers.Ok, await desk.Ask(Scripts.ChangePassword, ("npsw", "another2")));
        await server.Do("DELETE FROM ended_login"); // the oldest entries are deleted like this if there are too many
        await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(couch));
    }

    /// <summary>
    /// Players can guess a simple server key by testing words against the signatures in their own game's files. With the key, they could
    /// change the time in an old secret.
    /// </summary>
    [Fact]
    public async Task Guessed_server_key_cannot_revive_an_ended_session()
    {
        const string word = "wolves";
        var folder = Directory.CreateTempSubdirectory("fenwaith-key-");
        using (var server = new ServerProgram(folder.FullName) { Key = word })
        {
            server.Start();
            var player = new ServerPlayer(server.Port, "Hunter", "secret77");
            Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            var stolen = await player.SignIn();
            Assert.Equal(Answers.Ok, await stolen.Ask(Scripts.ChangePassword, ("npsw", "another1")));
            var desk = await (player with { Password = "another1" }).SignIn();

            var guessed = new Vault(SHA256.HashData(Encoding.UTF8.GetBytes(word)));
            var stamp = LoginStamp.Read(guessed, stolen.Secret!);
            Assert.NotEqual(default, stamp);
            foreach (var since in (long[])[0, uint.MaxValue])
            {
                var forged = stolen with { Secret = (stamp with { Since = since }).Draw(guessed) };
                await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(forged));
            }

            server.Kill();
            await using (var database = await Database.Open(Path.Combine(folder.FullName, "accounts.db")))
                await database.Write(static transaction => transaction.Execute(
                    "DELETE FROM server_key; DELETE FROM ended_login; UPDATE account SET login = NULL, secret = '', ended_at = 0"));
            server.Start();
            Assert.Equal(Answers.Ok, await RefusalReason(await SignInAgain(desk with { Port = server.Port })));
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Password_reset_email_has_a_code_that_works_once()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-letters-");
        List<string> secrets = ["secret77", "another1"];
        using (var server = new ServerHost(new() { Folder = folder.FullName }))
        {
            var player = new ServerPlayer(server.Port, "Hunter", secrets[0]);
            Assert.Equal(Answers.True, await player.Ask(Scripts.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            var machine = await player.SignIn();
            secrets.Add(machine.Secret!.Text);
            // The folder for emails exists before there are any, because an operator's script may look for it.
            Assert.Empty(Directory.GetFiles(Path.Combine(folder.FullName, "outbox")));
            Assert.Equal(Answers.Ok, await machine.Ask(Scripts.ChangeEmail, ("nmail", Mail)));
            await machine.Ask(Scripts.UploadSetup); // only written to the event log, because the profiles haven't been compared yet
            for (var mistakes = 0; mistakes < 10; mistakes++) Assert.Equal(Answers.False, await Ask("friend@example.org"));
            Assert.Equal(Answers.Ok, await Ask(Mail));
            var sent = Assert.Single(Directory.GetFiles(Path.Combine(folder.FullName, "outbox")));
            var letter = await File.ReadAllTextAsync(sent, TestContext.Current.CancellationToken);
            Assert.StartsWith($"To: {Mail}\n", letter, StringComparison.Ordinal);
            // Half of the text is Russian.
            Assert.Contains("\nContent-Type: text/plain; charset=utf-8\n", letter, StringComparison.Ordinal);
            Assert.DoesNotContain(player.Password, letter, StringComparison.Ordinal);

            var code = Code().Match(letter).Groups[1].Value;
            secrets.Add(code);
            Assert.Equal(Answers.WrongPassword, await Ask(Mail, "aaaaaaaaaa"));
            Assert.Equal(Answers.Ok, await Ask(Mail, code));
            Assert.Equal(Answers.WrongPassword, await Ask(Mail, code));
            secrets.Add((await (player with { Password = secrets[1] }).SignIn()).Secret!.Text);
            Assert.Equal((Answers.Ok, Answers.Ok), (await Ask(Mail), await Ask(Mail)));
            Assert.Equal("", await Ask(Mail)); // repeated requests must not fill up a mailbox
            var guesses = await Task.WhenAll(Enumerable.Range(0, 30).Select(number => Ask($"friend{number}@example.org")));
            Assert.Contains("", guesses); // somebody who tries many addresses can't find the right one

            // Without a password, the game encrypts this request with the email address.
            Task<string> Ask(string mail, string code = "") =>
                (player with { Password = mail }).Ask(Scripts.ForgotPassword, ("mail", mail), ("code", code), ("psw", secrets[1]));
        }
        // None of the server's files may contain a password or a secret in plain text, except for the emails.
        foreach (var file in folder.GetFiles())
        {
            var content = await File.ReadAllTextAsync(file.FullName, Encoding.Latin1, TestContext.Current.CancellationToken);
            Assert.All(secrets, secret => Assert.DoesNotContain(secret, content, StringComparison.Ordinal));
        }
        folder.Delete(recursive: true);
    }

    private static Task<string> RefusalReason(ServerPlayer machine) =>
        machine.Ask(Scripts.LogIn, ("ver", "94"), ("sid", machine.Secret!.Name));
    private static Task<ServerPlayer> SignInAgain(ServerPlayer machine) => (machine with { Password = machine.Secret!.Text }).SignIn();

    [GeneratedRegex(@"\n +(\w+)\r?\n")]
    private static partial Regex Code();
}
