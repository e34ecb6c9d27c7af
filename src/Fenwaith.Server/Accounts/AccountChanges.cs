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

    public void RegisterHandlers(EndpointRouter endpoints)
    {
        endpoints.Handle(Endpoints.ChangePassword, ChangePassword);
        endpoints.Handle(Endpoints.ChangeEmail, async request =>
            TextRules.IsMail(request["nmail"]) ? await SetMail(request, request["nmail"]) : Replies.False);
        endpoints.Handle(Endpoints.ChangeNick, request =>
            request.WriteLocked(database, (transaction, sender) => ChangeNick(transaction, sender, request)));
        endpoints.Handle(Endpoints.SendUserInfo, SendAccountInfo);
        endpoints.Handle(Endpoints.ForgotPassword, ResetPassword);
        endpoints.Handle(Endpoints.MigrateToGoogle, request =>
            request.WriteLocked(database, (transaction, sender) => LinkService(transaction, sender, request)));
    }

    private async Task<EndpointReply> ChangePassword(EndpointRequest request)
    {
        if (!TextRules.IsPassword(request["npsw"])) return Replies.False;
        var passwordHash = await Passwords.HashPassword(request["npsw"], request.SenderAddress);
        return await request.Write(database, async (transaction, sender) =>
        {
            await Accounts.SetPassword(transaction, sender, passwordHash);
            return Replies.Ok;
        });
    }

    private async Task<EndpointReply> SendAccountInfo(EndpointRequest request)
    {
        if (!TextRules.IsMail(request["mail"])) return Replies.False;
        var reply = await SetMail(request, request["mail"]);
        if (reply != Replies.Ok) return reply;
        if (!MaySendMail(request, request.Sender, request["mail"])) return "";
        outbox.SendMail(request["mail"], $"""
            Your name in Fenwaith is {request.Sender.Nick}, and this email address is connected to your account.

            To play on another computer, sign in there with this name and your password. If you don't have a password yet or forget it, the game will send you a code.

            Ваше имя в Fenwaith — {request.Sender.Nick}, и этот адрес привязан к вашему аккаунту.

            Чтобы играть на другом компьютере, войдите там с этим именем и своим паролем. Если пароля ещё нет или вы его забудете, игра пришлёт вам код.
            """);
        return "";
    }

    /// <summary>
    /// Resets a forgotten password. The first request sends a code by email, and the second sets a new password with that code.
    /// </summary>
    private async Task<EndpointReply> ResetPassword(EndpointRequest request)
    {
        // The game encrypts the email address with itself as the key, so the sender must know it. The code is only sent to this address.
        if (await accounts.FindByNick(request["ni"]) is not { Mail: { Length: > 0 } mail } account) return Replies.False;
        var limiterKey = $"{account.Id}";
        // Without a limit, somebody could find out the player's address by trying a long list.
        if (!_addressGuessLimiter.TryStartAttempt(limiterKey, request.SenderAddress)) return EndpointReply.TooManyRequests;
        if (Cipher.FromPassword(mail).Decrypt(request.GetRawValue("mail")) != mail) return Replies.False;
        _addressGuessLimiter.Reset(limiterKey, request.SenderAddress);
        return request.FindValue("code") is { Length: > 0 } code
            ? await ResetWithCode(request, account, code)
            : await SendCode(request, account);
    }

    /// <summary>Links the player's account at another service, so that the player can sign in with it.</summary>
    private static async Task<EndpointReply> LinkService(Transaction transaction, Account sender, EndpointRequest request)
    {
        if (await SignInEndpoints.FindConfirmedId(transaction, request["goog"]) is not { } id)
            return EndpointRequest.CreateRefusal(request.Endpoint);
        var kind = request.GetInteger("acty");
        var ownerNick = await transaction.QueryFirst<string?>(
            "SELECT nick FROM account WHERE social_kind = @kind AND social_id = @id", new { kind, id });
        if (ownerNick != null && ownerNick != sender.Nick) return $"{Replies.False} {ownerNick}";
        await transaction.Execute("UPDATE account SET social_kind = @kind, social_id = @id, social_name = @name WHERE id = @account",
            new { kind, id, name = request.GetSanitizedValue("sNick"), account = sender.Id });
        await SignInEndpoints.DeleteConfirmation(transaction, request["goog"]);
        return Replies.Ok;
    }

    private Task<EndpointReply> SetMail(EndpointRequest request, string mail) => request.Write(database, async (transaction, sender) =>
        await Accounts.SetMail(transaction, sender, mail) ? Replies.Ok : Replies.False);

    /// <summary>
    /// Whether the limits allow another email. The network's limit is checked last, so that emails that aren't sent don't count against
    /// other players of that network.
    /// </summary>
    private bool MaySendMail(EndpointRequest request, Account account, string mail) =>
        _mailLimiter.TryStartAttempt($"of {account.Id}", IPAddress.None)
        && _mailLimiter.TryStartAttempt($"to {GetMailbox(mail)}", request.SenderAddress)
        && _networkMailLimiter.TryStartAttempt($"{GuessLimiter.GetNetwork(request.SenderAddress)}", IPAddress.None);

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

    private async Task<EndpointReply> SendCode(EndpointRequest request, Account account)
    {
        if (!MaySendMail(request, account, account.Mail)) return EndpointReply.TooManyRequests;
        var code = RandomNumberGenerator.GetString(CodeCharacters, CodeLength);
        var codeHash = await Passwords.HashPassword(code, request.SenderAddress);
        await database.Write(transaction => transaction.Execute(
            "UPDATE account SET code_print = @print, code_at = @Now WHERE id = @Id", new { print = codeHash, Timestamps.Now, account.Id }));
        outbox.SendMail(account.Mail, $"""
            Your name in Fenwaith is {account.Nick}, and this is your code:
            Ваше имя в Fenwaith — {account.Nick}, а это ваш код:

                {code}

            Enter the code in the game within an hour, along with a new password. If you didn't request a code, you can ignore this email: your password won't change.

            Введите код в игре в течение часа вместе с новым паролем. Если вы его не запрашивали, просто не обращайте внимания на это письмо: пароль останется прежним.
            """);
        return Replies.Ok;
    }

    private async Task<EndpointReply> ResetWithCode(EndpointRequest request, Account account, string code)
    {
        if (!TextRules.IsPassword(request.FindValue("psw"))) return Replies.False;
        var limiterKey = $"code {account.Id}";
        if (!guessLimiter.TryStartAttempt(limiterKey, request.SenderAddress)) return EndpointReply.TooManyRequests;
        var codeHash = await database.Read(transaction => transaction.QueryFirst<string>(
            "SELECT code_print FROM account WHERE id = @Id AND code_at > @since",
            new { account.Id, since = Timestamps.Now - CodeLifetimeSeconds }));
        var isCorrect = code.Length <= CodeLength && codeHash != null
            && await Passwords.VerifyPassword(codeHash, code, request.SenderAddress);
        if (!isCorrect) return Replies.WrongPassword;
        guessLimiter.Reset(limiterKey, request.SenderAddress);
        var passwordHash = await Passwords.HashPassword(request["psw"], request.SenderAddress);
        return await database.Write<EndpointReply>(async transaction =>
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
    private static async Task<EndpointReply> ChangeNick(Transaction transaction, Account sender, EndpointRequest request)
    {
        var nick = request["nnick"];
        var isFree = request["free"] == "1";
        if (!TextRules.IsNewNick(nick)) return Replies.False;
        if (Accounts.GetNameKey(nick) == Accounts.GetNameKey(sender.Nick))
        {
            // The player already has this name. Either only upper and lower case differ, or the game has repeated its request.
            await transaction.Execute("UPDATE account SET nick = @nick WHERE id = @Id", new { nick, sender.Id });
            return Replies.Ok;
        }
        if (isFree && sender.FreeNickUsed) return Replies.NickChangeCostsCoins;
        var profile = await Profiles.LoadProfile(transaction, sender);
        if (!isFree && (profile == null || profile.GetInteger(ProfileKeys.Coins) < Endpoints.NickChangePrice)) return Replies.False;
        if (await Accounts.FindByNick(transaction, nick) is { } otherAccount && otherAccount.Id != sender.Id) return Replies.False;
        await Accounts.RenameAccount(transaction, sender, nick);
        if (profile == null) return Replies.Ok;
        profile[ProfileKeys.PlayerName] = nick;
        profile[ProfileKeys.IsFreeNickChangeKey] = "1";
        if (!isFree) profile.SetInteger(ProfileKeys.Coins, profile.GetInteger(ProfileKeys.Coins) - Endpoints.NickChangePrice);
        await Profiles.SaveProfile(transaction, sender, profile);
        return Replies.Ok;
    }
}
