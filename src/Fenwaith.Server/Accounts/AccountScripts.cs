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
        if (await accounts.Find(nick) is not { } account) return Answers.NoSuchNick;
        if (account.Banned) return Answers.Banned;
        if (call.Find("psw") is { Length: > 0 } password) return await Open(call, account, password);
        var secret = accounts.Logins.SecretOf(account);
        if (secret == null || secret.Cipher.Decipher(call.Raw("nickcrypt")) != nick) return await Explain(account, call["sid"]);
        if (nick != account.Nick) return Info(account, secret); // he was renamed elsewhere, or has written himself in another way
        // Another machine may have signed in meanwhile.
        var isStillIn = await database.Write(transaction => transaction.Do(
            "UPDATE account SET synced = 0, last_seen = @now WHERE id = @Id AND login = @Login",
            new { now = Times.Now, account.Id, account.Login })) == 1;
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

    /// <param name="password">Or the secret that the machine had, when it takes over again, or when the server has lost its key.</param>
    private async Task<ScriptReply> Open(ScriptCall call, Account account, string password)
    {
        if (MachineSecret.Read(password) is { } former)
        {
            return await Begin(call, account, former: former, isStillRight: async (transaction, current) =>
                current.Login == former.Name || await Logins.MayReturn(transaction, current, former.Name) == 1);
        }
        var about = $"password {account.Id}";
        if (!tries.MayTry(about, call.From)) return ScriptReply.TooOften;
        if (password.Length > TextRules.LongestPassword) return Answers.WrongPassword;
        if (await accounts.PrintOf(account, password, call.From) is not { } print) return Answers.WrongPassword;
        tries.Forgive(about, call.From);
        return await Begin(call, account, async (transaction, current) =>
            await transaction.Row<string>("SELECT password_print FROM account WHERE id = @Id", current) == print);
    }

    /// <summary>
    /// Each new secret leaves the one before it behind for an hour,
    /// and the next sign-in looks through them all. So there is a limit.
    /// </summary>
    /// <param name="isStillRight">Asked once more where nobody else can change the account any more.</param>
    private async Task<ScriptReply> Begin(
        ScriptCall call, Account found, Func<Transaction, Account, Task<bool>> isStillRight, MachineSecret? former = null)
    {
        if (!limits.Allows(call.Script, found, call.From)) return ScriptReply.TooOften;
        return await database.Write<ScriptReply>(async transaction =>
        {
            if (await Accounts.Again(transaction, found) is not { } account) return Answers.WrongPassword;
            if (!await isStillRight(transaction, account)) return Answers.WrongPassword;
            if (account.Banned) return Answers.Banned;
            return Info(account, await accounts.Logins.Begin(transaction, account, former));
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
