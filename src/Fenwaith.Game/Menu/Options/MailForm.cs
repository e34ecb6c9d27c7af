namespace Fenwaith.Game;

/// <summary>The form in which players enter their email address, so that they can get a code if they forget their password.</summary>
public sealed class MailForm
{
    public required IEntryField Field { get; init; }

    /// <summary>Tells the player why they should enter an address.</summary>
    public required Label ReasonLabel { get; init; }

    internal static string StoredMail => ServerLogin.Mail.ToLowerInvariant();

    public void Reset()
    {
        ReasonLabel.Text = UiText.MailPurpose;
        Field.Entry.Text = StoredMail;
    }

    /// <summary>
    /// Stores the player's email address on the server. The server then sends a message to it, so the player sees whether the address is
    /// correct.
    /// </summary>
    public void Submit()
    {
        var mail = Field.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.AddMail(mail);
        else ShowIncorrectMail();
    }

    public void ShowIncorrectMail() => Field.ShowError(SystemMessages.IncorrectEmail);
}
