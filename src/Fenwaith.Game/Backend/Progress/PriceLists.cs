namespace Fenwaith.Game;

/// <summary>Fetches prices and rewards, which the server can change at any time. Incomplete lists are ignored.</summary>
internal sealed class PriceLists(ServerRequests requests, ServerSession session)
{
    public event Action? Changed;

    public void FetchMedalRewards() => FetchList(Endpoints.GetMedalPrice, StoreMedalReward);
    public void FetchAchievementRewards() => FetchList(Endpoints.GetAchievementPrice, StoreAchievementReward);
    public void FetchVehiclePrices() =>
        FetchList(Endpoints.GetTierPrice, StoreVehiclePrice, clearOldEntries: VehiclePrices.Reset);

    /// <param name="clearOldEntries">Called before a complete list is stored. Only needed if the new list may lack some of the old entries.</param>
    private void FetchList(Endpoint endpoint, Action<string> storeEntry, Action? clearOldEntries = null)
    {
        // Captured now, because another sign-in could replace the cipher before the reply arrives.
        var cipher = session.Login.Cipher;
        requests.Send(endpoint, new(), reply =>
        {
            if (reply == "") return; // the server doesn't know this player yet
            // The reply consists of the count, the entries and an empty part at the end.
            var parts = Records.Split(cipher.Decrypt(reply) ?? "", Separator.Field);
            if (!IsCompleteList(parts))
            {
                Log.Error($"{endpoint.FileName} error incorrect lenght: {parts.Length} != {parts[0]}");
                return;
            }
            clearOldEntries?.Invoke();
            foreach (var entry in parts.AsSpan(1..^1)) storeEntry(entry);
            Changed?.Invoke();
        });
    }

    /// <summary>Whether a reply has as many entries as it says in its first part.</summary>
    internal static bool IsCompleteList(string[] replyParts)
    {
        var entryCount = replyParts.Length - 2; // without the count and the empty part at the end
        return int.TryParse(replyParts[0], NumberStyles.None, CultureInfo.InvariantCulture, out var count) && count == entryCount;
    }

    public static void StoreMedalReward(string entry)
    {
        var fields = new FieldReader(entry, Separator.Pair);
        var name = fields.ReadText();
        var gold = fields.ReadInt(min: 0);
        if (!fields.HasFailed) MedalRewards.Current.Set(name, gold);
    }

    public static void StoreAchievementReward(string entry)
    {
        var fields = new FieldReader(entry, Separator.Number);
        var achievementNumber = fields.ReadInt();
        var gold = fields.ReadInt(min: 0);
        var coins = fields.ReadInt(min: 0);
        if (!fields.HasFailed) AchievementList.Instance.SetReward(achievementNumber, gold, coins);
    }

    /// <summary>Reads a tier and the price of its vehicles. Prices below 1 are ignored, so that no vehicle is ever free.</summary>
    public static void StoreVehiclePrice(string entry)
    {
        var fields = new FieldReader(entry, Separator.Pair);
        var tier = fields.ReadInt();
        var coins = fields.ReadInt(min: 1);
        if (!fields.HasFailed) VehiclePrices.Store(tier, coins);
    }
}
