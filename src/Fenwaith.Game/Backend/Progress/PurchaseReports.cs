namespace Fenwaith.Game;

/// <summary>Reports purchases and upgrades. If the report of a vehicle, weapon or upgrade gets lost, the whole profile is uploaded.</summary>
internal sealed class PurchaseReports(ServerRequests requests, UserSettings profile, Market market)
{
    /// <summary>Raised when the server has replied to the report of a new vehicle or weapon.</summary>
    public event Action? Purchased;

    /// <summary>Raised with the product's id when the server has confirmed that an order from the app store is genuine.</summary>
    public event Action<string>? ProductConfirmed;

    public void ReportVehicle(int tankId)
    {
        var vehicle = Tanks.Get(tankId);
        requests.Send(Endpoints.PurchaseTank, new()
        {
            { "coin", profile.Coins }, { "tank", tankId },
            { "pw", vehicle.DefaultCannonId }, { "sw", vehicle.DefaultLauncherId }, // primary and secondary weapon
        }, reply => OnPurchaseReported("Purchase tank " + reply), retryType: RetryableRequest.Purchase);
    }

    public void ReportWeapon(int weaponId) => requests.Send(
        Endpoints.PurchaseWeapon, new() { { "coin", profile.Coins }, { "weapon", weaponId } },
        reply => OnPurchaseReported("PurchaseWeapon " + reply), retryType: RetryableRequest.Purchase);

    private void OnPurchaseReported(string logMessage)
    {
        requests.WriteLog(logMessage);
        Purchased?.Invoke();
    }

    /// <summary>Reports a new booster. If this gets lost, nothing is sent again, because the shop uploads the profile anyway.</summary>
    public void ReportBooster(BoosterId boosterId, int tankId) =>
        requests.Send(Endpoints.PurchaseBooster, new() { { "booster", (int)boosterId }, { "tank", tankId } });

    /// <summary>Reports an order from the app store, so that the server can check whether it is genuine.</summary>
    public void ReportProduct(string orderId, string productId)
    {
        RequestForm form = new()
        {
            { "orderId", orderId }, { "productId", productId }, { "marketId", market.IdToInt }, { "coins", profile.Coins },
        };
        requests.Send(Endpoints.PurchaseProduct, form, reply =>
        {
            requests.WriteLog($"Purchase product {reply} orderId:{orderId} productId:{productId}");
            if (reply == Replies.Yes) ProductConfirmed?.Invoke(productId);
        }, retryType: RetryableRequest.Options);
    }

    public void UploadVehicleUpgrades(int tankId)
    {
        var vehicle = new TankUpgrades(tankId, profile.Store);
        requests.Send(Endpoints.SaveVehicleUpgrades, new()
        {
            { "coin", profile.Coins }, { "tid", tankId },
            { "pweapon", vehicle.MountedWeapons.CannonId }, { "sweapon", vehicle.MountedWeapons.LauncherId }, // as in ReportVehicle

            // Current levels of firepower, protection, crew, mobility and view range
            { "fp", vehicle.FirePowerLevel }, { "pr", vehicle.Shield.Level }, { "cs", vehicle.CrewLevel },
            { "mo", vehicle.Engine.Level }, { "vr", vehicle.Range.Level },

            // When each running upgrade ends, and the last stage that the player has bought
            { "protime", UpgradeTime.ToText(vehicle.Shield.EndTime) }, { "propur", vehicle.Shield.BoughtStage },
            { "engtime", UpgradeTime.ToText(vehicle.Engine.EndTime) }, { "engpur", vehicle.Engine.BoughtStage },
            { "rantime", UpgradeTime.ToText(vehicle.Range.EndTime) }, { "ranpur", vehicle.Range.BoughtStage },
        }, retryType: RetryableRequest.Upgrade);
    }

    public void UploadWeaponUpgrades(int weaponId)
    {
        var upgrade = new WeaponUpgrades(weaponId, profile.Store).Upgrade;
        requests.Send(Endpoints.SaveWeaponUpgrade, new()
        {
            { "coin", profile.Coins }, { "wid", weaponId }, { "level", upgrade.Level },
            { "maxpurchases", upgrade.BoughtStage }, { "upgtime", UpgradeTime.ToText(upgrade.EndTime) },
        }, retryType: RetryableRequest.Upgrade);
    }
}
