using Fenwaith.Net;

namespace Fenwaith.Game;

public enum SlotId { slot01 = 1, slot02, slot03, slot04 }

/// <summary>
/// One vehicle's boosters: slot 1 acts on the cannon, the others on the vehicle. A battle uses up what is in the slots and may buy it
/// again. Whoever needs them makes a new object; each change stands in the profile at once.
/// </summary>
public sealed class BoosterManagerUUI
{
    private const int Slots = 4;

    private readonly BoosterId[] _slots;
    private readonly bool[] _refills;
    private readonly List<BoosterId> _purchasedList = [];
    private readonly int _weaponId;

    public BoosterManagerUUI(int tankId)
    {
        this.tankId = tankId;
        _weaponId = new TankUpgrades(tankId).WeaponPrimaryID;
        tankVR = new(tankId);
        weaponVR = new(_weaponId);
        rocketVR = new(TankManager.Instance.GetTank(tankId).DefaultSecondaryWeapon);
        // The text is "slots/owned/refills", each a list; what is missing or unreadable counts as nothing.
        var groups = Records.Split(StringUtils.TrimBackslashes(Store.ReadString(DaoKey(tankId), "")), Separator.Group);
        _slots = Array.ConvertAll(Numbers(0), static number => (BoosterId)number);
        if (groups.Length > 1)
            foreach (var number in StringUtils.ToIntArrayByComma(groups[1])) AddToPurchasedList((BoosterId)number);
        _refills = Array.ConvertAll(Numbers(2), ConvertUtils.IntToBool);

        int[] Numbers(int group) => StringUtils.ToIntArrayByComma(groups.ElementAtOrDefault(group), Slots);
    }

    public int tankId { get; }
    public TankVR tankVR { get; }
    public WeaponVR weaponVR { get; }
    public WeaponVR rocketVR { get; }

    public BoosteruUI Slot1Booster { get => Booster(SlotId.slot01); set => SetBoosterToSlot(SlotId.slot01, value); }
    public BoosteruUI Slot2Booster { get => Booster(SlotId.slot02); set => SetBoosterToSlot(SlotId.slot02, value); }
    public BoosteruUI Slot3Booster { get => Booster(SlotId.slot03); set => SetBoosterToSlot(SlotId.slot03, value); }
    public BoosteruUI Slot4Booster { get => Booster(SlotId.slot04); set => SetBoosterToSlot(SlotId.slot04, value); }

    public bool isSlot1AutoRefill => _refills[0];
    public bool isSlot2AutoRefill => _refills[1];
    public bool isSlot3AutoRefill => _refills[2];
    public bool isSlot4AutoRefill => _refills[3];

    public bool IsAutoRefill(SlotId slot) => IsSlot(slot) && _refills[(int)slot - 1];

    private static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    public static string DaoKey(int tankId) => VehicleKeys.Boosters(tankId);
    public static string WeaponDaoKey(int weaponId) => WeaponKeys.Boosters(weaponId);

    public BoosteruUI? GetSlotBooster(SlotId slot) => IsSlot(slot) ? Booster(slot) : null;

    /// <summary>What was in the slot stays owned.</summary>
    public void SetBoosterToSlot(SlotId slot, BoosteruUI booster)
    {
        if (!IsSlot(slot)) return;
        _slots[(int)slot - 1] = booster.Id;
        Write();
    }

    public void SetSlotAutoRefill(SlotId slot, bool isOn)
    {
        if (IsSlot(slot)) _refills[(int)slot - 1] = isOn;
        Write();
    }

    public bool IsPurchased(BoosterId id) => _purchasedList.Contains(id);
    public bool IsPurchasable(BoosteruUI booster) => UserManager.Instance.Coins >= booster.Price;

    /// <summary>
    /// Whether the vehicle and its weapons are not good enough yet. Both ratings count as they are shown: sums of tenths end a hair apart.
    /// </summary>
    public bool IsLocked(BoosteruUI booster) =>
        MathUtils.Round1(tankVR.CurrentVR + weaponVR.CurrentVR + rocketVR.CurrentVR) < MathUtils.Round1(GetLockVR(booster));

    /// <summary>The rating that opens it.</summary>
    public float GetLockVR(BoosteruUI booster) =>
        tankVR.GetBoosterLockVR(booster) + weaponVR.GetBoosterLockVR(booster) + rocketVR.GetBoosterLockVR(booster);

    public void AddToPurchasedList(BoosterId id)
    {
        if (id != BoosterId.Empty && !IsPurchased(id)) _purchasedList.Add(id);
    }

    /// <returns>Whether the player could pay.</returns>
    public bool Purchase(BoosteruUI booster)
    {
        if (!UserManager.Instance.SubCoins(booster.Price)) return false;
        AddToPurchasedList(booster.Id);
        Write();
        BackEndManager.Instance?.BackupAccountDelayed();
        BackEndManager.Instance?.PurchaseBooster(booster.Id, tankId);
        return true;
    }

