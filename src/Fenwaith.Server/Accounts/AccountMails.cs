namespace Fenwaith.Server;

/// <summary>Writes the emails about players' accounts, and limits how many there are.</summary>
internal sealed class AccountMails(Outbox outbox, TimeProvider timeProvider)
{
    private readonly GuessLimiter _accountLimiter = CreateHourlyLimiter(maxPerHour: 3, timeProvider);

    /// <summary>Limits the emails to one mailbox that are requested from the same network.</summary>
    private readonly GuessLimiter _mailboxLimiter = CreateHourlyLimiter(maxPerHour: 3, timeProvider);

    /// <summary>Limits the emails that are requested from one network, which a whole school may share.</summary>
    private readonly GuessLimiter _networkLimiter = CreateHourlyLimiter(maxPerHour: 30, timeProvider);

    /// <summary>Sends the player's name to a new email address, unless too many emails have been sent.</summary>
    public void TrySendAccountInfo(Account account, string mail, IPAddress clientAddress)
    {
        if (!TryUseQuota(account, mail, clientAddress)) return;
        outbox.SendMail(mail, $"""
            Your name in Fenwaith is {account.Nick}, and this email address is connected to your account.

            To play on another computer, sign in there with this name and your password. If you don't have a password yet or forget it, the game will send you a code.

            Ваше имя в Fenwaith — {account.Nick}, и этот адрес привязан к вашему аккаунту.

            Чтобы играть на другом компьютере, войдите там с этим именем и своим паролем. Если пароля ещё нет или вы его забудете, игра пришлёт вам код.
            """);
    }

    /// <summary>Sends the code for a new password. Call <see cref="TryUseQuota"/> before creating one.</summary>
    public void SendCode(Account account, string code) => outbox.SendMail(account.Mail, $"""
        Your name in Fenwaith is {account.Nick}, and this is your code:
        Ваше имя в Fenwaith — {account.Nick}, а это ваш код:

            {code}

        Enter the code in the game within an hour, along with a new password. If you didn't request a code, you can ignore this email: your password won't change.

        Введите код в игре в течение часа вместе с новым паролем. Если вы его не запрашивали, просто не обращайте внимания на это письмо: пароль останется прежним.
        """);

    /// <summary>Counts an email against the limits, the network's last. Returns false if one is reached.</summary>
    public bool TryUseQuota(Account account, string mail, IPAddress clientAddress) =>
        _accountLimiter.TryStartAttempt($"{account.Id}", IPAddress.None)
        && _mailboxLimiter.TryStartAttempt(GetMailbox(mail), clientAddress)
        && _networkLimiter.TryStartAttempt($"{GuessLimiter.GetNetwork(clientAddress)}", IPAddress.None);

    /// <summary>Returns an address's mailbox, which can have many: with quotes, dots, or words after a plus sign.</summary>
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
}

/// <summary>Writes emails to players as files, which the server's operator sends with any mail program.</summary>
/// <param name="folder">The folder for the emails. Only the user account that runs the server can read them, because
/// some contain codes for resetting a password.</param>
public sealed class Outbox(string folder)
{
    /// <summary>Created at the start, so that an operator's script for sending emails finds it from then on.</summary>
    private readonly string _folder = Directory.CreateDirectory(folder).FullName;

    public void SendMail(string recipient, string text)
    {
        if (!TextRules.IsMail(recipient))
            throw new ArgumentException("This isn't an email address. A line break in it could add another header.");
        const string mimeHeaders = "MIME-Version: 1.0\nContent-Type: text/plain; charset=utf-8\nContent-Transfer-Encoding: 8bit";
        var mail = $"To: {recipient}\nSubject: Fenwaith\n{mimeHeaders}\n\n{text}\n";
        PrivateFile.Write(Path.Combine(_folder, $"{Guid.CreateVersion7():N}.txt"), Encoding.UTF8.GetBytes(mail));
    }
}
