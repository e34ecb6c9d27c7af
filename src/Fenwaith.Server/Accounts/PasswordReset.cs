using System.Security.Cryptography;

namespace Fenwaith.Server;

/// <summary>Lets players who have forgotten their password set a new one, with a code that they get by email.</summary>
internal sealed class PasswordReset(
    Accounts accounts, Database database, AccountMails mails, GuessLimiter codeGuessLimiter, TimeProvider timeProvider)
{
    private const int CodeLifetimeSeconds = 3600;
    private const int CodeLength = 10;
    private const string CodeCharacters = "abcdefghjkmnpqrstuvwxyz23456789"; // none that look alike

    /// <summary>Limits guesses of a player's email address. Honest players with several addresses may try them all.</summary>
    private readonly GuessLimiter _addressGuessLimiter = new(timeProvider) { FreeAttempts = 20 };

    public void RegisterHandlers(EndpointRouter endpoints) => endpoints.Handle(Endpoints.ForgotPassword, HandleRequest);

    /// <summary>The first request sends a code by email, and the second sets a new password with that code.</summary>
    private async Task<EndpointReply> HandleRequest(EndpointRequest request)
    {
        // The game proves that the player knows the address without sending it: it is encrypted with itself as the key.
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

    private async Task<EndpointReply> SendCode(EndpointRequest request, Account account)
    {
        if (!mails.TryUseQuota(account, account.Mail, request.SenderAddress)) return EndpointReply.TooManyRequests;
        var code = RandomNumberGenerator.GetString(CodeCharacters, CodeLength);
        var codeHash = await Passwords.HashPassword(code, request.SenderAddress);
        await database.Write(transaction => transaction.Execute(
            "UPDATE account SET code_print = @codeHash, code_at = @Now WHERE id = @Id",
            new { codeHash, Timestamps.Now, account.Id }));
        mails.SendCode(account, code);
        return Replies.Ok;
    }

    private async Task<EndpointReply> ResetWithCode(EndpointRequest request, Account account, string code)
    {
        if (!TextRules.IsPassword(request.FindValue("psw"))) return Replies.False;
        var limiterKey = $"code {account.Id}";
        if (!codeGuessLimiter.TryStartAttempt(limiterKey, request.SenderAddress)) return EndpointReply.TooManyRequests;
        var codeHash = await database.Read(transaction => transaction.QueryFirst<string>(
            "SELECT code_print FROM account WHERE id = @Id AND code_at > @since",
            new { account.Id, since = Timestamps.Now - CodeLifetimeSeconds }));
        var isCorrect = code.Length <= CodeLength && codeHash != null
            && await Passwords.VerifyPassword(codeHash, code, request.SenderAddress);
        if (!isCorrect) return Replies.WrongPassword;
        codeGuessLimiter.Reset(limiterKey, request.SenderAddress);

        var passwordHash = await Passwords.HashPassword(request["psw"], request.SenderAddress);
        return await database.Write<EndpointReply>(async transaction =>
        {
            // The code can only be used once, and another request may have just used it.
            var changedRows = await transaction.Execute(
                "UPDATE account SET code_print = '' WHERE id = @Id AND code_print = @codeHash",
                new { account.Id, codeHash });
            if (changedRows == 0) return Replies.WrongPassword;
            await AccountTable.SetPassword(transaction, account, passwordHash);
            return Replies.Ok;
        });
    }
}
