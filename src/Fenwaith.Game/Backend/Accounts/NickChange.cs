namespace Fenwaith.Game;

/// <summary>Changes the player's name. The first change is free, like all changes of only the case.</summary>
internal sealed class NickChange(
    ServerSession session, CoinOrders orders, ProfileComparison comparison, UserSettings profile, NicknameTracker nicknames,
    AccountMessages messages)
{
    /// <summary>Raised before a new name is ordered, because connections that are being established would still use the old name.</summary>
    public event Action? Ordering;

    /// <summary>Raised when the player has a new name, with whether it was free.</summary>
    public event Action<bool>? NameChanged;

    public void Order(string newNick, bool isFree)
    {
        Ordering?.Invoke();
        var price = isFree || IsCurrentName(newNick) ? 0 : SharedPrices.NickChange;
        orders.Place(CreateOrder(newNick, price), new() { { "nnick", newNick }, { "coins", profile.Coins }, { "free", isFree ? 1 : 0 } });
    }

    /// <summary>Creates the order without placing it. It may only be completed in another scene.</summary>
    public CoinOrder CreateOrder(string newNick, int price) => new(Endpoints.ChangeNick, newNick, price)
    {
        OnReply = reply => HandleReply(reply, newNick, isFree: price == 0),
        LookUp = comparison.RequestServerCopy,
        IsGranted = reply => BackupReader.ReadPlayerName(session.Login.Cipher.Decrypt(reply) ?? "") == newNick,
    };

    private bool IsCurrentName(string nick) => nick.Equals(session.AccountName, StringComparison.OrdinalIgnoreCase);

    private void HandleReply(string reply, string newNick, bool isFree)
    {
        switch (reply)
        {
            case Replies.Ok:
                ApplyNewName(newNick, isFree);
                break;
            case Replies.WrongSender: // no longer signed in, which PlayerSignIn tells the player
                break;
            case Replies.NickChangeCostsCoins:
                profile.HasUsedFreeNickChange = true; // on another machine
                messages.ShowNickPrice();
                break;
            default: // the name is taken
                messages.ShowNickTaken();
                break;
        }
    }

    private void ApplyNewName(string newNick, bool isFree)
    {
        if (!IsCurrentName(newNick)) profile.HasUsedFreeNickChange = true;
        nicknames.AddNickChanges([(session.AccountName, newNick)]); // the teammate in the platoon may still use the old name
        session.Login.Rename(newNick);
        session.SetAccountName(newNick, profile);
        NameChanged?.Invoke(isFree);
    }
}
