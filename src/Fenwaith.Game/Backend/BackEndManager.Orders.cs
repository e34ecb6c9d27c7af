using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Orders things that the server sells for coins: new names and clans. The coins are reserved until the result of the order is known, even
/// if the scene changes or the game restarts. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Whether an order of this kind is still pending. There can be only one of each kind at a time.</summary>
    internal static bool HasPendingOrder(Endpoint endpoint)
    {
        foreach (var order in _unsentData.PendingOrders)
            if (order.Endpoint == endpoint) return true;
        return false;
    }

    private void PlaceOrder(Order order, PostParams form)
    {
        var isAlreadyPending = HasPendingOrder(order.Endpoint) && IsBestBackupUploaded; // the player has clicked twice
        if (isAlreadyPending || WarnIfCannotPlay()) return;
        if (!IsBestBackupUploaded || IsChangeUser) order.OnReplyLost();
        else if (UserManager.Instance.ReserveCoins(order.Price) is not { } settlePayment)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            SaveCoins(UserSettings.Instance.Coins); // the server deducts the price from the balance that it knows, so update that first
            order.SettlePayment = settlePayment;
            Profile.WriteString(GetOrderKey(order.Endpoint), $"{FormatNumber(order.Price)} {order.Name}");
            Profile.SavePreferencNow(); // saved before the order is sent, because the game may be closed before the reply arrives
            order.Request = Post(order.Endpoint, form, isSequential: true);
            _unsentData.PendingOrders.Add(order);
            Begin(WaitForResult(order));
        }
    }

    private static DaoManagerEncrypted Profile => UserSettings.Instance.daoManager;

    private static string GetOrderKey(Endpoint endpoint) =>
        $"{ProfileKeys.PendingOrderPrefix}{endpoint.FileName} {GameServer.CredentialName}";

    /// <summary>Restores orders that were still pending when the game was closed, so that their result can be looked up.</summary>
    private static void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        RestoreOrder(Endpoints.ChangeNick, CreateNickOrder);
        RestoreOrder(Endpoints.CreateClan, static (name, price) => CreateClanOrder(name, price, static _ => ClanManager.PayForClan()));
    }

    private static void RestoreOrder(Endpoint endpoint, Func<string, int, Order> createOrder)
    {
        if (HasPendingOrder(endpoint) || Profile.ReadString(GetOrderKey(endpoint), "").Split(' ', 2) is not [var price, var name]) return;
        var order = createOrder(name, Math.Min(ConvertUtils.StringToInt(price), UserManager.Instance.Coins));
        order.IsReplyLost = true;
        order.SettlePayment = UserManager.Instance.ReserveCoins(order.Price)!;
        _unsentData.PendingOrders.Add(order);
    }

    /// <summary>Waits for the result of an order. A change of scene cancels this, and the next scene starts it again.</summary>
    private IEnumerator<Wait> WaitForResult(Order order)
    {
        while (order.Request == null)
        {
            yield return Wait.ForFrames(1);
            if (UserAccount.Instance.IsLogin) order.Request = order.RequestResult();
        }
        yield return Wait.ForOperation(order.Request);
        if (order.Request.Error != "" && !order.IsReplyLost)
        {
            Log($"{order.Endpoint.FileName} was lost: {order.Request.Error}");
            order.IsReplyLost = true;
            order.OnReplyLost();
            if (!order.Request.HasReachedServer)
            {
                CompleteOrder(order, isGranted: false);
                yield break;
            }
        }
        while (order.Request.Error != "")
        {
            yield return Wait.ForSeconds(ResendDelaySeconds);
            order.Request = order.RequestResult();
            yield return Wait.ForOperation(order.Request);
            RequireComparison(); // after a lookup, the server may refuse uploads until the profile has been compared again
        }
        var reply = order.Request.Text.Trim();
        CompleteOrder(order, order.IsReplyLost ? order.IsOrderGranted(reply) : reply == Replies.Ok, reply);
    }

    private void CompleteOrder(Order order, bool isGranted, string reply = "")
    {
        if (!_unsentData.PendingOrders.Remove(order)) return; // another open scene has already completed the order
        order.SettlePayment(isGranted);
        Profile.DeleteKey(GetOrderKey(order.Endpoint)); // saved together with the new balance
        // If the reply got lost, the next comparison of profiles sends the balance instead.
        if (!order.IsReplyLost) SaveCoins(UserSettings.Instance.Coins);
        if (reply == Replies.WrongSender) RequestRefusalReason();
        if (isGranted) order.OnReply(Replies.Ok);
        else if (!order.IsReplyLost) order.OnReply(reply);
        // Profiles aren't compared while an order is pending, so compare them now. Outside the menu, this happens when the menu opens.
        if (MenuManager.Instance != null) SyncWithBackend();
    }

    /// <summary>An order for something that the server sells for coins.</summary>
    /// <param name="name">The new name of the player or the clan.</param>
    private sealed class Order(Endpoint endpoint, string name, int price)
    {
        public Endpoint Endpoint => endpoint;
        public string Name => name;
        public int Price => price;

        /// <summary>Called with the server's reply, or with OK if the reply got lost but the order was granted.</summary>
        public required Action<string> OnReply { get; init; }
        public required Action OnReplyLost { get; init; }

        /// <summary>Sends a request whose reply shows whether the order was granted.</summary>
        public required Func<HttpRequest> RequestResult { get; init; }
        public required Func<string, bool> IsOrderGranted { get; init; }

        public Action<bool> SettlePayment { get; set; } = null!;

        /// <summary>
        /// The request that places the order or looks up its result. Null after a restart, until the player has signed in.
        /// </summary>
        public HttpRequest? Request { get; set; }
        public bool IsReplyLost { get; set; }
    }
}
