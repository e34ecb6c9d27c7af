using Fenwaith.Net;
using PostParams = Fenwaith.Game.BackEndManager.PostParams;

namespace Fenwaith.Game;

/// <summary>
/// Reports purchases and upgrades to the server. The player's profile already contains them. So if a request for a vehicle, a weapon or an
/// upgrade gets lost, the whole profile is uploaded instead.
/// </summary>
internal sealed class PurchaseReports(ServerRequests requests, UserSettings profile)
{
    /// <summary>Raised when the server knows about a new vehicle or weapon.</summary>
    public event Action? Purchased;

    public void ReportVehicle(int tankId)
    {
        var vehicle = Tanks.Get(tankId);
        requests.Start(Endpoints.PurchaseTank, new()
        {
            { "coin", profile.Coins }, { "tank", tankId },
            { "pw", vehicle.DefaultCannonId }, { "sw", vehicle.DefaultLauncherId },
        }, reply => RecordPurchase("Purchase tank " + reply), retryType: RetryableRequest.Purchase);
    }

    public void ReportWeapon(int weaponId) => requests.Start(
        Endpoints.PurchaseWeapon, new() { { "coin", profile.Coins }, { "weapon", weaponId } },
        reply => RecordPurchase("PurchaseWeapon " + reply), retryType: RetryableRequest.Purchase);

    private void RecordPurchase(string message)
    {
        requests.Log(message);
        Purchased?.Invoke();
    }

    public void ReportBooster(BoosterId boosterId, int tankId) =>
        requests.Start(Endpoints.PurchaseBooster, new() { { "booster", (int)boosterId }, { "tank", tankId } });

    public void ReportProduct(string orderId, string productId)
    {
        PostParams form = new()
        {
            { "orderId", orderId }, { "productId", productId },
            { "marketId", Market.Instance.IdToInt }, { "coins", profile.Coins },
        };
        requests.Start(Endpoints.PurchaseProduct, form, reply =>
        {
            requests.Log($"Purchase product {reply} orderId:{orderId} productId:{productId}");
            if (reply == Replies.Yes) FacebookAnalytics.Instance?.LogFacebookEvent("Purchase", productId);
        }, retryType: RetryableRequest.Setup);
    }

    public void UploadVehicleUpgrades(int tankId)
    {
        var vehicle = new TankUpgrades(tankId);
        requests.Start(Endpoints.TankUpgrades, new()
        {
            { "coin", profile.Coins }, { "tid", tankId },
            { "pweapon", vehicle.MountedWeapons.CannonId }, { "sweapon", vehicle.MountedWeapons.LauncherId },
            { "fp", vehicle.FirePowerLevel }, { "pr", vehicle.Shield.Level }, { "cs", vehicle.CrewLevel },
            { "mo", vehicle.Engine.Level }, { "vr", vehicle.Range.Level },
            { "protime", UpgradeTime.ToText(vehicle.Shield.EndTime) }, { "propur", vehicle.Shield.BoughtStage },
            { "engtime", UpgradeTime.ToText(vehicle.Engine.EndTime) }, { "engpur", vehicle.Engine.BoughtStage },
            { "rantime", UpgradeTime.ToText(vehicle.Range.EndTime) }, { "ranpur", vehicle.Range.BoughtStage },
        }, retryType: RetryableRequest.Upgrade);
    }

    public void UploadWeaponUpgrades(int weaponId)
    {
        var upgrade = new WeaponUpgrades(weaponId).Upgrade;
        requests.Start(Endpoints.WeaponUpgrade, new()
        {
            { "coin", profile.Coins }, { "wid", weaponId }, { "level", upgrade.Level },
            { "maxpurchases", upgrade.BoughtStage }, { "upgtime", UpgradeTime.ToText(upgrade.EndTime) },
        }, retryType: RetryableRequest.Upgrade);
    }
}
