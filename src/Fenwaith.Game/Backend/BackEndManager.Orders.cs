using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Orders for things that the server sells for coins: new names and clans. The price is reserved until the outcome is known, even across
/// scenes and restarts. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Whether an order of this kind is pending. There can be only one at a time.</summary>
    internal static bool HasOpenOrder(Script script)
    {
        foreach (var order in _unsent.Orders)
            if (order.Script == script) return true;
        return false;
    }

    private void PlaceOrder(Order order, PostParams form)
    {
        var isOnItsWay = HasOpenOrder(order.Script) && IsBestBackupUploaded; // the player has clicked twice
        if (isOnItsWay || WarnIfCannotPlay()) return;
        if (!IsBestBackupUploaded || IsChangeUser) order.OnReplyLost();
        else if (UserManager.Instance.ReserveCoins(order.Price) is not { } settle)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            SaveCoins(UserSettings.Instance.Coins); // the server deducts the price from its own copy
            order.SettlePayment = settle;
            Profile.WriteString(GetOrderKey(order.Script), $"{FormatNumber(order.Price)} {order.Name}");
            Profile.SavePreferencNow(); // before sending, as the game may be closed when the reply arrives
            order.Request = Post(order.Script, form, isInTurn: true);
            _unsent.Orders.Add(order);
            Begin(AwaitOutcome(order));
        }
    }

    private static DaoManagerEncrypted Profile => UserSettings.Instance.daoManager;

    private static string GetOrderKey(Script script) => $"{ProfileKeys.Ordered}{script.File} {GameServer.Identity}";

    /// <summary>Restores orders that had no reply yet when the game was closed, so that their outcome is looked up.</summary>
    private static void RestoreOrders()
    {
        if (!GameServer.HasBackEnd) return;
        RestoreOrder(Scripts.ChangeNick, CreateNickOrder);
        RestoreOrder(Scripts.CreateClan, static (name, price) => CreateClanOrder(name, price, static _ => ClanManager.PayForClan()));
    }

    private static void RestoreOrder(Script script, Func<string, int, Order> make)
    {
        if (HasOpenOrder(script) || Profile.ReadString(GetOrderKey(script), "").Split(' ', 2) is not [var price, var name]) return;
        var order = make(name, Math.Min(ConvertUtils.StringToInt(price), UserManager.Instance.Coins));
        order.IsReplyLost = true;
        order.SettlePayment = UserManager.Instance.ReserveCoins(order.Price)!;
        _unsent.Orders.Add(order);
    }

    /// <summary>Waits for the outcome of an order. A change of scene cancels this, and the next scene restarts it.</summary>
    private IEnumerator<Wait> AwaitOutcome(Order order)
    {
        while (order.Request == null)
        {
            yield return Wait.Frames(1);
            if (UserAccount.Instance.IsLogin) order.Request = order.RequestOutcome();
        }
        yield return Wait.For(order.Request);
        if (order.Request.Error != "" && !order.IsReplyLost)
        {
            Log($"{order.Script.File} was lost: {order.Request.Error}");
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
            yield return Wait.Seconds(ResendDelaySeconds);
            order.Request = order.RequestOutcome();
            yield return Wait.For(order.Request);
            RequireComparison(); // the server may have taken the lookup for a comparison of profiles, so compare again
        }
        var reply = order.Request.Text.Trim();
        CompleteOrder(order, order.IsReplyLost ? order.IsGrantedIn(reply) : reply == Answers.Ok, reply);
    }

    private void CompleteOrder(Order order, bool isGranted, string reply = "")
    {
        if (!_unsent.Orders.Remove(order)) return; // already settled by another open scene
        order.SettlePayment(isGranted);
        Profile.DeleteKey(GetOrderKey(order.Script)); // written to disk together with the new balance
        if (!order.IsReplyLost) SaveCoins(UserSettings.Instance.Coins); // after a lost reply, the next comparison sends them
        if (reply == Answers.WrongSender) RequestRefusalReason();
        if (isGranted) order.OnReply(Answers.Ok);
        else if (!order.IsReplyLost) order.OnReply(reply);
        if (MenuManager.Instance != null) SyncWithBackend(); // the order has delayed the comparison; elsewhere the next menu starts it
    }

    /// <param name="name">The new name of the player or the clan.</param>
    private sealed class Order(Script script, string name, int price)
    {
        public Script Script => script;
        public string Name => name;
        public int Price => price;

        /// <summary>
        /// Called with the server's reply. If the reply got lost, called with OK if the order turns out to have been granted, and otherwise
        /// not at all.
        /// </summary>
        public required Action<string> OnReply { get; init; }
        public required Action OnReplyLost { get; init; }

        /// <summary>Requests the data that shows whether the order was granted.</summary>
        public required Func<HttpRequest> RequestOutcome { get; init; }
        public required Func<string, bool> IsGrantedIn { get; init; }

        public Action<bool> SettlePayment { get; set; } = null!;

        /// <summary>
        /// The request for the order or for its outcome. Null for an order from before a restart, until the player is signed in.
        /// </summary>
        public HttpRequest? Request { get; set; }
        public bool IsReplyLost { get; set; }
    }
}
