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
        else if (wallet.ReserveCoins(order.Price) is { } payment) Send(new(order, payment), form);
        else messages.ShowNotEnoughCoins();
    }

    private void Send(PendingOrder pending, RequestForm form)
    {
        reports.SaveCoins(profile.Coins); // the server deducts the price from the balance that it knows, so update that first
        _storedOrders.Save(pending.Order);
        pending.LatestRequest = session.RequestSender.Post(pending.Order.Endpoint, form, isSequential: true);
        PendingOrders.Add(pending);
        BeginWaiting(pending);
    }

    /// <summary>Restores an order that was pending when the game was closed. <see cref="ResumeWaiting"/> looks up its result.</summary>
    /// <param name="createOrder">Creates the order from its name and price.</param>
    public void Restore(Endpoint endpoint, Func<string, int, CoinOrder> createOrder)
    {
        if (session.UnsentData.HasPendingOrder(endpoint) || _storedOrders.Find(endpoint) is not { } stored) return;
        var affordablePrice = Math.Min(stored.Price, wallet.Coins); // no more can be reserved
        var payment = wallet.ReserveCoins(affordablePrice)!;
        PendingOrders.Add(new(createOrder(stored.Name, affordablePrice), payment) { NeedsLookup = true });
    }

    /// <summary>Waits for the results of all pending orders. Each scene has to call this, because the end of a scene stops the wait.</summary>
    public void ResumeWaiting()
    {
        foreach (var pending in PendingOrders) BeginWaiting(pending);
    }

    private void BeginWaiting(PendingOrder pending) =>
        requests.Begin(pending.NeedsLookup ? LookUpResult(pending) : WaitForReply(pending));

    private IEnumerator<Wait> WaitForReply(PendingOrder pending)
    {
        var request = pending.LatestRequest!;
        yield return Wait.ForOperation(request);
        if (request.Error == "")
        {
            HandleReply(pending, request.Text.Trim());
            yield break;
        }
        requests.WriteLog($"{pending.Order.Endpoint.FileName} was lost: {request.Error}");
        pending.NeedsLookup = true;
        messages.ShowNoConnection();
        if (request.HasReachedServer) requests.Begin(LookUpResult(pending));
        else CompleteAfterFailure(pending, isGranted: false);
    }

    private void HandleReply(PendingOrder pending, string reply)
    {
        if (!TrySettle(pending, isGranted: reply == Replies.Ok)) return;
        reports.SaveCoins(profile.Coins);
        if (reply == Replies.WrongSender) requests.ReportRefusedSender();
        pending.Order.OnReply(reply);
        comparison.CompareInMenu(); // profiles aren't compared while an order is pending
    }

    /// <summary>Asks the server for the result of an order whose reply got lost, until it answers.</summary>
    private IEnumerator<Wait> LookUpResult(PendingOrder pending)
    {
        while (pending.LatestRequest == null) // after a restart, the first lookup has to wait until the player has signed in
        {
            yield return Wait.ForFrames(1);
            if (session.IsSignedIn) pending.LatestRequest = pending.Order.LookUp();
        }
        yield return Wait.ForOperation(pending.LatestRequest);

        while (pending.LatestRequest.Error != "") // the order itself has failed, or the latest lookup
        {
            yield return Wait.ForSeconds(UnsentData.ResendDelaySeconds);
            pending.LatestRequest = pending.Order.LookUp();
            yield return Wait.ForOperation(pending.LatestRequest);
            // After a lookup, the server may refuse uploads until the profile has been compared again.
            session.RequireComparison();
        }

        var reply = pending.LatestRequest.Text.Trim();
        CompleteAfterFailure(pending, isGranted: pending.Order.IsGranted(reply), reply);
    }

    /// <summary>Completes an order after the connection has failed. The player was told so, and now only hears of a success.</summary>
    private void CompleteAfterFailure(PendingOrder pending, bool isGranted, string lookupReply = "")
    {
        if (!TrySettle(pending, isGranted)) return;
        if (lookupReply == Replies.WrongSender) requests.ReportRefusedSender();
        if (isGranted) pending.Order.OnReply(Replies.Ok);
        comparison.CompareInMenu();
    }

    /// <summary>Pays for the order, or releases the reserved coins.</summary>
    /// <returns>False if another open scene has already completed the order.</returns>
    private bool TrySettle(PendingOrder pending, bool isGranted)
    {
        if (!PendingOrders.Remove(pending)) return false;
        pending.Payment.Settle(isGranted);
        _storedOrders.Delete(pending.Order.Endpoint);
        return true;
    }
}
