using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>An order for something that the server sells for coins.</summary>
/// <param name="name">The new name of the player or the clan.</param>
internal sealed class CoinOrder(Endpoint endpoint, string name, int price)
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
}

/// <summary>An order whose result isn't known yet.</summary>
/// <param name="payment">The coins that are reserved for the order.</param>
internal sealed class PendingOrder(CoinOrder order, CoinReservation payment)
{
    public CoinOrder Order => order;
    public CoinReservation Payment => payment;

    /// <summary>
    /// The request that places the order or looks up its result. Null after a restart, until the player has signed in.
    /// </summary>
    public HttpRequest? Request { get; set; }
    public bool IsReplyLost { get; set; }
}
