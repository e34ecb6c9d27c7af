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

    /// <summary>Sends a request whose reply shows whether the order was granted.</summary>
    public required Func<HttpRequest> LookUp { get; init; }

    /// <summary>Reads from the reply to <see cref="LookUp"/> whether the order was granted.</summary>
    public required Func<string, bool> IsGranted { get; init; }
}

internal sealed class PendingOrder(CoinOrder order, CoinReservation payment)
{
    public CoinOrder Order => order;
    public CoinReservation Payment => payment;

    /// <summary>The order itself or, if its reply got lost, the latest lookup. Null after a restart, until the player has signed in.</summary>
    public HttpRequest? LatestRequest { get; set; }

    /// <summary>Whether the result has to be looked up, because the connection failed or the game was restarted.</summary>
    public bool NeedsLookup { get; set; }
}

/// <summary>Keeps pending orders in the profile, so that their results can be looked up after a restart.</summary>
internal sealed class StoredOrders(UserSettings profile)
{
    private static string GetKey(Endpoint endpoint) =>
        $"{ProfileKeys.PendingOrderPrefix}{endpoint.FileName} {GameServer.CredentialName}";

    public void Save(CoinOrder order)
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"{order.Price} {order.Name}");
        profile.Store.WriteString(GetKey(order.Endpoint), text);
        profile.Store.Save();
    }

    /// <summary>Returns the name and the price of the pending order of this kind, or null if there is none.</summary>
    public (string Name, int Price)? Find(Endpoint endpoint)
    {
        var fields = profile.Store.ReadString(GetKey(endpoint), "").Split(' ', 2);
        return fields is [var price, var name] ? (name, ConvertUtils.StringToInt(price)) : null;
    }

    /// <summary>Deletes the order of this kind. The profile is saved later, together with the new balance.</summary>
    public void Delete(Endpoint endpoint) => profile.Store.DeleteKey(GetKey(endpoint));
}
