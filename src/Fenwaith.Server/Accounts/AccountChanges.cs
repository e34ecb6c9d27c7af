using System.Net;
using System.Security.Cryptography;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Server;

/// <summary>
/// Changes an account's name, password, email address and linked service. Each request must come from the device that is signed in, or
/// contain a code that was sent to the account's email address.
/// </summary>
internal sealed class AccountChanges(
    Accounts accounts, Database database, Outbox outbox, GuessLimiter tries, TimeProvider time)
{
    private const int CodeSeconds = 3600;
    private const int CodeLength = 10;

    /// <summary>The characters that codes consist of, without letters and digits that look alike.</summary>
    private const string CodeLetters = "abcdefghjkmnpqrstuvwxyz23456789";

    /// <summary>
    /// Allows three emails an hour per account, and three from one network to the same mailbox. Otherwise, somebody could flood a mailbox
    /// through this server.
    /// </summary>
    private readonly GuessLimiter _mailLimiter = CreateHourlyLimiter(3, time);

    /// <summary>Allows thirty emails an hour per network, because a whole school may share one.</summary>
    private readonly GuessLimiter _networkMailLimiter = CreateHourlyLimiter(30, time);

    /// <summary>
    /// Limits how often a client can guess a player's email address. These guesses are counted separately from wrong passwords, because
    /// honest players with several addresses may try them all.
    /// </summary>
    private readonly GuessLimiter _addressGuessLimiter = new(time) { FreeTries = 20 };

    public void Map(ScriptMap scripts)
    {
        scripts.Handle(Scripts.ChangePassword, ChangePassword);
        scripts.Handle(Scripts.ChangeEmail, async call =>
            TextRules.IsMail(call["nmail"]) ? await SetMail(call, call["nmail"]) : Answers.False);
        scripts.Handle(Scripts.ChangeNick, call =>
            call.WriteLocked(database, (transaction, sender) => ChangeNick(transaction, sender, call)));
        scripts.Handle(Scripts.SendUserInfo, SendInfo);
        scripts.Handle(Scripts.ForgotPassword, ResetPassword);
        scripts.Handle(Scripts.MigrateToGoogle, call =>
            call.WriteLocked(database, (transaction, sender) => LinkService(transaction, sender, call)));
    }

    private async Task<ScriptReply> ChangePassword(ScriptCall call)
    {
        if (!TextRules.IsPassword(call["npsw"])) return Answers.False;
        var print = await Passwords.Hash(call["npsw"], call.From);
        return await call.Write(database, async (transaction, sender) =>
        {
            await Accounts.SetPassword(transaction, sender, print);
            return Answers.Ok;
        });
    }

    private async Task<ScriptReply> SendInfo(ScriptCall call)
    {
        if (!TextRules.IsMail(call["mail"])) return Answers.False;
        var reply = await SetMail(call, call["mail"]);
        if (reply != Answers.Ok) return reply;
        if (!MaySendMail(call, call.Sender, call["mail"])) return "";
        outbox.Send(call["mail"], $"""
            You are {call.Sender.Nick} in Fenwaith, and this address belongs to your account.

            To play on another computer, sign in there with this name and your password. If you have none yet, or forget it, the game will send you a code.

            Ваше имя в Fenwaith — {call.Sender.Nick}, и этот адрес привязан к вашему аккаунту.

            Чтобы играть на другом компьютере, войдите там с этим именем и своим паролем. Если пароля ещё нет или вы его забудете, игра пришлёт вам код.
            """);
        return "";
    }

    /// <summary>
    /// Resets a forgotten password. The first request sends a code by email, and the second sets a new password with that code.
    /// </summary>
    private async Task<ScriptReply> ResetPassword(ScriptCall call)
    {
        // The game encrypts the email address with itself as the key, so the sender must know it. The code is only sent to this address.
        if (await accounts.Find(call["ni"]) is not { Mail: { Length: > 0 } mail } account) return Answers.False;
        var about = $"{account.Id}";
        // Without a limit, somebody could find out the player's address by trying a long list.
        if (!_addressGuessLimiter.MayTry(about, call.From)) return ScriptReply.TooOften;
        if (Cipher.FromPassword(mail).Decrypt(call.GetRaw("mail")) != mail) return Answers.False;
        _addressGuessLimiter.Reset(about, call.From);
        return call.Find("code") is { Length: > 0 } code ? await ResetWithCode(call, account, code) : await SendCode(call, account);
    }

    /// <summary>Links the player's account at another service, so that the player can sign in with it.</summary>
    private static async Task<ScriptReply> LinkService(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await SignInScripts.FindConfirmedId(transaction, call["goog"]) is not { } id) return ScriptCall.Refuse(call.Script);
        var kind = call.GetInteger("acty");
        var owner = await transaction.QueryFirst<string?>(
            "SELECT nick FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
        if (owner != null && owner != sender.Nick) return $"{Answers.False} {owner}";
        await transaction.Execute("UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
            new { kind, id, name = call.GetSanitized("sNick"), account = sender.Id });
        await SignInScripts.DeleteConfirmation(transaction, call["goog"]);
        return Answers.Ok;
    }

    private Task<ScriptReply> SetMail(ScriptCall call, string mail) => call.Write(database, async (transaction, sender) =>
        await Accounts.SetMail(transaction, sender, mail) ? Answers.Ok : Answers.False);

    /// <summary>
    /// Whether the limits allow another email. The network's limit is checked last, so that emails that aren't sent don't count against
    /// other players of that network.
    /// </summary>
    private bool MaySendMail(ScriptCall call, Account account, string mail) => _mailLimiter.MayTry($"of {account.Id}", IPAddress.None)
        && _mailLimiter.MayTry($"to {MailboxOf(mail)}", call.From)
        && _networkMailLimiter.MayTry($"{GuessLimiter.GetNetwork(call.From)}", IPAddress.None);

    /// <summary>
    /// Returns the mailbox that an email address belongs to. The same mailbox can have many addresses, with quotes or dots, or with any
    /// word after a plus sign.
    /// </summary>
    private static string MailboxOf(string mail)
    {
        var at = mail.LastIndexOf('@');
        var user = mail[..at].Split('+')[0].Where(static letter => letter is not ('"' or '\\' or '.'));
        return (string.Concat(user) + mail[at..]).ToLowerInvariant();
    }

    private static GuessLimiter CreateHourlyLimiter(int most, TimeProvider time) => new(time)
    {
        FreeTries = most,
        FirstWait = TimeSpan.FromHours(1),
        LongestWait = TimeSpan.FromHours(1),
    };

    private async Task<ScriptReply> SendCode(ScriptCall call, Account account)
    {
        if (!MaySendMail(call, account, account.Mail)) return ScriptReply.TooOften;
        var code = RandomNumberGenerator.GetString(CodeLetters, CodeLength);
        var print = await Passwords.Hash(code, call.From);
        await database.Write(transaction => transaction.Execute(
            "UPDATE account SET code_print = @print, code_at = @Now WHERE id = @Id", new { print, Times.Now, account.Id }));
        outbox.Send(account.Mail, $"""
            Your name in Fenwaith is {account.Nick}, and this is your code:
            Ваше имя в Fenwaith — {account.Nick}, а это ваш код:

                {code}

            Type it into the game within an hour, together with a new password. If you haven't asked for it, you don't need to do anything: your password stays as it is.

            Введите его в игре в течение часа вместе с новым паролем. Если вы его не запрашивали, ничего делать не нужно: пароль останется прежним.
            """);
        return Answers.Ok;
    }

    private async Task<ScriptReply> ResetWithCode(ScriptCall call, Account account, string code)
    {
        if (!TextRules.IsPassword(call.Find("psw"))) return Answers.False;
        var about = $"code {account.Id}";
        if (!tries.MayTry(about, call.From)) return ScriptReply.TooOften;
        var print = await database.Read(transaction => transaction.QueryFirst<string>(
            "SELECT code_print FROM account WHERE id = @Id AND code_at > @since",
            new { account.Id, since = Times.Now - CodeSeconds }));
        var isRight = code.Length <= CodeLength && print != null && await Passwords.Verify(print, code, call.From);
        if (!isRight) return Answers.WrongPassword;
        tries.Reset(about, call.From);
        var password = await Passwords.Hash(call["psw"], call.From);
        return await database.Write<ScriptReply>(async transaction =>
        {
            // The code can only be used once, and another request may have just used it.
            var used = await transaction.Execute(
                "UPDATE account SET code_print = '' WHERE id = @Id AND code_print = @print", new { account.Id, print });
            if (used == 0) return Answers.WrongPassword;
            await Accounts.SetPassword(transaction, account, password);
            return Answers.Ok;
        });
    }

    /// <summary>Changes the player's name. The first change is free, and each later one costs coins.</summary>
    private static async Task<ScriptReply> ChangeNick(Transaction transaction, Account sender, ScriptCall call)
    {
        var nick = call["nnick"];
        var isFree = call["free"] == "1";
        if (!TextRules.IsNewNick(nick)) return Answers.False;
        if (Accounts.GetNameKey(nick) == Accounts.GetNameKey(sender.Nick))
        {
            // The player already has this name. Either only capital letters change, or the game has repeated its request.
            await transaction.Execute("UPDATE account SET nick = @nick WHERE id = @Id", new { nick, sender.Id });
            return Answers.Ok;
        }
        if (isFree && sender.FreeNickUsed) return Answers.NickChangeCosts;
        var profile = await Profiles.Load(transaction, sender);
        if (!isFree && (profile == null || profile.GetInteger(ProfileKeys.Coins) < Scripts.NickChangePrice)) return Answers.False;
        if (await Accounts.Find(transaction, nick) is { } other && other.Id != sender.Id) return Answers.False;
        await Accounts.Rename(transaction, sender, nick);
        if (profile == null) return Answers.Ok;
        profile[ProfileKeys.PlayerName] = nick;
        profile[ProfileKeys.IsFreeNickChange] = "1";
        if (!isFree) profile.Set(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - Scripts.NickChangePrice);
        await Profiles.Save(transaction, sender, profile);
        return Answers.Ok;
    }
}
