using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Orders things that the server sells for coins: new names and clans. The coins are reserved until the result of the order is known, even
/// if the scene changes or the game restarts. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
internal sealed class CoinOrders(
    ServerRequests requests, ServerSession session, ProfileSync profiles, WalletReports reports, UserSettings profile, Wallet wallet)
{
    private readonly StoredOrders _storedOrders = new(profile);

    /// <summary>Raised when the player doesn't have enough coins for an order.</summary>
    public event Action? Unaffordable;

    private List<PendingOrder> PendingOrders => session.UnsentData.PendingOrders;

    public void Place(CoinOrder order, PostParams form)
    {
        var canOrder = session.IsProfileCompared;
        var isAlreadyPending = session.UnsentData.HasPendingOrder(order.Endpoint) && canOrder; // the player has clicked twice
        if (isAlreadyPending || EndedSession.WarnIfCannotPlay()) return;
        if (!canOrder || requests.IsAccountChanging) order.OnReplyLost();
        else if (wallet.ReserveCoins(order.Price) is { } payment) Send(new(order, payment), form);
        else Unaffordable?.Invoke();
    }

    private void Send(PendingOrder pending, PostParams form)
    {
        var order = pending.Order;
        reports.SaveCoins(profile.Coins); // the server deducts the price from the balance that it knows, so update that first
        _storedOrders.Save(order);
        pending.Request = session.Requests.Post(order.Endpoint, form, isSequential: true);
        PendingOrders.Add(pending);
        requests.Begin(WaitForResult(pending));
    }

    /// <summary>Restores an order that was still pending when the game was closed, so that its result can be looked up.</summary>
    /// <param name="createOrder">Creates the order from its name and price.</param>
    public void Restore(Endpoint endpoint, Func<string, int, CoinOrder> createOrder)
    {
        if (session.UnsentData.HasPendingOrder(endpoint)) return;
        if (_storedOrders.Find(endpoint) is not var (name, price)) return;
        var order = createOrder(name, Math.Min(price, wallet.Coins));
        PendingOrders.Add(new(order, wallet.ReserveCoins(order.Price)!) { IsReplyLost = true });
    }

    /// <summary>Waits for the results of all pending orders. A change of scene cancels this, and the next scene starts it again.</summary>
    public void AwaitResults()
    {
        foreach (var pending in PendingOrders) requests.Begin(WaitForResult(pending));
    }

    private IEnumerator<Wait> WaitForResult(PendingOrder pending)
    {
        var order = pending.Order;
        while (pending.Request == null)
        {
            yield return Wait.ForFrames(1);
            if (session.IsSignedIn) pending.Request = order.RequestResult();
        }
        yield return Wait.ForOperation(pending.Request);
        if (pending.Request.Error != "" && !pending.IsReplyLost)
        {
            requests.Log($"{order.Endpoint.FileName} was lost: {pending.Request.Error}");
            pending.IsReplyLost = true;
            order.OnReplyLost();
            if (!pending.Request.HasReachedServer)
            {
                Complete(pending, isGranted: false);
                yield break;
            }
        }
        while (pending.Request.Error != "")
        {
            yield return Wait.ForSeconds(UnsentData.ResendDelaySeconds);
            pending.Request = order.RequestResult();
            yield return Wait.ForOperation(pending.Request);
            profiles.RequireComparison(); // after a lookup, the server may refuse uploads until the profile has been compared again
        }
        var reply = pending.Request.Text.Trim();
        Complete(pending, pending.IsReplyLost ? order.IsOrderGranted(reply) : reply == Replies.Ok, reply);
    }

    private void Complete(PendingOrder pending, bool isGranted, string reply = "")
    {
        if (!PendingOrders.Remove(pending)) return; // another open scene has already completed the order
        pending.Payment.Settle(isGranted);
        _storedOrders.Delete(pending.Order.Endpoint);
        // If the reply got lost, the next comparison of profiles sends the balance instead.
        if (!pending.IsReplyLost) reports.SaveCoins(profile.Coins);
        if (reply == Replies.WrongSender) requests.ReportRefusedSender();
        if (isGranted) pending.Order.OnReply(Replies.Ok);
        else if (!pending.IsReplyLost) pending.Order.OnReply(reply);
        profiles.CompareInMenu(); // profiles aren't compared while an order is pending
    }
}
