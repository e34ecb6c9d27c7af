namespace Fenwaith.Server;

/// <summary>
/// Sends the prices and rewards that the operator has changed in the table "setting". If the operator removes a row,
/// the game returns to its own value, at the latest when it is restarted.
/// </summary>
internal static class PriceEndpoints
{
    public static void RegisterHandlers(EndpointRouter endpoints)
    {
        // The name of a row is a medal such as "AceGunner", and its value is the gold for that medal.
        HandlePriceRequest(Endpoints.GetMedalPrice, "medal", Separator.Pair);
        // The name of a row is the number of an achievement, and its value is the gold and coins for it, with "x" between them.
        HandlePriceRequest(Endpoints.GetAchievementPrice, "achievement", Separator.Number);
        // The name of a row is the number of a tier, and its value is the price of a vehicle in coins.
        HandlePriceRequest(Endpoints.GetTierPrice, "tier", Separator.Pair);

        void HandlePriceRequest(Endpoint endpoint, string scope, string separator) =>
            endpoints.Handle(endpoint, async request => request.Cipher.Encrypt(await ListPrices(endpoints.Database, scope, separator)));
    }

    private static async Task<string> ListPrices(Database database, string scope, string separator)
    {
        var prices = await Settings.Load(database, scope);
        var count = prices.Count.ToString(CultureInfo.InvariantCulture);
        return Records.JoinRecords([count, .. prices.Select(price => price.Name + separator + price.Value)], Separator.Field);
    }
}
