using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>Changes what an account is called and opened with. All of it is enciphered with the old password, so only the owner can ask.</summary>
internal static class AccountChanges
{
    public static void Map(ScriptMap scripts, Accounts accounts, Database database, Outbox outbox)
    {
        scripts.Answer(Scripts.ChangePassword, async call =>
            TextRules.IsPassword(call["npsw"]) && await accounts.SetPassword(call.Sender, call["npsw"]) ? Answers.Ok : Answers.False);
        scripts.Answer(Scripts.ChangeEmail, async call => TextRules.IsMail(call["nmail"])
            && await database.Write(transaction => Accounts.SetMail(transaction, call.Sender, call["nmail"])) ? Answers.Ok : Answers.False);
        scripts.Answer(Scripts.ChangeNick, call => ChangeNick(call, database));
        scripts.Answer(Scripts.SendUserInfo, async call =>
        {
            if (!TextRules.IsMail(call["mail"])) return "";
            await database.Write(transaction => Accounts.SetMail(transaction, call.Sender, call["mail"]));
            outbox.Send(call["mail"], $"Name: {call.Sender.Nick}\nPassword: {accounts.PasswordOf(call.Sender)}");
            return "";
        });
        scripts.Answer(Scripts.ForgotPassword, async call =>
        {
            // The mail is its own key: whoever knows it gets the letter, and only there.
            if (await accounts.Find(call["ni"]) is not { Mail: { Length: > 0 } mail } account) return Answers.False;
            if (Cipher.Of(mail).Decipher(call.Raw("mail")) != mail) return Answers.False;
            outbox.Send(mail, $"Name: {account.Nick}\nPassword: {accounts.PasswordOf(account)}");
            return Answers.Ok;
        });
        scripts.Answer(Scripts.MigrateToGoogle, call => database.Write<ScriptReply>(async transaction =>
        {
            if (await SignInScripts.Confirmed(transaction, call["goog"]) is not { } id) return ScriptCall.Refuse(call.Script);
            var kind = call.Whole("acty");
            var taken = await transaction.Row<long?>("SELECT id FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
            if (taken != null && taken != call.Sender.Id) return Answers.False;
            await transaction.Do("UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
                new { kind, id, name = call.Kept("sNick"), account = call.Sender.Id });
            return Answers.Ok;
        }));
    }

    /// <summary>The first new name is free, each later one is paid with coins.</summary>
    private static Task<ScriptReply> ChangeNick(ScriptCall call, Database database) => database.Write<ScriptReply>(async transaction =>
    {
        var (nick, isFree) = (call["nnick"], call["free"] == "1");
        if (!TextRules.IsNewNick(nick) || isFree && call.Sender.FreeNickUsed) return Answers.False;
        var profile = await Profiles.Load(transaction, call.Sender);
        if (!isFree && (profile == null || profile.Whole(ProfileKeys.Coins) < Scripts.NickPrice)) return Answers.False;
        if (await Accounts.Find(transaction, nick) is { } other && other.Id != call.Sender.Id) return Answers.False;
        await transaction.Do("INSERT INTO former_nick (nick_key, account_id) VALUES (@key, @Id) ON CONFLICT DO NOTHING",
            new { key = Accounts.KeyOf(call.Sender.Nick), call.Sender.Id });
        await transaction.Do("UPDATE account SET nick = @nick, nick_key = @key, free_nick_used = 1 WHERE id = @Id",
            new { nick, key = Accounts.KeyOf(nick), call.Sender.Id });
        if (profile == null) return Answers.Ok;
        (profile[ProfileKeys.PlayerName], profile[ProfileKeys.IsFreeNickChange]) = (nick, "1");
        if (!isFree) profile.Set(ProfileKeys.Coins, profile.Whole(ProfileKeys.Coins) - Scripts.NickPrice);
        await Profiles.Save(transaction, call.Sender, profile);
        return Answers.Ok;
    });
}
