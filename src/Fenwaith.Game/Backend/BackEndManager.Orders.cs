using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// What the server sells for coins: names and clans. The price lies aside until it is known what has become of an order, in whatever scene
/// that is. If the answer gets lost, the game looks for itself.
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
        if (IsOnOrder(order.Script) || TellWhyNotHere()) return;
        if (!IsBestBackupUploaded || IsChangeUser) order.Unanswered();
        else if (UserManager.Instance.LayAside(order.Price) is not { } settle)
            WindowManager.ShowWindowSystemMessage()?.ShowNotEnoughCoins();
        else
        {
            SaveCoins(UserSettings.Instance.Coins); // the server takes the price off its own copy
            order.Settle = settle;
            order.Request = Post(order.Script, form, isInTurn: true);
            _unheard.Orders.Add(order);
            Begin(Follow(order));
        }
    }

    /// <summary>A change of scene ends this, and the next scene begins it again.</summary>
    private IEnumerator<Wait> Follow(Order order)
    {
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
        if (!order.IsLost) SaveCoins(UserSettings.Instance.Coins); // otherwise the next comparison does
        if (reply == Answers.NotThisNick) AskWhyRefused();
        if (isGranted) order.Answered(Answers.Ok);
        else if (!order.IsLost) order.Answered(reply);
        if (MenuManager.Instance != null) SyncWithBackend(); // it has waited for this; elsewhere the next menu does it
    }

    private sealed class Order(Script script, int price)
    {
        public Script Script => script;
        public int Price => price;

        /// <summary>Gets the server's word. Without one it is told once that the order was granted after all, or nothing.</summary>
        public required Action<string> Answered { get; init; }
        public required Action Unanswered { get; init; }

        /// <summary>Asks for what shows whether the order was granted.</summary>
        public required Func<HttpRequest> LookUp { get; init; }
        public required Func<string, bool> IsGrantedIn { get; init; }

        public Action<bool> Settle { get; set; } = null!;
        public HttpRequest Request { get; set; } = null!;
        public bool IsLost { get; set; }
    }
}
