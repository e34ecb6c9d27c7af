namespace Fenwaith.Game;

/// <summary>What another name costs the player. Only the first change is free.</summary>
internal sealed class NickPrice(UserSettings profile, Wallet wallet, UnsentData unsentData)
{
    public static Phrase Text => UiText.NickChangePrice.Format(NumberFormatter.FormatGrouped(SharedPrices.NickChange));

    public bool IsFree => !profile.HasUsedFreeNickChange;

    /// <summary>Whether the player can pay for it. While a name change is pending, its price has already been reserved.</summary>
    public bool IsAffordable =>
        IsFree || wallet.Coins >= SharedPrices.NickChange || unsentData.HasPendingOrder(Endpoints.ChangeNick);
}
