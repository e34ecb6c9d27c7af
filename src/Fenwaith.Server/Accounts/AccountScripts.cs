using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Creates accounts and signs players in. After a sign-in with a password or with another service, the player's device gets its own secret,
/// which identifies it from then on. <see cref="AccountChanges"/> handles changes to an account.
/// </summary>
internal sealed class AccountScripts(Accounts accounts, Database database, GuessLimiter tries, Limits limits)
{
    public void Map(ScriptMap scripts)
    {
        scripts.Handle(Scripts.IsExistNick, async call => await accounts.Find(call["nick"]) == null ? Answers.False : Answers.True);
        scripts.Handle(Scripts.CreateAccount, async call =>
        {
            var (nick, password) = (call["ni"], call["psw"]);
            var isAllowed = TextRules.IsNewNick(nick) && TextRules.IsPassword(password);
            return isAllowed && await accounts.Create(nick, password, call.From) ? Answers.True : Answers.False;
        });
        scripts.Handle(Scripts.LogIn, LogIn);
    }

    private async Task<ScriptReply> LogIn(ScriptCall call)
    {
        var isNumber = int.TryParse(call["ver"], NumberStyles.None, CultureInfo.InvariantCulture, out var version);
        if (!isNumber || version < Accounts.OldestVersion) return Answers.VersionTooOld;
        if (call["ni"] is not { Length: > 0 } nick) return await SignInWithService(call);
        if (DeviceSecret.Read(call.Find("psw")) is { } former) return await SignInWithSecret(call, nick, former);
        // If the name is unknown, reply "WRONG PASSWORD" to a device that was signed in. The device then sends its secret, which finds the
        // account even if a restored backup doesn't have the player's new name.
        var hasSecret = call.Find("sid") is { Length: > 0 };
        if (await accounts.Find(nick) is not { } account) return hasSecret ? Answers.WrongPassword : Answers.NoSuchNick;
        if (account.Banned) return Answers.Banned;
        if (call.Find("psw") is { Length: > 0 } password) return await SignInWithPassword(call, account, password);
        var secret = accounts.Logins.GetSecret(account);
        if (secret == null || secret.Cipher.Decrypt(call.GetRaw("nickcrypt")) != nick)
            return await ExplainSignOut(account, call["sid"]);
        if (nick != account.Nick) return Info(account, secret); // the player was renamed, or typed the name with other capitals
        // Another device may have signed in since the account was loaded.
        var isStillIn = await limits.RunQueued(account, call.From, () => database.Write(transaction => transaction.Execute(
            "UPDATE account SET synced = 0, last_seen = @now WHERE id = @Id AND login = @Login",
            new { now = Times.Now, account.Id, account.Login }))) == 1;
        return isStillIn ? Answers.Ok : await ExplainSignOut(account, call["sid"]);
    }

    /// <summary>Tells a device why it is no longer signed in.</summary>
    private async Task<ScriptReply> ExplainSignOut(Account account, string login)
    {
        if (login == "") return Answers.VersionTooOld; // this is an older version of the game, which has no device secrets
        return await database.Read(transaction => Logins.MayReturn(transaction, account, login)) switch
        {
            1 => Answers.SignedInElsewhere,
            0 => Answers.PasswordChanged,
            _ => Answers.WrongPassword,
        };
    }

    /// <summary>
    /// Signs a device in with the secret that it already has. This happens when the player returns from another device, when the server has
    /// lost its key, or when it was restored from a backup. The backup may not have a new name that the player has paid for, so the player
    /// keeps that name if nobody else has it. Cheaters gain nothing from this, because a modified game can give itself coins anyway.
    /// </summary>
    private async Task<ScriptReply> SignInWithSecret(ScriptCall call, string nick, DeviceSecret secret)
    {
        if (await database.Read(transaction => accounts.Logins.FindOwner(transaction, secret)) is not { } owner)
            return await accounts.Find(nick) == null ? Answers.NoSuchNick : Answers.WrongPassword;
        if (!limits.Allows(call.Script, owner, call.From)) return ScriptReply.TooOften;
        var isNew = TextRules.IsNewNick(nick) && await accounts.Find(nick) == null;
        return await limits.RunQueued(owner, call.From, () => database.Write<ScriptReply>(async transaction =>
        {
            if (isNew) await transaction.LockGlobally(); // another player may take this name now
            await Accounts.Reload(transaction, owner); // waits for a running password change, so that the next query sees its result
            if (await accounts.Logins.FindOwner(transaction, secret) is not { } account) return Answers.WrongPassword;
            if (account.Banned) return Answers.Banned;
            var isFree = isNew && await Accounts.Find(transaction, nick) == null;
            if (isFree && limits.Allows(Scripts.ChangeNick, account))
                account = await Accounts.Rename(transaction, account, nick);
            return Info(account, await accounts.Logins.Begin(transaction, account, secret));
        }));
    }

    private async Task<ScriptReply> SignInWithPassword(ScriptCall call, Account found, string password)
    {
        var about = $"password {found.Id}";
        if (!tries.MayTry(about, call.From)) return ScriptReply.TooOften;
        if (password.Length > TextRules.LongestPassword) return Answers.WrongPassword;
        if (await accounts.VerifyPassword(found, password, call.From) is not { } print) return Answers.WrongPassword;
        tries.Reset(about, call.From);
        // Limit the number of new secrets: the previous one stays in the database for an hour, and every sign-in searches all of them.
        if (!limits.Allows(call.Script, found, call.From)) return ScriptReply.TooOften;
        return await database.Write<ScriptReply>(async transaction =>
        {
            // Another request may have changed the account since the password was checked.
            if (await Accounts.Reload(transaction, found) is not { } account) return Answers.WrongPassword;
            var current = await transaction.QueryFirst<string>("SELECT password_print FROM account WHERE id = @Id", account);
            if (current != print) return Answers.WrongPassword;
            if (account.Banned) return Answers.Banned;
            return Info(account, await accounts.Logins.Begin(transaction, account));
        });
    }

    /// <summary>
    /// Signs a player in with a confirmation from another service, which can be used once within a few minutes. The player's id at that
    /// service isn't enough, because it is public.
    /// </summary>
    private Task<ScriptReply> SignInWithService(ScriptCall call) => database.Write<ScriptReply>(async transaction =>
    {
        if (await SignInScripts.FindConfirmedId(transaction, call["sid"]) is not { } id) return Answers.NoSuchSocialId;
        var account = await transaction.QueryFirst(
            $"SELECT {Account.Columns} FROM account WHERE social_kind = @kind AND social_id = @id" + transaction.ForUpdate,
            new { kind = call.GetInteger("acty"), id }, Account.Read);
        if (account == null) return Answers.NoSuchSocialId;
        if (account.Banned) return Answers.Banned;
        await SignInScripts.DeleteConfirmation(transaction, call["sid"]);
        return Info(account, await accounts.Logins.Begin(transaction, account));
    });

    private static ScriptReply Info(Account account, DeviceSecret secret) =>
        $"{Answers.Info} {account.Nick} {secret.Text} {account.Mail}".TrimEnd();
}
