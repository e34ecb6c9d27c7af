using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The boosters of one vehicle, with a property for each slot. Slots that don't exist are ignored.</summary>
public sealed class BoosterManagerUUI(int tankId) : VehicleBoosters(tankId)
{
    public int tankId => TankId;
    public TankVR tankVR => new(TankId);
    public WeaponVR weaponVR => new(new TankUpgrades(TankId).MountedWeapons.CannonId);
    public WeaponVR rocketVR => new(Tanks.Get(TankId).DefaultLauncherId);

    public Booster Slot1Booster { get => this[SlotId.slot01]; set => this[SlotId.slot01] = value; }
    public Booster Slot2Booster { get => this[SlotId.slot02]; set => this[SlotId.slot02] = value; }
    public Booster Slot3Booster { get => this[SlotId.slot03]; set => this[SlotId.slot03] = value; }
    public Booster Slot4Booster { get => this[SlotId.slot04]; set => this[SlotId.slot04] = value; }
    public bool isSlot1AutoRefill => IsAutoRefill(SlotId.slot01);
    public bool isSlot2AutoRefill => IsAutoRefill(SlotId.slot02);
    public bool isSlot3AutoRefill => IsAutoRefill(SlotId.slot03);
    public bool isSlot4AutoRefill => IsAutoRefill(SlotId.slot04);

    public Booster? GetSlotBooster(SlotId slot) => Enum.IsDefined(slot) ? this[slot] : null;
    public void SetSlotAutoRefill(SlotId slot, bool isOn)
    {
        if (Enum.IsDefined(slot)) SetAutoRefill(slot, isOn);
    }

    public void SetBoosterToSlot(SlotId slot, Booster booster)
    {
        if (Enum.IsDefined(slot)) this[slot] = booster;
    }

    public void AddToPurchasedList(BoosterId boosterId) => Record.Add(boosterId);
    public bool IsPurchasable(Booster booster) => UserManager.Instance.Wallet.Coins >= booster.Price;
    public bool Purchase(Booster booster) => new BoosterShop(this, UserManager.Instance.Wallet).TryBuy(booster);
    public void AutoRefillSlot(SlotId slot, Booster booster) => new BoosterShop(this, UserManager.Instance.Wallet).Refill(slot, booster);
    public WeaponSettings ApplyWeaponBooster(WeaponSettings settings, Booster booster) => booster.Kind.ApplyTo(settings);
    public TankSettings ApplyBooster(TankSettings settings, Booster booster) => booster.Kind.ApplyTo(settings);

    public static string DaoKey(int tankId) => VehicleKeys.GetBoostersKey(tankId);
    public static string WeaponDaoKey(int weaponId) => WeaponKeys.GetBoostersKey(weaponId);
}

/// <summary>Removes the boosters of a vehicle.</summary>
public sealed class BoosterManager(int tankId)
{
    public static string DaoKey(int tankId) => VehicleKeys.GetBoostersKey(tankId);
    public void DeleteAllBoosters() => UserSettings.Instance.Store.DeleteKey(DaoKey(tankId));
}
