using Fenwaith.Net;

namespace Fenwaith.Game;

// The player's money, purchases, battles and settings.
public sealed partial class BackEndManager
{
    public bool IsBuyProduct { get; set; }
    public RetryableRequest transmissionError => _session.UnsentData.LostRequests;

    public void SaveCoins(int coins) => _wallet.SaveCoins(coins);
    public void SaveGold(int gold) => _wallet.SaveGold(gold);
    public void SavePlatinumBattles(string platinumBattles) => _wallet.SavePremiumBattles(platinumBattles);
    public void PurchaseCoins() => _wallet.SaveBalances();
    public void ChangeUserAccount(string type, int price) => _wallet.ReportPrice(type, price);
    public void UploadClickToAds() => _wallet.ReportWatchedAd();
    public void SaveShoppingEvent(string reason) => _wallet.ReportShopping(reason);

    public void ConsumeGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) =>
        _wallet.ReportChange(Endpoints.ConsumeGolds, gold, coins, reason);

    public void AddGoldsAndCoins(int gold, int coins, ChangeAccountPrice reason) =>
        _wallet.ReportChange(Endpoints.AddGoldsAndCoins, gold, coins, reason);

    public void PurchaseTank(int tankId) => _purchases.ReportVehicle(tankId);
    public void PurchaseWeapon(int weaponId) => _purchases.ReportWeapon(weaponId);
    public void PurchaseBooster(BoosterId boosterId, int tankId) => _purchases.ReportBooster(boosterId, tankId);
    public void PurchaseProduct(string orderId, string productId) => _purchases.ReportProduct(orderId, productId);
    public void UploadTankUpgrades(int tankId) => _purchases.UploadVehicleUpgrades(tankId);
    public void UploadWeaponUpgrades(int weaponId) => _purchases.UploadWeaponUpgrades(weaponId);

    public void UploadLastBattle() => _battles.UploadLastBattle();
    public void UploadGameResults() => _battles.UploadResults();
    public void UploadTankStatistic(int tankId) => _battles.UploadVehicleStatistics(tankId);
    public void UploadClanWarResult() => _battles.ReportWarResult();

    public void UploadSetup() => _settings.UploadOptions();
    public void UploadSetupBlaster() => _settings.UploadControllerButtons();
    public void SaveArangeControl() => _settings.UploadTouchControls();
    public void SaveTapPointer() => _settings.UploadHelpPointers();
    public void SaveMedals() => _settings.UploadMedals();
    public void SaveAchievements() => _settings.UploadAchievements();
    public void SendFacebook() => _settings.ReportSocialPageVisit();
    public void GetMyOrderInLeaderBoard() => _settings.FetchRank();

    public void GetMedals() => _prices.FetchMedalRewards();
    public void GetAchievement() => _prices.FetchAchievementRewards();
    public void GetTierPrice() => _prices.FetchVehiclePrices();
    public static void SaveMedalsPrice(string price) => PriceLists.StoreMedalReward(price);
    public static void SaveAchievementPrice(string price) => PriceLists.StoreAchievementReward(price);
    public static void SaveTierPrice(string price) => PriceLists.StoreVehiclePrice(price);
}
