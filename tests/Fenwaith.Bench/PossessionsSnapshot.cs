using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>A snapshot of the player's coins, gold and possessions, with the price of each next upgrade.</summary>
internal sealed class PossessionsSnapshot
{
    public static readonly TankUpgradeEnum[] Kinds =
        [TankUpgradeEnum.Weapon, TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    private readonly Dictionary<string, (int Steps, int Price)> _items = [];
    private readonly Dictionary<string, (int Level, DateTime Ends, int Seconds)> _levels = [];
    private readonly int _coins = UserSettings.Instance.Coins, _golds = UserSettings.Instance.Golds;
    private readonly long _changes = UserSettings.Instance.daoManager.ChangeCount;

    /// <summary>Whether the profile is unchanged since the snapshot was taken.</summary>
    public bool IsCurrent => _changes == UserSettings.Instance.daoManager.ChangeCount;

    public PossessionsSnapshot()
    {
        foreach (var tank in Tanks.All) AddVehicle(tank);
        foreach (var weapon in Weapons.All.Where(static weapon => !weapon.IsRocket))
        {
            var upgrades = new WeaponUpgrades(weapon.GetWeaponID());
            _items[$"cannon {weapon.Name}"] = (upgrades.IsWeaponPurchased() ? 1 : 0, upgrades.WeaponPriceCoins);
            if (!upgrades.IsWeaponPurchased()) continue;
            var carrier = Tanks.Mosquito.GetTankID(); // cannon upgrades are the same on every vehicle
            AddLevels(new(TankUpgradeEnum.Weapon, carrier, weapon.GetWeaponID()));
        }
    }

    private void AddVehicle(Tank tank)
    {
        var (id, vehicle) = (tank.GetTankID(), new TankUpgrades(tank.GetTankID()));
        _items[$"vehicle {tank.Name}"] = (vehicle.IsTankPurchased() ? 1 : 0, vehicle.TankPriceCoins);
        if (!vehicle.IsTankPurchased()) return;
        foreach (var kind in Kinds)
            if (kind != TankUpgradeEnum.Weapon) AddLevels(new(kind, id, cannonId: 0));
        var boosters = new BoosterManagerUUI(id);
        foreach (var booster in Enum.GetValues<BoosterId>())
        {
            var price = BoosteruUI.CreateBooster(booster, id).Price;
            _items[$"{booster} of {tank.Name}"] = (boosters.IsPurchased(booster) ? 1 : 0, price);
        }
    }

    private void AddLevels(UpgradableItem subject)
    {
        var name = $"{subject.Kind} {subject.Id}";
        _items[name] = (subject.Level + (subject.IsRunning ? 1 : 0), subject.Price);
        _levels[name] = (subject.Level, subject.EndsAt, (int)subject.Duration.TotalSeconds);
        var open = Enumerable.Range(1, UpgradableItem.Stages).Count(subject.IsStageUnlocked);
        _items[$"stage of {name}"] = (open, subject.GetStagePrice(open + 1));
    }

    /// <summary>
    /// Compares this snapshot with an earlier one, and adds an error for each item that wasn't paid for and each payment without an item.
    /// </summary>
    /// <returns>The number of items received.</returns>
    public int Since(PossessionsSnapshot before, List<string> faults)
    {
        if (_coins < 0 || _golds < 0) faults.Add($"{_coins} coins, {_golds} gold");
        // If the player has exchanged all gold for coins, nothing was bought.
        if (_golds == 0 && _coins - before._coins == before._golds * StaticIdentifiers.COEF_FOR_COINS) return 0;
        var come = _items.Keys.Where(HasCome).ToList();
        var isVehicle = come.Exists(static name => name.StartsWith("vehicle ", StringComparison.Ordinal));
        // A new vehicle comes with its cannon.
        if (isVehicle) come.RemoveAll(static name => name.StartsWith("cannon ", StringComparison.Ordinal));
        var (price, paid) = (come.Sum(name => before._items[name].Price), before._coins - _coins);
        if (price != paid) faults.Add($"{paid} coins instead of {price} for {string.Join(", ", come)}");

        var early = _levels.Keys.Where(IsEarly).ToList();
        var upgrades = early.Select(name => before._levels[name]);
        var golds = upgrades.Sum(static was => UpgradePrices.Golds(Left(was), was.Seconds));
        var spent = before._golds - _golds;
        var isWrong = Math.Abs(golds - spent) > early.Count; // the price may have dropped slightly in the meantime
        if (isWrong) faults.Add($"{spent} gold instead of {golds} for {string.Join(", ", early)}");
        return come.Count;

        bool HasCome(string name) =>
            before._items.TryGetValue(name, out var old) && old.Steps < _items[name].Steps;

        bool IsEarly(string name) =>
            before._levels.TryGetValue(name, out var old) && old.Level < _levels[name].Level && old.Ends > Clock.Utc;

        // Never more than the full duration: each restart of the game sets the clock back, and the upgrade may have started after the
        // snapshot.
        static TimeSpan Left((int Level, DateTime Ends, int Seconds) was) =>
            TimeSpan.FromSeconds(Math.Min(was.Seconds, (was.Ends - Clock.Utc).TotalSeconds));
    }
}
