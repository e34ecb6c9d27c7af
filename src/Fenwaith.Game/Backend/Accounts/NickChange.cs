using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>Changes the player's name. The first change is free, like all changes of only the case.</summary>
internal sealed class NickChange(ServerSession session, CoinOrders orders, UserSettings profile, AccountMessages messages)
{
    /// <summary>Raised when the player has a new name, with whether it was free.</summary>
    public event Action<bool>? NameChanged;

    public void Order(string newNick, bool isFree)
    {
        if (!GameNetwork.IsConnected) GameNetwork.DisconnectFromServer(); // cancels a connection attempt that would use the old name
        var price = isFree || IsCurrentName(newNick) ? 0 : Endpoints.NickChangePrice;
        PostParams form = new() { { "nnick", newNick }, { "coins", profile.Coins }, { "free", isFree ? 1 : 0 } };
        orders.Place(CreateOrder(newNick, price), form);
    }

    /// <summary>Creates the order. It outlives the scene, and this object with it.</summary>
    public CoinOrder CreateOrder(string newNick, int price) => new(Endpoints.ChangeNick, newNick, price)
    {
        OnReply = reply => HandleReply(reply, newNick, isFree: price == 0),
        OnReplyLost = messages.ShowNoConnection,
        RequestResult = RequestProfile,
        IsOrderGranted = reply => ProfileBackup.ReadPlayerName(ServerLogin.Cipher.Decrypt(reply) ?? "") == newNick,
    };

    /// <summary>Whether a name is the player's current one, ignoring case.</summary>
    private bool IsCurrentName(string nick) => nick.Equals(session.AccountName, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Requests the server's copy of the profile by comparing it with an empty profile. The server then refuses uploads until the real
    /// profile has been compared.
    /// </summary>
    private HttpRequest RequestProfile()
    {
        PostParams form = new(ServerSession.CreateDeviceName());
        var numberFields = Endpoints.IsBetterBackup.Fields.Where(static field => field.Kind == FieldKind.Int);
        foreach (var field in numberFields) form.Add(field.Name, -1);
        return session.Requests.Post(Endpoints.IsBetterBackup, form);
    }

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
                profile.IsFreeNickChange = true; // the player has used the free change on another machine
                messages.ShowNickCosts();
                break;
            default:
                messages.ShowNickTaken();
                break;
        }
    }

    private void ApplyNewName(string newNick, bool isFree)
    {
        if (ServerLogin.Secret is { } secret) ServerLogin.Store(newNick, secret.Text, ServerLogin.HasOwnPassword);
        if (!IsCurrentName(newNick)) profile.IsFreeNickChange = true;
        Social.Instance.NicknameTracker.AddNickChanges([(session.AccountName, newNick)]); // the teammate in the platoon may still use the old name
        session.SetAccountName(newNick);
        NameChanged?.Invoke(isFree);
    }
}
