using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The form in which players change their name. Only the first change is free.</summary>
public sealed class NickForm
{
    public required IEntryField Field { get; init; }
    public required Label PriceLabel { get; init; }

    internal static Phrase PriceText => UiText.NickChangePrice.Format(NumberFormatter.FormatGrouped(Endpoints.NickChangePrice));

    /// <summary>Whether the player can afford a new name. While a name change is pending, its price has already been reserved.</summary>
    public static bool CanAfford => !HasUsedFreeChange
        || UserManager.Instance.Wallet.Coins >= Endpoints.NickChangePrice
        || BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick);

    // Despite its name, the setting is false until the free change has been used.
    private static bool HasUsedFreeChange => UserSettings.Instance.IsFreeNickChange;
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
