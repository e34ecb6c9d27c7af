namespace Fenwaith.Game;

/// <summary>
/// Orders things that the server sells for coins: new names and clans. The coins are reserved until the result of the order is known, even
/// if the scene changes or the game restarts. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
internal sealed class CoinOrders(
    ServerRequests requests, ServerSession session, ProfileComparison comparison, WalletReports reports, UserSettings profile,
    Wallet wallet, AccountMessages messages)
{
    private readonly StoredOrders _storedOrders = new(profile);

    private List<PendingOrder> PendingOrders => session.UnsentData.PendingOrders;

    public void Place(CoinOrder order, RequestForm form)
    {
        if (!session.IsProfileCompared)
        {
            messages.ShowNotSignedIn();
            return;
        }
        if (session.UnsentData.HasPendingOrder(order.Endpoint)) return; // the player has clicked twice
        if (requests.IsAccountChanging) messages.ShowNoConnection();
        else if (wallet.ReserveCoins(order.Price) is { } payment) Send(new(order, payment) { IsReplyLost = false }, form);
        else messages.ShowNotEnoughCoins();
    }

    private void Send(PendingOrder pending, RequestForm form)
    {
        reports.SaveCoins(profile.Coins); // the server deducts the price from the balance that it knows, so update that first
        _storedOrders.Save(pending.Order);
        pending.Request = session.RequestSender.Post(pending.Order.Endpoint, form, isSequential: true);
        PendingOrders.Add(pending);
        Await(pending);
    }

    /// <summary>Restores an order that was still pending when the game was closed, so that its result can be looked up.</summary>
    /// <param name="createOrder">Creates the order from its name and price.</param>
    public void Restore(Endpoint endpoint, Func<string, int, CoinOrder> createOrder)
    {
        if (session.UnsentData.HasPendingOrder(endpoint) || _storedOrders.Find(endpoint) is not { } stored) return;
        var affordablePrice = Math.Min(stored.Price, wallet.Coins);
        var order = createOrder(stored.Name, affordablePrice);
        PendingOrders.Add(new(order, wallet.ReserveCoins(affordablePrice)!) { IsReplyLost = true });
    }

    /// <summary>Waits for the results of all pending orders. A change of scene cancels this, and the next scene starts it again.</summary>
    public void AwaitResults()
    {
        foreach (var pending in PendingOrders) Await(pending);
    }

    private void Await(PendingOrder pending) => requests.Begin(pending.IsReplyLost ? LookUpResult(pending) : AwaitReply(pending));

    private IEnumerator<Wait> AwaitReply(PendingOrder pending)
    {
        var request = pending.Request!;
        yield return Wait.ForOperation(request);
        if (request.Error == "")
        {
            var reply = request.Text.Trim();
            Complete(pending, isGranted: reply == Replies.Ok, reply);
            yield break;
        }
        requests.WriteLog($"{pending.Order.Endpoint.FileName} was lost: {request.Error}");
        pending.IsReplyLost = true;
        messages.ShowNoConnection();
        if (request.HasReachedServer) requests.Begin(LookUpResult(pending));
        else Complete(pending, isGranted: false);
    }

    private IEnumerator<Wait> LookUpResult(PendingOrder pending)
    {
        // After a restart, there is no request yet. The result can be looked up once the player has signed in.
        while (pending.Request == null)
        {
            yield return Wait.ForFrames(1);
            if (session.IsSignedIn) pending.Request = pending.Order.RequestResult();
        }
        yield return Wait.ForOperation(pending.Request);

        // If this is still the order itself, its reply got lost, so it has an error, and the loop sends the first lookup.
        while (pending.Request.Error != "")
        {
            yield return Wait.ForSeconds(UnsentData.ResendDelaySeconds);
            pending.Request = pending.Order.RequestResult();
            yield return Wait.ForOperation(pending.Request);
            session.RequireComparison(); // after a lookup, the server may refuse uploads until the profile has been compared again
        }

        var reply = pending.Request.Text.Trim();
        Complete(pending, pending.Order.IsOrderGranted(reply), reply);
    }

    private void Complete(PendingOrder pending, bool isGranted, string reply = "")
    {
        if (!PendingOrders.Remove(pending)) return; // another open scene has already completed the order
        pending.Payment.Settle(isGranted);
        _storedOrders.Delete(pending.Order.Endpoint);
        // If the reply got lost, the next comparison of profiles sends the balance instead.
        if (!pending.IsReplyLost) reports.SaveCoins(profile.Coins);
        if (reply == Replies.WrongSender) requests.ReportRefusedSender();
        // If the reply got lost, the player has already been told about it, so they only need to know about a success.
        if (isGranted) pending.Order.OnReply(Replies.Ok);
        else if (!pending.IsReplyLost) pending.Order.OnReply(reply);
        comparison.CompareInMenu(); // profiles aren't compared while an order is pending
    }
}
