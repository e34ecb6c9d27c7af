namespace Fenwaith.Game;

/// <summary>Fetches prices and rewards, which the server can change at any time. Incomplete lists are ignored.</summary>
internal sealed class PriceLists(ServerRequests requests, ServerSession session)
{
    public event Action? Changed;

    public void FetchMedalRewards() => FetchList(Endpoints.GetMedalPrice, StoreMedalReward);
    public void FetchAchievementRewards() => FetchList(Endpoints.GetAchievementPrice, StoreAchievementReward);
    public void FetchVehiclePrices() => FetchList(Endpoints.GetTierPrice, StoreVehiclePrice, onListReceived: VehiclePrices.Reset);

    /// <param name="onListReceived">Called before the entries of a complete list are stored.</param>
    private void FetchList(Endpoint endpoint, Action<string> storeEntry, Action? onListReceived = null)
    {
        var cipher = session.Login.Cipher; // captured now, because another sign-in could replace the cipher before the reply arrives
        requests.Send(endpoint, new(), reply =>
        {
            if (reply == "") return; // the server doesn't know this player yet
            var parts = Records.Split(cipher.Decrypt(reply) ?? "", Separator.Field);
            if (!IsCompleteList(parts))
            {
                Log.Error($"{endpoint.FileName} error incorrect lenght: {parts.Length} != {parts[0]}");
                return;
            }
            onListReceived?.Invoke();
            foreach (var entry in parts.AsSpan(1..^1)) storeEntry(entry); // without the count and the empty part at the end
            Changed?.Invoke();
        });
    }

    /// <summary>Whether a reply has the number of entries, the entries, and an empty part after the last separator.</summary>
    internal static bool IsCompleteList(string[] replyParts) =>
        int.TryParse(replyParts[0], NumberStyles.None, CultureInfo.InvariantCulture, out var count) && replyParts.Length - 2 == count;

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

/// <summary>Gold that a player earns for each medal in a battle, until the server sends other values.</summary>
public sealed class MedalRewards
{
    static MedalRewards() => GameHost.GameStarting += static () => Current = new();

    public static MedalRewards Current { get; private set; } = new();

    public int Executioner { get; private set; } = 8;
    public int Defender { get; private set; } = 5;
    public int AceGunner { get; private set; } = 2;
    public int DroneKiller { get; private set; } = 1;

    /// <param name="medal">The medal's name in the server's list. Unknown ones are ignored.</param>
    public void Set(string medal, int gold)
    {
        switch (medal)
        {
            case nameof(Executioner): Executioner = gold; break;
            case nameof(Defender): Defender = gold; break;
            case nameof(AceGunner): AceGunner = gold; break;
            case nameof(DroneKiller): DroneKiller = gold; break;
        }
    }
}
