using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The form in which players enter their email address, so that they can get a code if they forget their password.</summary>
public sealed class MailForm
{
    public required IEntryField Field { get; init; }
    public required Label ReasonLabel { get; init; }

    internal static string StoredMail => BackEndManager.Session.Login.Mail.ToLowerInvariant();

    public void Reset()
    {
        ReasonLabel.Text = UiText.MailPurpose;
        Field.Entry.Text = StoredMail;
    }

    /// <summary>Stores the player's address. The server sends a message to it, so the player sees whether it's correct.</summary>
    public void Submit()
    {
        var mail = Field.Entry.Text.Trim();
        if (RegexUtils.IsValidEmail(mail)) BackEndManager.Instance?.Accounts.AddMail(mail);
        else ShowIncorrectMail();
    }

    public void ShowIncorrectMail() => Field.ShowError(SystemMessages.IncorrectEmail);
}

/// <summary>The form in which players choose a new password.</summary>
public sealed class PasswordForm
{
    public required IEntryField Field { get; init; }

    public void Reset() => Field.Entry.Text = "";

    public void Submit(Action onAccepted)
    {
        var password = Field.Entry.Text;
        if (RegexUtils.IsValidPassword(password)) BackEndManager.Instance?.Accounts.ChangePassword(password, onAccepted);
        else Field.ShowError(UiText.InvalidPassword);
    }
}

/// <summary>The form in which players change their name. Only the first change is free.</summary>
public sealed class NickForm
{
    public required IEntryField Field { get; init; }
    public required Label PriceLabel { get; init; }

    internal static Phrase PriceText => UiText.NickChangePrice.Format(NumberFormatter.FormatGrouped(SharedPrices.NickChange));

    /// <summary>Whether the player can afford a new name. While a name change is pending, its price has already been reserved.</summary>
    public static bool CanAfford => !HasUsedFreeChange
        || UserManager.Instance.Wallet.Coins >= SharedPrices.NickChange
        || BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick);

    internal static bool HasUsedFreeChange => UserSettings.Instance.HasUsedFreeNickChange;
    private static string StoredNick => Preferences.GetText(ProfileKeys.AccountName);
    private string EnteredNick => Field.Entry.Text.Trim();

    /// <summary>Whether the player has entered a name other than their current one.</summary>
    public bool HasNewNick => EnteredNick != StoredNick;

    public void Reset() => Field.Entry.Text = StoredNick;
    public void ShowPrice() => PriceLabel.Text = HasUsedFreeChange ? PriceText : UiText.FirstNickChangeIsFree;

    public void Submit()
    {
        if (VulgarWordList.IsAllowedNick(EnteredNick)) ChangeNick(EnteredNick);
        else Field.ShowError(SystemMessages.IncorrectNick);
    }

    internal static void ChangeNick(string nick)
    {
        if (HasUsedFreeChange) BackEndManager.Instance?.Accounts.BuyNick(nick);
        else BackEndManager.Instance?.Accounts.ChangeNickForFree(nick);
    }
}
