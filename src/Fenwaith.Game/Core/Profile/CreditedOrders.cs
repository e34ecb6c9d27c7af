namespace Fenwaith.Game;

/// <summary>The IDs of all orders and vouchers that the player has been credited with, so that none is credited twice.</summary>
public sealed class CreditedOrders(UserSettings profile)
{
    private const string VoucherPrefix = "voucher_";

    private List<string> Ids => Split(profile.CreditedOrderIds);

    public bool Contains(string orderId) => Ids.Contains(orderId);

    /// <returns>False if the order was already known, or has no ID.</returns>
    public bool TryAdd(string? orderId)
    {
        if (string.IsNullOrEmpty(orderId) || Contains(orderId)) return false;
        profile.CreditedOrderIds = StringUtils.JoinByComma([.. Ids, orderId]);
        return true;
    }

    public void AddVoucher(string voucherCode) => TryAdd(VoucherPrefix + voucherCode);

    public static List<string> Split(string ids) => StringUtils.ToListByComma(ids, StringSplitOptions.RemoveEmptyEntries);
}
