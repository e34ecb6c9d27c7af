using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Orders of what the server sells for coins: names and clans. The price is set aside until the outcome is known, in a later scene or even
/// after a restart. If the reply gets lost, the game looks up whether the order was granted.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Whether an order of this kind is open. There can be only one at a time.</summary>
    internal static bool IsOnOrder(Script script)
    {
        foreach (var order in _unheard.Orders)
            if (order.Script == script) return true;
        return false;
    }

    private void Place(Order order, PostParams form)
    {
        var isOnItsWay = IsOnOrder(order.Script) && IsBestBackupUploaded; // the player has clicked twice
        if (isOnItsWay || TellWhyNotHere()) return;
        if (!IsBestBackupUploaded || IsChangeUser) order.Unanswered();
        else if (UserManager.Instance.LayAside(order.Price) is not { } settle)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            SaveCoins(UserSettings.Instance.Coins); // the server deducts the price from its own copy
            order.Settle = settle;
            Profile.WriteString(KeyOf(order.Script), $"{Text(order.Price)} {order.Name}");
            Profile.SavePreferencNow(); // before sending, as the game may be closed when the reply arrives
            order.Request = Post(order.Script, form, isInTurn: true);
            _unheard.Orders.Add(order);
            Begin(Follow(order));
        }
    }

    private static DaoManagerEncrypted Profile => UserSettings.Instance.daoManager;

    private static string KeyOf(Script script) => $"{ProfileKeys.Ordered}{script.File} {GameServer.Identity}";

    /// <summary>Restores orders whose reply hadn't arrived when the game was closed, so that their outcome is looked up.</summary>
    private static void RecallOrders()
    {
        if (!GameServer.HasWeb) return;
        Recall(Scripts.ChangeNick, OrderNick);
        Recall(Scripts.CreateClan, static (name, price) => OrderClan(name, price, static _ => ClanManager.PayForClan()));
    }

    private static void Recall(Script script, Func<string, int, Order> make)
    {
        if (IsOnOrder(script) || Profile.ReadString(KeyOf(script), "").Split(' ', 2) is not [var price, var name]) return;
        var order = make(name, Math.Min(ConvertUtils.StringToInt(price), UserManager.Instance.Coins));
        order.IsLost = true;
        order.Settle = UserManager.Instance.LayAside(order.Price)!;
        _unheard.Orders.Add(order);
    }

    /// <summary>Waits for the outcome of an order. A change of scene cancels this, and the next scene starts it again.</summary>
    private IEnumerator<Wait> Follow(Order order)
    {
        while (order.Request == null)
        {
            yield return Wait.Frames(1);
            if (UserAccount.Instance.IsLogin) order.Request = order.LookUp();
        }
        yield return Wait.For(order.Request);
        if (order.Request.Error != "" && !order.IsLost)
        {
            Log($"{order.Script.File} was lost: {order.Request.Error}");
            order.IsLost = true;
            order.Unanswered();
            if (!order.Request.HasLeft)
            {
                End(order, isGranted: false);
                yield break;
            }
        }
        while (order.Request.Error != "")
        {
            yield return Wait.Seconds(SecondsBetweenRepeats);
            order.Request = order.LookUp();
            yield return Wait.For(order.Request);
            FallBehind(); // the server may have taken the lookup for a comparison of profiles, so compare again
        }
        var reply = order.Request.Text.Trim();
        End(order, order.IsLost ? order.IsGrantedIn(reply) : reply == Answers.Ok, reply);
    }

    private void End(Order order, bool isGranted, string reply = "")
    {
        if (!_unheard.Orders.Remove(order)) return; // another open scene has done it
        order.Settle(isGranted);
        Profile.DeleteKey(KeyOf(order.Script)); // saved together with the price
        if (!order.IsLost) SaveCoins(UserSettings.Instance.Coins); // after a lost reply, the next comparison sends them
        if (reply == Answers.NotThisNick) AskWhyRefused();
        if (isGranted) order.Answered(Answers.Ok);
        else if (!order.IsLost) order.Answered(reply);
        if (MenuManager.Instance != null) SyncWithBackend(); // it has waited for this; elsewhere the next menu starts it
    }

    /// <param name="name">The new name of the player or the clan.</param>
    private sealed class Order(Script script, string name, int price)
    {
        public Script Script => script;
        public string Name => name;
        public int Price => price;

        /// <summary>
        /// Called with the server's reply. If that got lost, called with OK when the order was granted after all, and otherwise not at all.
        /// </summary>
        public required Action<string> Answered { get; init; }
        public required Action Unanswered { get; init; }

        /// <summary>Requests the data that shows whether the order was granted.</summary>
        public required Func<HttpRequest> LookUp { get; init; }
        public required Func<string, bool> IsGrantedIn { get; init; }

        public Action<bool> Settle { get; set; } = null!;

        /// <summary>Null for an order from before a restart, until the player is signed in and the game looks it up.</summary>
        public HttpRequest? Request { get; set; }
        public bool IsLost { get; set; }
    }
}
