namespace Fenwaith.Game;

/// <summary>The form in which players enter their email address, so that they can get a code if they forget their password.</summary>
public sealed class MailForm
{
    public required IEntryField Field { get; init; }
    public required Label ReasonLabel { get; init; }

    public void Reset(string storedMail)
    {
        ReasonLabel.Text = UiText.MailPurpose;
        Field.Entry.Text = storedMail;
    }

    /// <summary>Reads the entered address. If it can't be valid, tells the player so.</summary>
    public bool TryRead(out string mail)
    {
        mail = Field.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) return true;
        ShowIncorrectMail();
        return false;
    }

    public void ShowIncorrectMail() => Field.ShowError(SystemMessages.IncorrectEmail);
}

public sealed class PasswordForm
{
    public required IEntryField Field { get; init; }

    public void Reset() => Field.Entry.Text = "";

    public bool TryRead(out string password)
    {
        password = Field.Entry.Text;
        if (RegexUtils.IsValidPassword(password)) return true;
        Field.ShowError(UiText.InvalidPassword);
        return false;
    }
}

public sealed class NickForm
{
    public required IEntryField Field { get; init; }
    public required Label PriceLabel { get; init; }

    public string EnteredNick => Field.Entry.Text.Trim();

    public void Reset(string currentNick) => Field.Entry.Text = currentNick;
    public void ShowPrice(bool isFree) => PriceLabel.Text = isFree ? UiText.FirstNickChangeIsFree : NickPrice.Text;
}
