using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A snapshot of the player's coins, gold and possessions, with the price of each next upgrade.</summary>
internal sealed class PossessionsSnapshot
{
    public static readonly TankUpgradeEnum[] UpgradeKinds =
        [TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    private readonly Dictionary<string, (int PurchasedSteps, int Price)> _items = [];
    private readonly Dictionary<string, (int Level, DateTime EndTime, int DurationSeconds)> _upgrades = [];
    private readonly int _coins = UserSettings.Instance.Coins, _gold = UserSettings.Instance.Golds;
    private readonly long _changeCount = UserSettings.Instance.daoManager.ChangeCount;

    /// <summary>Whether the profile is unchanged since the snapshot was taken.</summary>
    public bool IsProfileUnchanged => _changeCount == UserSettings.Instance.daoManager.ChangeCount;

    public PossessionsSnapshot()
    {
        foreach (var tank in Tanks.All) AddVehicle(tank);
        foreach (var weapon in Weapons.All.Where(static weapon => !weapon.IsRocket))
        {
            var upgrades = new WeaponUpgrades(weapon.GetWeaponID());
            _items[$"cannon {weapon.Name}"] = (upgrades.IsWeaponPurchased() ? 1 : 0, upgrades.WeaponPriceCoins);
            if (!upgrades.IsWeaponPurchased()) continue;
            var vehicleId = Tanks.Mosquito.GetTankID(); // cannon upgrades are the same on every vehicle
            AddUpgrade(UpgradableItem.Load(TankUpgradeEnum.Weapon, vehicleId, weapon.GetWeaponID()));
        }
    }

    private void AddVehicle(Tank tank)
    {
        var (id, vehicleUpgrades) = (tank.GetTankID(), new TankUpgrades(tank.GetTankID()));
        _items[$"vehicle {tank.Name}"] = (vehicleUpgrades.IsTankPurchased() ? 1 : 0, vehicleUpgrades.TankPriceCoins);
        if (!vehicleUpgrades.IsTankPurchased()) return;
        foreach (var kind in UpgradeKinds)
            if (kind != TankUpgradeEnum.Weapon) AddUpgrade(UpgradableItem.Load(kind, id, cannonId: 0));
        var boosters = new VehicleBoosters(id, UserSettings.Instance);
        foreach (var booster in Enum.GetValues<BoosterId>())
        {
            var price = new Booster(booster, id).Price;
            _items[$"{booster} of {tank.Name}"] = (boosters.IsPurchased(booster) ? 1 : 0, price);
        }
    }

    private void AddUpgrade(UpgradableItem item)
    {
        var name = $"{item.Kind} {item.Id}";
        _items[name] = (item.Level + (item.IsUpgrading ? 1 : 0), item.Price);
        _upgrades[name] = (item.Level, item.Timer.EndTime ?? DateTime.MaxValue, (int)item.Timer.Duration.TotalSeconds);
        var unlockedStages = Enumerable.Range(1, UpgradableItem.StageCount).Count(item.IsStageUnlocked);
        _items[$"stage of {name}"] = (unlockedStages, item.StagePrice);
    }

    /// <summary>
    /// Compares this snapshot with an earlier one, and adds an error for each item that wasn't paid for and each payment without an item.
    /// </summary>
    /// <returns>The number of items received.</returns>
    public int CheckPayments(PossessionsSnapshot earlier, List<string> errors)
    {
        if (_coins < 0 || _gold < 0) errors.Add($"{_coins} coins, {_gold} gold");
        // Exchanging all gold for coins isn't a purchase.
        if (_gold == 0 && _coins - earlier._coins == earlier._gold * StaticIdentifiers.COEF_FOR_COINS) return 0;
        var receivedItems = _items.Keys.Where(WasReceived).ToList();
        var hasNewVehicle = receivedItems.Exists(static name => name.StartsWith("vehicle ", StringComparison.Ordinal));
        // The price of a new vehicle includes its cannon.
        if (hasNewVehicle) receivedItems.RemoveAll(static name => name.StartsWith("cannon ", StringComparison.Ordinal));
        var (expectedCoins, paidCoins) = (receivedItems.Sum(name => earlier._items[name].Price), earlier._coins - _coins);
        if (expectedCoins != paidCoins) errors.Add($"{paidCoins} coins instead of {expectedCoins} for {string.Join(", ", receivedItems)}");

        var finishedEarly = _upgrades.Keys.Where(WasFinishedEarly).ToList();
        var upgrades = finishedEarly.Select(name => earlier._upgrades[name]);
        var expectedGold = upgrades.Sum(static upgrade => UpgradePrices.GetGoldPrice(GetRemainingTime(upgrade), upgrade.DurationSeconds));
        var paidGold = earlier._gold - _gold;
        var isGoldWrong = Math.Abs(expectedGold - paidGold) > finishedEarly.Count; // the price may have dropped since the purchase
        if (isGoldWrong) errors.Add($"{paidGold} gold instead of {expectedGold} for {string.Join(", ", finishedEarly)}");
        return receivedItems.Count;

        bool WasReceived(string name) =>
            earlier._items.TryGetValue(name, out var previousState) && previousState.PurchasedSteps < _items[name].PurchasedSteps;

        bool WasFinishedEarly(string name) =>
            earlier._upgrades.TryGetValue(name, out var previousState)
                && previousState.Level < _upgrades[name].Level
                && previousState.EndTime > Clock.Utc;

        // Limited to the full duration, because restarting the game sets the clock back, which would make the result too long.
        static TimeSpan GetRemainingTime((int Level, DateTime EndTime, int DurationSeconds) upgrade) =>
            TimeSpan.FromSeconds(Math.Min(upgrade.DurationSeconds, (upgrade.EndTime - Clock.Utc).TotalSeconds));
    }
}