    /// <summary>The booster is used up, in whatever slots it sits.</summary>
    public void Consume(BoosterId id)
    {
        if (id == BoosterId.Empty) return;
        _purchasedList.Remove(id);
        for (var i = 0; i < Slots; i++)
            if (_slots[i] == id) _slots[i] = BoosterId.Empty;
        Write();
    }

    /// <summary>At the start of a battle. The profile notes them, so that a killed game can still refill them.</summary>
    public void ConsumeAll()
    {
        Store.WriteString(ProfileKeys.UsedBoosters, StringUtils.JoinByComma([tankId, .. _slots.Select(static id => (int)id)]));
        for (var i = 0; i < Slots; i++) Consume(_slots[i]);
    }

    /// <summary>After a battle, or at the start after one in which the game was killed.</summary>
    public static void RefillUsed()
    {
        var used = StringUtils.ToIntArrayByComma(Store.ReadString(ProfileKeys.UsedBoosters, ""), 1 + Slots);
        if (used[0] == 0) return;
        Store.WriteString(ProfileKeys.UsedBoosters, "");
        var boosters = new BoosterManagerUUI(used[0]);
        foreach (var slot in Enum.GetValues<SlotId>())
            boosters.AutoRefillSlot(slot, BoosteruUI.CreateBooster((BoosterId)used[(int)slot], used[0]));
    }

    /// <summary>Buys what was in the slot again, if the player wants that and can pay.</summary>
    /// <param name="booster">As it was before <see cref="ConsumeAll"/>.</param>
    public void AutoRefillSlot(SlotId slot, BoosteruUI booster)
    {
        if (booster.IsEmpty || !IsSlot(slot) || !_refills[(int)slot - 1] || !Purchase(booster)) return;
        SetBoosterToSlot(slot, booster);
    }

    /// <summary>Changes the cannon's numbers for the coming battle.</summary>
    public WeaponSettings ApplyWeaponBoosters(WeaponSettings settings) => ApplyWeaponBooster(settings, Slot1Booster);

    /// <summary>Changes the vehicle's numbers for the coming battle. Each slot works on what the one before has left.</summary>
    public TankSettings ApplyBoosters(TankSettings settings)
    {
        settings = ApplyBooster(settings, Slot2Booster);
        settings = ApplyBooster(settings, Slot3Booster);
        return ApplyBooster(settings, Slot4Booster);
    }

    public WeaponSettings ApplyWeaponBooster(WeaponSettings settings, BoosteruUI booster)
    {
        if (booster.ShellDamageFactor > 0) settings.ShellDamageFactor = booster.ShellDamageFactor;
        return settings;
    }

    public TankSettings ApplyBooster(TankSettings settings, BoosteruUI booster)
    {
        if (booster.ArmorFactor > 0)
        {
            settings.HP = Times(booster.ArmorFactor, settings.HP);
            settings.shieldHP = Times(booster.ArmorFactor, settings.shieldHP);
        }
        if (booster.SpeedFactor > 0)
        {
            settings.flamabilityResist = ConvertUtils.BoolToInt(booster.Id == BoosterId.Fuel);
            settings.MaxSpeed = Times(booster.SpeedFactor, settings.MaxSpeed);
            settings.engineSpeed = Times(booster.SpeedFactor, settings.MaxSpeed); // counts twice here; battles go by MaxSpeed
            settings.MaxReverseSpeed = Times(booster.SpeedFactor, settings.MaxReverseSpeed);
        }
        settings.ViewRange += booster.ViewRangeFactor;
        if (booster.SniperFieldOfView > 0) settings.SniperFieldOfView = booster.SniperFieldOfView;
        return settings;
    }

    private static int Times(float factor, int value) => (int)MathF.Round(factor * value);
    private BoosteruUI Booster(SlotId slot) => BoosteruUI.CreateBooster(_slots[(int)slot - 1], tankId);
    private static bool IsSlot(SlotId slot) => slot is >= SlotId.slot01 and <= SlotId.slot04;

    private void Write()
    {
        var text = Records.Join(Separator.Group,
            StringUtils.JoinByComma(Array.ConvertAll(_slots, static id => (int)id)),
            StringUtils.JoinByComma([.. _purchasedList.Select(static id => (int)id)]),
            StringUtils.JoinByComma(Array.ConvertAll(_refills, ConvertUtils.BoolToInt)));
        FWDebug.Log($"write booster>{DaoKey(tankId)} {text}");
        Store.WriteString(DaoKey(tankId), text);
        Store.WriteString(WeaponDaoKey(_weaponId), text);
    }
}
