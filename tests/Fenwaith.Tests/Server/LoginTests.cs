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
    private const string OwnerMail = "owner@example.org";

    [Fact]
    public async Task Signing_in_ends_the_previous_session_which_learns_the_reason()
    {
        await using var server = new TestServer();
        var desktop = await server.AddPlayer("Hunter");
        var laptop = await desktop.SignIn();
        Assert.Equal(
            [Replies.WrongSender, Replies.SignedInElsewhere], [await desktop.Ask(Endpoints.SaveCoins), await GetRefusalReason(desktop)]);
        desktop = await SignInAgain(desktop);
        Assert.Equal(Replies.SignedInElsewhere, await GetRefusalReason(laptop));

        Assert.Equal(Replies.Ok, await desktop.Ask(Endpoints.ChangePassword, ("npsw", "another1")));
        await server.Execute("UPDATE account SET ended_at = 0"); // as if an older server had changed the password
        foreach (var device in (ServerPlayer[])[desktop, laptop])
        {
            Assert.Equal(Replies.PasswordChanged, await GetRefusalReason(device));
            await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(device));
        }
        Assert.Equal(Replies.Ok, await GetRefusalReason(await (laptop with { Password = "another1" }).SignIn()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task New_password_also_locks_out_a_device_that_signs_in_at_the_same_moment(bool hasOtherDevice)
    {
        await using var server = new TestServer();
        var stolenDevice = await server.AddPlayer("Hunter");
        if (hasOtherDevice) await stolenDevice.SignIn();
        var pendingSignIn = await server.RunTransaction(async transaction =>
        {
            var account = await AccountTable.FindByNick(transaction, "Hunter");
            await AccountTable.SetPassword(transaction, account!, passwordHash: "another");
            var reply = stolenDevice.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", stolenDevice.Secret!.Text));
            await Task.WhenAny(reply, Task.Delay(500)); // give the sign-in time to reach the database
            return (Reply: reply, IsWaiting: !reply.IsCompleted);
        });
        Assert.True(pendingSignIn.IsWaiting);
        Assert.Equal(Replies.WrongPassword, await pendingSignIn.Reply);
    }

    [Fact]
    public async Task Third_device_stays_signed_in_while_the_player_alternates_between_two_others()
    {
        await using var server = new TestServer();
        var tablet = await server.AddPlayer("Hunter");
        var desktop = await tablet.SignIn();
        var laptop = await tablet.SignIn();
        for (var day = 1; day <= 5; day++) (desktop, laptop) = (await SignInAgain(desktop), await SignInAgain(laptop));
        Assert.Equal(2, await server.GetRow<long>("SELECT COUNT(*) FROM ended_login"));
        Assert.Equal(Replies.Ok, await GetRefusalReason(await SignInAgain(tablet)));
    }

    [Fact]
    public async Task Newest_thousand_ended_sessions_are_kept_regardless_of_age()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        await server.RunTransaction(static async transaction =>
        {
            for (var day = 1; day <= 1020; day++)
                await transaction.Execute(
                    "INSERT INTO ended_login (name, account_id, time, may_return) SELECT @name, id, @time, 1 FROM account",
                    new { name = $"machine {day}", time = day * 86_400L });
            return true;
        });
        await player.SignIn();
        var storedNames = await server.RunTransaction(static transaction =>
            transaction.Query<string>("SELECT name FROM ended_login ORDER BY time"));
        Assert.Equal((1000, "machine 22", "machine 1020"), (storedNames.Count, storedNames[0], storedNames[^2]));
    }

    [Fact]
    public async Task Devices_keep_their_access_after_the_database_was_restored_from_a_backup()
    {
        await using var server = new TestServer();
        var stolenDevice = await server.AddPlayer("Hunter");
        await server.BackUp();
        Assert.Equal(Replies.Ok, await stolenDevice.Ask(Endpoints.ChangePassword, ("npsw", "another1")));
        var desktop = await (stolenDevice with { Password = "another1" }).SignIn();
        var laptop = await desktop.SignIn();
        Assert.Equal(Replies.Ok, await laptop.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        var newPlayer = await server.AddPlayer("Eve");
        var accountId = await server.GetRow<long>("SELECT id FROM account WHERE nick = 'Eve'");

        await server.RestoreBackup();
        await server.Execute(
            "INSERT INTO account (id, nick, nick_key, password) VALUES (@number, 'Bob', 'BOB', '')", new { number = accountId });
        Assert.Equal(Replies.NoSuchNick, await newPlayer.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", newPlayer.Secret!.Text)));
        laptop = await SignInAgain(laptop with { Nick = "Falcon" });
        desktop = await SignInAgain(desktop);
        Assert.Equal("Falcon", desktop.Nick);
        Assert.Equal(Replies.PasswordChanged, await GetRefusalReason(stolenDevice));
        await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(stolenDevice));

        Assert.Equal(Replies.Ok, await desktop.Ask(Endpoints.ChangePassword, ("npsw", "another2")));
        await server.Execute("DELETE FROM ended_login"); // the server also deletes old entries if there are too many
        await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(laptop));
    }

    /// <summary>
    /// Players can guess a simple server key from signed data in their game's files. Even with this key, they must not be able to sign in
    /// with a secret that is no longer valid.
    /// </summary>
    [Fact]
    public async Task Guessed_server_key_cannot_revive_an_ended_session()
    {
        const string simpleKey = "wolves";
        var folder = Directory.CreateTempSubdirectory("fenwaith-key-");
        using (var server = new ServerProgram(folder.FullName) { MasterKey = simpleKey })
        {
            server.Start();
            var player = new ServerPlayer(server.Port, "Hunter", "secret77");
            Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            var stolenDevice = await player.SignIn();
            Assert.Equal(Replies.Ok, await stolenDevice.Ask(Endpoints.ChangePassword, ("npsw", "another1")));
            var desktop = await (player with { Password = "another1" }).SignIn();

            var guessedVault = new Vault(SHA256.HashData(Encoding.UTF8.GetBytes(simpleKey)));
            var stamp = LoginStamp.Read(guessedVault, stolenDevice.Secret!);
            Assert.NotEqual(default, stamp);
            foreach (var forgedTime in (long[])[0, uint.MaxValue])
            {
                var forgedDevice = stolenDevice with { Secret = (stamp with { SignOutTime = forgedTime }).CreateSecret(guessedVault) };
                await Assert.ThrowsAsync<InvalidOperationException>(() => SignInAgain(forgedDevice));
            }

            server.Kill();
            await using (var database = await Database.Open(Path.Combine(folder.FullName, "accounts.db")))
                await database.Write(static transaction => transaction.Execute(
                    "DELETE FROM server_key; DELETE FROM ended_login; UPDATE account SET login = NULL, secret = '', ended_at = 0"));
            server.Start();
            Assert.Equal(Replies.Ok, await GetRefusalReason(await SignInAgain(desktop with { Port = server.Port })));
        }
        folder.Delete(recursive: true);
    }

    [Fact]
    public async Task Password_reset_email_has_a_code_that_works_once()
    {
        var folder = Directory.CreateTempSubdirectory("fenwaith-letters-");
        List<string> secrets = ["secret77", "another1"];
        using (var server = new ServerHost(new() { DataFolder = folder.FullName }))
        {
            var player = new ServerPlayer(server.Port, "Hunter", secrets[0]);
            Assert.Equal(Replies.True, await player.Ask(Endpoints.CreateAccount, ("ni", player.Nick), ("psw", player.Password)));
            var device = await player.SignIn();
            secrets.Add(device.Secret!.Text);
            // The folder for emails exists before there are any, because an operator's script may look for it.
            Assert.Empty(Directory.GetFiles(Path.Combine(folder.FullName, "outbox")));
            Assert.Equal(Replies.Ok, await device.Ask(Endpoints.ChangeEmail, ("nmail", OwnerMail)));
            await device.Ask(Endpoints.SaveOptions); // only written to the event log, because the profiles haven't been compared yet
            for (var attempt = 0; attempt < 10; attempt++) Assert.Equal(Replies.False, await RequestPasswordReset("friend@example.org"));
            Assert.Equal(Replies.Ok, await RequestPasswordReset(OwnerMail));
            var mailFile = Assert.Single(Directory.GetFiles(Path.Combine(folder.FullName, "outbox")));
            var mailText = await File.ReadAllTextAsync(mailFile, TestContext.Current.CancellationToken);
            Assert.StartsWith($"To: {OwnerMail}\n", mailText, StringComparison.Ordinal);
            // Half of the text is Russian.
            Assert.Contains("\nContent-Type: text/plain; charset=utf-8\n", mailText, StringComparison.Ordinal);
            Assert.DoesNotContain(player.Password, mailText, StringComparison.Ordinal);

            var code = CodePattern().Match(mailText).Groups[1].Value;
            secrets.Add(code);
            Assert.Equal(Replies.WrongPassword, await RequestPasswordReset(OwnerMail, "aaaaaaaaaa"));
            Assert.Equal(Replies.Ok, await RequestPasswordReset(OwnerMail, code));
            Assert.Equal(Replies.WrongPassword, await RequestPasswordReset(OwnerMail, code));
            secrets.Add((await (player with { Password = secrets[1] }).SignIn()).Secret!.Text);
            Assert.Equal((Replies.Ok, Replies.Ok), (await RequestPasswordReset(OwnerMail), await RequestPasswordReset(OwnerMail)));
            Assert.Equal("", await RequestPasswordReset(OwnerMail)); // repeated requests must not fill up a mailbox
            var replies = await Task.WhenAll(Enumerable.Range(0, 30).Select(number => RequestPasswordReset($"friend{number}@example.org")));
            Assert.Contains("", replies); // guessing the address is limited too

            // Without a password, the game encrypts this request with the email address.
            Task<string> RequestPasswordReset(string mail, string code = "") =>
                (player with { Password = mail }).Ask(Endpoints.ForgotPassword, ("mail", mail), ("code", code), ("psw", secrets[1]));
        }
        // None of the server's files may contain a password or a secret in plain text, except for the emails.
        foreach (var file in folder.GetFiles())
        {
            var content = await File.ReadAllTextAsync(file.FullName, Encoding.Latin1, TestContext.Current.CancellationToken);
            Assert.All(secrets, secret => Assert.DoesNotContain(secret, content, StringComparison.Ordinal));
        }
        folder.Delete(recursive: true);
    }

    private static Task<string> GetRefusalReason(ServerPlayer device) =>
        device.Ask(Endpoints.LogIn, ("ver", "94"), ("sid", device.Secret!.Name));
    private static Task<ServerPlayer> SignInAgain(ServerPlayer device) => (device with { Password = device.Secret!.Text }).SignIn();

    [GeneratedRegex(@"\n +(\w+)\r?\n")]
    private static partial Regex CodePattern();
}
