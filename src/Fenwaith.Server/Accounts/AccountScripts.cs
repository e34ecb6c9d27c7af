using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Making accounts and signing in. A password, or a word of another service, brings a machine its secret;
/// with that it proves itself from then on. Changes of an account are in AccountChanges.cs.
/// </summary>
internal sealed class AccountScripts(Accounts accounts, Database database, Tries tries, Limits limits)
{
    public void Map(ScriptMap scripts)
    {
        scripts.Answer(Scripts.IsExistNick, async call => await accounts.Find(call["nick"]) == null ? Answers.False : Answers.True);
        scripts.Answer(Scripts.CreateAccount, async call =>
        {
            var (nick, password) = (call["ni"], call["psw"]);
            var isAllowed = TextRules.IsNewNick(nick) && TextRules.IsPassword(password);
            return isAllowed && await accounts.Create(nick, password, call.From) ? Answers.True : Answers.False;
        });
        scripts.Answer(Scripts.LogIn, LogIn);
    }

    private async Task<ScriptReply> LogIn(ScriptCall call)
    {
        var isNumber = int.TryParse(call["ver"], NumberStyles.None, CultureInfo.InvariantCulture, out var version);
        if (!isNumber || version < Accounts.OldestVersion) return Answers.TooOld;
        if (call["ni"] is not { Length: > 0 } nick) return await OpenByService(call);
        if (MachineSecret.Read(call.Find("psw")) is { } former) return await Return(call, nick, former);
        // A machine that was signed in comes with its secret next, which finds an account whose new name a backup doesn't have.
        var hasSecret = call.Find("sid") is { Length: > 0 };
        if (await accounts.Find(nick) is not { } account) return hasSecret ? Answers.WrongPassword : Answers.NoSuchNick;
        if (account.Banned) return Answers.Banned;
        if (call.Find("psw") is { Length: > 0 } password) return await Open(call, account, password);
        var secret = accounts.Logins.SecretOf(account);
        if (secret == null || secret.Cipher.Decipher(call.Raw("nickcrypt")) != nick) return await Explain(account, call["sid"]);
        if (nick != account.Nick) return Info(account, secret); // he was renamed elsewhere, or has written himself in another way
        // Another machine may have signed in meanwhile.
        var isStillIn = await limits.LineUp(account, call.From, () => database.Write(transaction => transaction.Do(
            "UPDATE account SET synced = 0, last_seen = @now WHERE id = @Id AND login = @Login",
            new { now = Times.Now, account.Id, account.Login }))) == 1;
        return isStillIn ? Answers.Ok : await Explain(account, call["sid"]);
    }

    /// <summary>A machine that was signed in wants to know why it isn't any more.</summary>
    private async Task<ScriptReply> Explain(Account account, string login)
    {
        if (login == "") return Answers.TooOld; // a game of the last version, which knows nothing but the password
        return await database.Read(transaction => Logins.MayReturn(transaction, account, login)) switch
        {
            1 => Answers.Elsewhere,
            0 => Answers.NewPassword,
            _ => Answers.WrongPassword,
        };
    }

    /// <summary>
    /// A machine takes over again, or the server has lost its key, or has gone back to a backup. That may not have the player's new name:
    /// he has paid for it, and keeps it if nobody else has it. A changed game gains nothing by it, since it can write itself coins.
    /// </summary>
    private async Task<ScriptReply> Return(ScriptCall call, string nick, MachineSecret secret)
    {
        if (await database.Read(transaction => accounts.Logins.OwnerOf(transaction, secret)) is not { } owner)
            return await accounts.Find(nick) == null ? Answers.NoSuchNick : Answers.WrongPassword;
        if (!limits.Allows(call.Script, owner, call.From)) return ScriptReply.TooOften;
        var isNew = TextRules.IsNewNick(nick) && await accounts.Find(nick) == null;
        return await limits.LineUp(owner, call.From, () => database.Write<ScriptReply>(async transaction =>
        {
            if (isNew) await transaction.TakeTurn(); // somebody else may want that name
            await Accounts.Again(transaction, owner); // waits for a new password that is being written, so that the next question hears of it
            if (await accounts.Logins.OwnerOf(transaction, secret) is not { } account) return Answers.WrongPassword;
            if (account.Banned) return Answers.Banned;
            var isFree = isNew && await Accounts.Find(transaction, nick) == null;
            if (isFree && limits.Allows(Scripts.ChangeNick, account)) account = await Accounts.Rename(transaction, account, nick);
            return Info(account, await accounts.Logins.Begin(transaction, account, secret));
        }));
    }

    private async Task<ScriptReply> Open(ScriptCall call, Account found, string password)
    {
        var about = $"password {found.Id}";
        if (!tries.MayTry(about, call.From)) return ScriptReply.TooOften;
        if (password.Length > TextRules.LongestPassword) return Answers.WrongPassword;
        if (await accounts.PrintOf(found, password, call.From) is not { } print) return Answers.WrongPassword;
        tries.Forgive(about, call.From);
        // Each new secret leaves the one before it behind for an hour, and the next sign-in looks through them all. So there is a limit.
        if (!limits.Allows(call.Script, found, call.From)) return ScriptReply.TooOften;
        return await database.Write<ScriptReply>(async transaction =>
        {
            // Others may have been answered since it was found right.
            if (await Accounts.Again(transaction, found) is not { } account) return Answers.WrongPassword;
            var current = await transaction.Row<string>("SELECT password_print FROM account WHERE id = @Id", account);
            if (current != print) return Answers.WrongPassword;
            if (account.Banned) return Answers.Banned;
            return Info(account, await accounts.Logins.Begin(transaction, account));
        });
    }

    /// <summary>Opens nothing by a public id: the service has confirmed him a moment ago, and that counts once.</summary>
    private Task<ScriptReply> OpenByService(ScriptCall call) => database.Write<ScriptReply>(async transaction =>
    {
        if (await SignInScripts.Confirmed(transaction, call["sid"]) is not { } id) return Answers.NoSuchSocialId;
        var account = await transaction.Row(
            $"SELECT {Account.Columns} FROM account WHERE social_kind = @kind AND social_id = @id" + transaction.ForChange,
            new { kind = call.Whole("acty"), id }, Account.Read);
        if (account == null) return Answers.NoSuchSocialId;
        if (account.Banned) return Answers.Banned;
        await SignInScripts.Forget(transaction, call["sid"]);
        return Info(account, await accounts.Logins.Begin(transaction, account));
    });

    private static ScriptReply Info(Account account, MachineSecret secret) =>
        $"{Answers.Info} {account.Nick} {secret.Text} {account.Mail}".TrimEnd();
}
