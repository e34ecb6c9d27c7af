using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Keeps pending orders in the profile, so that their results can be looked up if the game is closed before the reply arrives.
/// </summary>
internal sealed class StoredOrders(UserSettings profile)
{
    private static string GetKey(Endpoint endpoint) => $"{ProfileKeys.PendingOrderPrefix}{endpoint.FileName} {GameServer.CredentialName}";

    public void Save(CoinOrder order)
    {
        var text = string.Create(CultureInfo.InvariantCulture, $"{order.Price} {order.Name}");
        profile.daoManager.WriteString(GetKey(order.Endpoint), text);
        profile.daoManager.SavePreferencNow();
    }

    /// <summary>Returns the name and the price of the pending order of this kind, or null if there is none.</summary>
    public (string Name, int Price)? Find(Endpoint endpoint) =>
        profile.daoManager.ReadString(GetKey(endpoint), "").Split(' ', 2) is [var price, var name]
            ? (name, ConvertUtils.StringToInt(price))
            : null;

    /// <summary>Deletes the order of this kind. The profile is saved later, together with the new balance.</summary>
    public void Delete(Endpoint endpoint) => profile.daoManager.DeleteKey(GetKey(endpoint));
}
