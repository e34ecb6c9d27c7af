using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Making accounts and signing in. Changes of an account are in AccountChanges.cs.</summary>
internal static class AccountScripts
{
    /// <summary>From here on each further try has to wait longer.</summary>
    private const int FreeTries = 5;
    private const int MostSecondsToWait = 10, SecondsToForget = 900;

    public static void Map(ScriptMap scripts, Accounts accounts, Database database)
    {
        scripts.Answer(Scripts.IsExistNick, async call => await accounts.Find(call["nick"]) == null ? Answers.False : Answers.True);
        scripts.Answer(Scripts.CreateAccount, async call =>
        {
            var (nick, password) = (call["ni"], call["psw"]);
            return TextRules.IsNewNick(nick) && TextRules.IsPassword(password) && await accounts.Create(nick, password) ? Answers.True : Answers.False;
        });
        scripts.Answer(Scripts.LogIn, call => LogIn(call, accounts, database));
    }

    /// <summary>Opens nothing by a public id: the service has confirmed him a moment ago.</summary>
    private static async Task<ScriptReply> FindByService(ScriptCall call, Accounts accounts, Database database)
    {
        var account = await database.Read(async transaction => await SignInScripts.Confirmed(transaction, call["sid"]) is { } id ? await transaction.Row(
            $"SELECT {Account.Columns} FROM account WHERE social_kind = @kind AND social_id = @id", new { kind = call.Whole("acty"), id }, Account.Read) : null);
        return account == null ? Answers.NoSuchSocialId : account.Banned ? Answers.Banned : $"{Answers.Info} {account.Nick} {accounts.PasswordOf(account)}";
    }

    private static async Task<ScriptReply> LogIn(ScriptCall call, Accounts accounts, Database database)
    {
        if (!int.TryParse(call["ver"], NumberStyles.None, CultureInfo.InvariantCulture, out var version) || version < Accounts.OldestVersion) return Answers.TooOld;
        if (call["ni"] is not { Length: > 0 } nick) return await FindByService(call, accounts, database);
        if (await accounts.Find(nick) is not { } account) return Answers.NoSuchNick;
        if (account.Banned) return Answers.Banned;
        var now = Times.Now;
        var tries = now - account.WrongPasswordAt < SecondsToForget ? account.WrongPasswords : 0;
        if (tries >= FreeTries) await Task.Delay(TimeSpan.FromSeconds(Math.Min(tries - FreeTries + 1, MostSecondsToWait)));
        if (accounts.CipherOf(account).Decipher(call.Raw("nickcrypt")) != nick)
        {
            await database.Write(transaction => transaction.Do(
                "UPDATE account SET wrong_passwords = @tries, wrong_password_at = @now WHERE id = @Id", new { tries = tries + 1, now, account.Id }));
            return Answers.WrongPassword;
        }
        if (Accounts.KeyOf(nick) != Accounts.KeyOf(account.Nick)) // he was renamed elsewhere
            return $"{Answers.Info} {account.Nick} {accounts.PasswordOf(account)}";
        await database.Write(transaction => transaction.Do(
            "UPDATE account SET wrong_passwords = 0, synced = 0, last_seen = @now WHERE id = @Id", new { now, account.Id }));
        return Answers.Ok;
    }
}
