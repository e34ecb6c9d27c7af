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
    Accounts accounts, Database database, Outbox outbox, GuessLimiter guessLimiter, TimeProvider timeProvider)
{
    private const int CodeLifetimeSeconds = 3600;
    private const int CodeLength = 10;

    /// <summary>The characters that codes consist of, without letters and digits that look alike.</summary>
    private const string CodeCharacters = "abcdefghjkmnpqrstuvwxyz23456789";

    /// <summary>
    /// Allows three emails an hour per account, and three from one network to the same mailbox. Otherwise, somebody could flood a mailbox
    /// through this server.
    /// </summary>
    private readonly GuessLimiter _mailLimiter = CreateHourlyLimiter(3, timeProvider);

    /// <summary>Allows thirty emails an hour per network, because a whole school may share one.</summary>
    private readonly GuessLimiter _networkMailLimiter = CreateHourlyLimiter(30, timeProvider);

    /// <summary>
    /// Limits how often a client can guess a player's email address. These guesses are counted separately from wrong passwords, because
    /// honest players with several addresses may try them all.
    /// </summary>
    private readonly GuessLimiter _addressGuessLimiter = new(timeProvider) { FreeAttempts = 20 };

    public void RegisterHandlers(ScriptRouter scripts)
    {
        scripts.Handle(Scripts.ChangePassword, ChangePassword);
        scripts.Handle(Scripts.ChangeEmail, async call =>
            TextRules.IsMail(call["nmail"]) ? await SetMail(call, call["nmail"]) : Replies.False);
        scripts.Handle(Scripts.ChangeNick, call =>
            call.WriteLocked(database, (transaction, sender) => ChangeNick(transaction, sender, call)));
        scripts.Handle(Scripts.SendUserInfo, SendAccountInfo);
        scripts.Handle(Scripts.ForgotPassword, ResetPassword);
        scripts.Handle(Scripts.MigrateToGoogle, call =>
            call.WriteLocked(database, (transaction, sender) => LinkService(transaction, sender, call)));
    }

    private async Task<ScriptReply> ChangePassword(ScriptCall call)
    {
        if (!TextRules.IsPassword(call["npsw"])) return Replies.False;
        var passwordHash = await Passwords.HashPassword(call["npsw"], call.SenderAddress);
        return await call.Write(database, async (transaction, sender) =>
        {
            await Accounts.SetPassword(transaction, sender, passwordHash);
            return Replies.Ok;
        });
    }

    private async Task<ScriptReply> SendAccountInfo(ScriptCall call)
    {
        if (!TextRules.IsMail(call["mail"])) return Replies.False;
        var reply = await SetMail(call, call["mail"]);
        if (reply != Replies.Ok) return reply;
        if (!MaySendMail(call, call.Sender, call["mail"])) return "";
        outbox.SendMail(call["mail"], $"""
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
        if (await accounts.FindByNick(call["ni"]) is not { Mail: { Length: > 0 } mail } account) return Replies.False;
        var limiterKey = $"{account.Id}";
        // Without a limit, somebody could find out the player's address by trying a long list.
        if (!_addressGuessLimiter.TryStartAttempt(limiterKey, call.SenderAddress)) return ScriptReply.TooManyRequests;
        if (Cipher.FromPassword(mail).Decrypt(call.GetRawValue("mail")) != mail) return Replies.False;
        _addressGuessLimiter.Reset(limiterKey, call.SenderAddress);
        return call.FindValue("code") is { Length: > 0 } code ? await ResetWithCode(call, account, code) : await SendCode(call, account);
    }

    /// <summary>Links the player's account at another service, so that the player can sign in with it.</summary>
    private static async Task<ScriptReply> LinkService(Transaction transaction, Account sender, ScriptCall call)
    {
        if (await SignInScripts.FindConfirmedId(transaction, call["goog"]) is not { } id) return ScriptCall.CreateRefusal(call.Script);
        var kind = call.GetInteger("acty");
        var ownerNick = await transaction.QueryFirst<string?>(
            "SELECT nick FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
        if (ownerNick != null && ownerNick != sender.Nick) return $"{Replies.False} {ownerNick}";
        await transaction.Execute("UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
            new { kind, id, name = call.GetSanitizedValue("sNick"), account = sender.Id });
        await SignInScripts.DeleteConfirmation(transaction, call["goog"]);
        return Replies.Ok;
    }

    private Task<ScriptReply> SetMail(ScriptCall call, string mail) => call.Write(database, async (transaction, sender) =>
        await Accounts.SetMail(transaction, sender, mail) ? Replies.Ok : Replies.False);

    /// <summary>
    /// Whether the limits allow another email. The network's limit is checked last, so that emails that aren't sent don't count against
    /// other players of that network.
    /// </summary>
    private bool MaySendMail(ScriptCall call, Account account, string mail) => _mailLimiter.TryStartAttempt($"of {account.Id}", IPAddress.None)
        && _mailLimiter.TryStartAttempt($"to {GetMailbox(mail)}", call.SenderAddress)
        && _networkMailLimiter.TryStartAttempt($"{GuessLimiter.GetNetwork(call.SenderAddress)}", IPAddress.None);

    /// <summary>
    /// Returns the mailbox that an email address belongs to. The same mailbox can have many addresses, with quotes or dots, or with any
    /// word after a plus sign.
    /// </summary>
    private static string GetMailbox(string mail)
    {
        var atIndex = mail.LastIndexOf('@');
        var userName = mail[..atIndex].Split('+')[0].Where(static character => character is not ('"' or '\\' or '.'));
        return (string.Concat(userName) + mail[atIndex..]).ToLowerInvariant();
    }

    private static GuessLimiter CreateHourlyLimiter(int maxPerHour, TimeProvider timeProvider) => new(timeProvider)
    {
        FreeAttempts = maxPerHour,
        FirstWait = TimeSpan.FromHours(1),
        MaxWait = TimeSpan.FromHours(1),
    };

    private async Task<ScriptReply> SendCode(ScriptCall call, Account account)
    {
        if (!MaySendMail(call, account, account.Mail)) return ScriptReply.TooManyRequests;
        var code = RandomNumberGenerator.GetString(CodeCharacters, CodeLength);
        var codeHash = await Passwords.HashPassword(code, call.SenderAddress);
        await database.Write(transaction => transaction.Execute(
            "UPDATE account SET code_print = @print, code_at = @Now WHERE id = @Id", new { print = codeHash, Timestamps.Now, account.Id }));
        outbox.SendMail(account.Mail, $"""
            Your name in Fenwaith is {account.Nick}, and this is your code:
            Ваше имя в Fenwaith — {account.Nick}, а это ваш код:

                {code}

            Type it into the game within an hour, together with a new password. If you haven't asked for it, you don't need to do anything: your password stays as it is.

            Введите его в игре в течение часа вместе с новым паролем. Если вы его не запрашивали, ничего делать не нужно: пароль останется прежним.
            """);
        return Replies.Ok;
    }

    private async Task<ScriptReply> ResetWithCode(ScriptCall call, Account account, string code)
    {
        if (!TextRules.IsPassword(call.FindValue("psw"))) return Replies.False;
        var limiterKey = $"code {account.Id}";
        if (!guessLimiter.TryStartAttempt(limiterKey, call.SenderAddress)) return ScriptReply.TooManyRequests;
        var codeHash = await database.Read(transaction => transaction.QueryFirst<string>(
            "SELECT code_print FROM account WHERE id = @Id AND code_at > @since",
            new { account.Id, since = Timestamps.Now - CodeLifetimeSeconds }));
        var isCorrect = code.Length <= CodeLength && codeHash != null && await Passwords.VerifyPassword(codeHash, code, call.SenderAddress);
        if (!isCorrect) return Replies.WrongPassword;
        guessLimiter.Reset(limiterKey, call.SenderAddress);
        var passwordHash = await Passwords.HashPassword(call["psw"], call.SenderAddress);
        return await database.Write<ScriptReply>(async transaction =>
        {
            // The code can only be used once, and another request may have just used it.
            var changedRows = await transaction.Execute(
                "UPDATE account SET code_print = '' WHERE id = @Id AND code_print = @print", new { account.Id, print = codeHash });
            if (changedRows == 0) return Replies.WrongPassword;
            await Accounts.SetPassword(transaction, account, passwordHash);
            return Replies.Ok;
        });
    }

    /// <summary>Changes the player's name. The first change is free, and each later one costs coins.</summary>
    private static async Task<ScriptReply> ChangeNick(Transaction transaction, Account sender, ScriptCall call)
    {
        var nick = call["nnick"];
        var isFree = call["free"] == "1";
        if (!TextRules.IsNewNick(nick)) return Replies.False;
        if (Accounts.GetNameKey(nick) == Accounts.GetNameKey(sender.Nick))
        {
            // The player already has this name. Either only capital letters change, or the game has repeated its request.
            await transaction.Execute("UPDATE account SET nick = @nick WHERE id = @Id", new { nick, sender.Id });
            return Replies.Ok;
        }
        if (isFree && sender.FreeNickUsed) return Replies.NickChangeCosts;
        var profile = await Profiles.LoadProfile(transaction, sender);
        if (!isFree && (profile == null || profile.GetInteger(ProfileKeys.Coins) < Scripts.NickChangePrice)) return Replies.False;
        if (await Accounts.FindByNick(transaction, nick) is { } otherAccount && otherAccount.Id != sender.Id) return Replies.False;
        await Accounts.RenameAccount(transaction, sender, nick);
        if (profile == null) return Replies.Ok;
        profile[ProfileKeys.PlayerName] = nick;
        profile[ProfileKeys.IsFreeNickChange] = "1";
        if (!isFree) profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - Scripts.NickChangePrice);
        await Profiles.SaveProfile(transaction, sender, profile);
        return Replies.Ok;
    }
}
