using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Orders things that the server sells for coins: new names and clans. The coins are reserved until the result of the order is known, even
/// if the scene changes or the game restarts. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
internal sealed class CoinOrders(
    ServerRequests requests, ServerSession session, ProfileSync profiles, PlayerSignIn signIn, WalletReports wallet)
{
    private static DaoManagerEncrypted Profile => UserSettings.Instance.daoManager;

    private List<CoinOrder> PendingOrders => session.UnsentData.PendingOrders;

    public void Place(CoinOrder order, PostParams form)
    {
        var canOrder = session.IsProfileCompared;
        var isAlreadyPending = session.UnsentData.HasPendingOrder(order.Endpoint) && canOrder; // the player has clicked twice
        if (isAlreadyPending || EndedSession.WarnIfCannotPlay()) return;
        if (!canOrder || requests.IsAccountChanging) order.OnReplyLost();
        else if (UserManager.Instance.Wallet.ReserveCoins(order.Price) is not { } payment)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            // The server deducts the price from the balance that it knows, so update that first.
            wallet.SaveCoins(UserSettings.Instance.Coins);
            order.Payment = payment;
            Profile.WriteString(GetProfileKey(order.Endpoint), string.Create(CultureInfo.InvariantCulture, $"{order.Price} {order.Name}"));
            Profile.SavePreferencNow(); // saved before the order is sent, because the game may be closed before the reply arrives
            order.Request = session.Requests.Post(order.Endpoint, form, isSequential: true);
            PendingOrders.Add(order);
            requests.Begin(WaitForResult(order));
        }
    }

    private static string GetProfileKey(Endpoint endpoint) =>
        $"{ProfileKeys.PendingOrderPrefix}{endpoint.FileName} {GameServer.CredentialName}";

    /// <summary>Restores an order that was still pending when the game was closed, so that its result can be looked up.</summary>
    /// <param name="createOrder">Creates the order from its name and price.</param>
    public void Restore(Endpoint endpoint, Func<string, int, CoinOrder> createOrder)
    {
        if (session.UnsentData.HasPendingOrder(endpoint)) return;
        if (Profile.ReadString(GetProfileKey(endpoint), "").Split(' ', 2) is not [var price, var name]) return;
        var order = createOrder(name, Math.Min(ConvertUtils.StringToInt(price), UserManager.Instance.Wallet.Coins));
        order.IsReplyLost = true;
        order.Payment = UserManager.Instance.Wallet.ReserveCoins(order.Price)!;
        PendingOrders.Add(order);
    }

    /// <summary>Waits for the results of all pending orders. A change of scene cancels this, and the next scene starts it again.</summary>
    public void AwaitResults()
    {
        foreach (var order in PendingOrders) requests.Begin(WaitForResult(order));
    }

    private IEnumerator<Wait> WaitForResult(CoinOrder order)
    {
        while (order.Request == null)
        {
            yield return Wait.ForFrames(1);
            if (session.IsSignedIn) order.Request = order.RequestResult();
        }
        yield return Wait.ForOperation(order.Request);
        if (order.Request.Error != "" && !order.IsReplyLost)
        {
            requests.Log($"{order.Endpoint.FileName} was lost: {order.Request.Error}");
            order.IsReplyLost = true;
            order.OnReplyLost();
            if (!order.Request.HasReachedServer)
            {
                Complete(order, isGranted: false);
                yield break;
            }
        }
        while (order.Request.Error != "")
        {
            yield return Wait.ForSeconds(UnsentData.ResendDelaySeconds);
            order.Request = order.RequestResult();
            yield return Wait.ForOperation(order.Request);
            profiles.RequireComparison(); // after a lookup, the server may refuse uploads until the profile has been compared again
        }
        var reply = order.Request.Text.Trim();
        Complete(order, order.IsReplyLost ? order.IsOrderGranted(reply) : reply == Replies.Ok, reply);
    }

    private void Complete(CoinOrder order, bool isGranted, string reply = "")
    {
        if (!PendingOrders.Remove(order)) return; // another open scene has already completed the order
        order.Payment.Settle(isGranted);
        Profile.DeleteKey(GetProfileKey(order.Endpoint)); // saved together with the new balance
        // If the reply got lost, the next comparison of profiles sends the balance instead.
        if (!order.IsReplyLost) wallet.SaveCoins(UserSettings.Instance.Coins);
        if (reply == Replies.WrongSender) signIn.AskWhyRefused();
        if (isGranted) order.OnReply(Replies.Ok);
        else if (!order.IsReplyLost) order.OnReply(reply);
        // Profiles aren't compared while an order is pending, so compare them now. Outside the menu, this happens when the menu opens.
        if (MenuManager.Instance != null) profiles.Compare();
    }
}
