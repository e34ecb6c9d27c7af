namespace Fenwaith.Game;

/// <summary>The form in which players choose a new password.</summary>
public sealed class PasswordForm
{
    public required IEntryField Field { get; init; }

    public void Reset() => Field.Entry.Text = "";

    /// <param name="onAccepted">Called when the server has accepted the password.</param>
    public void Submit(Action onAccepted)
    {
        var password = Field.Entry.Text;
        if (RegexUtils.IsValidPassword(password)) BackEndManager.Instance?.Accounts.ChangePassword(password, onAccepted);
        else Field.ShowError(UiText.InvalidPassword);
    }
}
