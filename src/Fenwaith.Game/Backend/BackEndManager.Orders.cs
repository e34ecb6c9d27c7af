using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the server sells for coins: names and clans. The price lies aside until it is known what has become of an order, in whatever scene
/// that is, or at the next start. If the answer gets lost, the game looks for itself.
/// </summary>
public sealed partial class BackEndManager
{
    /// <summary>Whether something of that kind is on order. Nobody orders it twice.</summary>
    internal static bool IsOnOrder(Script script)
    {
        foreach (var order in _unheard.Orders)
            if (order.Script == script) return true;
        return false;
    }

    private void Place(Order order, PostParams form)
    {
        var isOnItsWay = IsOnOrder(order.Script) && IsBestBackupUploaded; // a second click
        if (isOnItsWay || TellWhyNotHere()) return;
        if (!IsBestBackupUploaded || IsChangeUser) order.Unanswered();
        else if (UserManager.Instance.LayAside(order.Price) is not { } settle)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            SaveCoins(UserSettings.Instance.Coins); // the server takes the price off its own copy
            order.Settle = settle;
            Profile.WriteString(KeyOf(order.Script), $"{Text(order.Price)} {order.Name}");
            Profile.SavePreferencNow(); // before it leaves: the answer may find no game
            order.Request = Post(order.Script, form, isInTurn: true);
            _unheard.Orders.Add(order);
            Begin(Follow(order));
        }
    }

    private static DaoManagerEncrypted Profile => UserSettings.Instance.daoManager;

    private static string KeyOf(Script script) => $"{ProfileKeys.Ordered}{script.File} {GameServer.Identity}";

    /// <summary>The game was closed before an answer came, so now it looks for itself.</summary>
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

    /// <summary>A change of scene ends this, and the next scene begins it again.</summary>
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
            Log($"{order.Script.File} has got lost: {order.Request.Error}");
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
            FallBehind(); // whoever looks counts as in step with the server, and may not be
        }
        var reply = order.Request.Text.Trim();
        End(order, order.IsLost ? order.IsGrantedIn(reply) : reply == Answers.Ok, reply);
    }

    private void End(Order order, bool isGranted, string reply = "")
    {
        if (!_unheard.Orders.Remove(order)) return; // two scenes may be open
        order.Settle(isGranted);
        Profile.DeleteKey(KeyOf(order.Script)); // in one save with the price
        if (!order.IsLost) SaveCoins(UserSettings.Instance.Coins); // otherwise the next comparison does
        if (reply == Answers.NotThisNick) AskWhyRefused();
        if (isGranted) order.Answered(Answers.Ok);
        else if (!order.IsLost) order.Answered(reply);
        if (MenuManager.Instance != null) SyncWithBackend(); // it has waited for this; elsewhere the next menu does it
    }

    /// <param name="name">The new one, of the player or the clan.</param>
    private sealed class Order(Script script, string name, int price)
    {
        public Script Script => script;
        public string Name => name;
        public int Price => price;

        /// <summary>Gets the server's word. Without one it is told once that the order was granted after all, or nothing.</summary>
        public required Action<string> Answered { get; init; }
        public required Action Unanswered { get; init; }

        /// <summary>Asks for what shows whether the order was granted.</summary>
        public required Func<HttpRequest> LookUp { get; init; }
        public required Func<string, bool> IsGrantedIn { get; init; }

        public Action<bool> Settle { get; set; } = null!;

        /// <summary>None yet for an order from before the start: the game looks once it is signed in.</summary>
        public HttpRequest? Request { get; set; }
        public bool IsLost { get; set; }
    }
}
