using Fenwaith.Net;

namespace Fenwaith.Game;

public enum SlotId { slot01 = 1, slot02, slot03, slot04 }

/// <summary>
/// The boosters of one vehicle. Slot 1 affects the cannon, the others the vehicle. A battle uses up the boosters in the slots, and they can
/// be bought again automatically. Changes are written to the profile immediately, so create a new object whenever you need one.
/// </summary>
public sealed class BoosterManagerUUI
{
    private const int SlotCount = 4;

    private readonly BoosterId[] _slotBoosters;
    private readonly bool[] _autoRefills;
    private readonly List<BoosterId> _purchasedBoosters = [];
    private readonly int _weaponId;

    public BoosterManagerUUI(int tankId)
    {
        this.tankId = tankId;
        _weaponId = new TankUpgrades(tankId).WeaponPrimaryID;
        tankVR = new(tankId);
        weaponVR = new(_weaponId);
        rocketVR = new(Tanks.Get(tankId).DefaultSecondaryWeapon);
        // The format is "slots/owned/refills", each a list separated by commas. Missing or invalid parts count as empty.
        var storedLists = Records.Split(StringUtils.TrimBackslashes(Store.ReadString(DaoKey(tankId), "")), Separator.Group);
        _slotBoosters = Array.ConvertAll(ParseNumbers(0), static number => (BoosterId)number);
        if (storedLists.Length > 1)
            foreach (var number in StringUtils.ToIntArrayByComma(storedLists[1])) AddToPurchasedList((BoosterId)number);
        _autoRefills = Array.ConvertAll(ParseNumbers(2), ConvertUtils.IntToBool);

        int[] ParseNumbers(int listIndex) => StringUtils.ToIntArrayByComma(storedLists.ElementAtOrDefault(listIndex), SlotCount);
    }

    public int tankId { get; }
    public TankVR tankVR { get; }
    public WeaponVR weaponVR { get; }
    public WeaponVR rocketVR { get; }

    public BoosteruUI Slot1Booster { get => Booster(SlotId.slot01); set => SetBoosterToSlot(SlotId.slot01, value); }
    public BoosteruUI Slot2Booster { get => Booster(SlotId.slot02); set => SetBoosterToSlot(SlotId.slot02, value); }
    public BoosteruUI Slot3Booster { get => Booster(SlotId.slot03); set => SetBoosterToSlot(SlotId.slot03, value); }
    public BoosteruUI Slot4Booster { get => Booster(SlotId.slot04); set => SetBoosterToSlot(SlotId.slot04, value); }

    public bool isSlot1AutoRefill => _autoRefills[0];
    public bool isSlot2AutoRefill => _autoRefills[1];
    public bool isSlot3AutoRefill => _autoRefills[2];
    public bool isSlot4AutoRefill => _autoRefills[3];

    public bool IsAutoRefill(SlotId slot) => IsValidSlot(slot) && _autoRefills[(int)slot - 1];

    private static DaoManagerEncrypted Store => UserSettings.Instance.daoManager;

    public static string DaoKey(int tankId) => VehicleKeys.GetBoostersKey(tankId);
    public static string WeaponDaoKey(int weaponId) => WeaponKeys.GetBoostersKey(weaponId);

    public BoosteruUI? GetSlotBooster(SlotId slot) => IsValidSlot(slot) ? Booster(slot) : null;

    /// <summary>Puts a booster into a slot. The player keeps the one that was there before.</summary>
    public void SetBoosterToSlot(SlotId slot, BoosteruUI booster)
    {
        if (!IsValidSlot(slot)) return;
        _slotBoosters[(int)slot - 1] = booster.Id;
        SaveSlots();
    }

    public void SetSlotAutoRefill(SlotId slot, bool isOn)
    {
        if (IsValidSlot(slot)) _autoRefills[(int)slot - 1] = isOn;
        SaveSlots();
    }

    public bool IsPurchased(BoosterId boosterId) => _purchasedBoosters.Contains(boosterId);
    public bool IsPurchasable(BoosteruUI booster) => UserManager.Instance.Coins >= booster.Price;

    /// <summary>
    /// Whether the combined rating of the vehicle and its weapons is too low for the booster. Both ratings are rounded to one decimal, to
    /// remove floating-point errors.
    /// </summary>
    public bool IsLocked(BoosteruUI booster) =>
        MathUtils.Round1(tankVR.CurrentVR + weaponVR.CurrentVR + rocketVR.CurrentVR) < MathUtils.Round1(GetLockVR(booster));

    /// <summary>Combined rating of the vehicle and its weapons that unlocks a booster.</summary>
    public float GetLockVR(BoosteruUI booster) =>
        tankVR.GetBoosterLockVR(booster) + weaponVR.GetBoosterLockVR(booster) + rocketVR.GetBoosterLockVR(booster);

    public void AddToPurchasedList(BoosterId boosterId)
    {
        if (boosterId != BoosterId.Empty && !IsPurchased(boosterId)) _purchasedBoosters.Add(boosterId);
    }

    /// <returns>Whether the player had enough coins.</returns>
    public bool Purchase(BoosteruUI booster)
    {
        if (!UserManager.Instance.SubCoins(booster.Price)) return false;
        AddToPurchasedList(booster.Id);
        SaveSlots();
        BackEndManager.Instance?.Profiles.BackupLater();
        BackEndManager.Instance?.Purchases.ReportBooster(booster.Id, tankId);
        return true;
    }

    /// <summary>Removes a booster that has been used up, from every slot that contains it.</summary>
    public void Consume(BoosterId boosterId)
    {
        if (boosterId == BoosterId.Empty) return;
        _purchasedBoosters.Remove(boosterId);
        for (var i = 0; i < SlotCount; i++)
            if (_slotBoosters[i] == boosterId) _slotBoosters[i] = BoosterId.Empty;
        SaveSlots();
    }

    /// <summary>
    /// Uses up the boosters in all slots at the start of a battle. Records them in the profile first, so that the slots can be refilled
    /// even if the game is killed.
    /// </summary>
    public void ConsumeAll()
    {
        Store.WriteString(ProfileKeys.UsedBoosters, StringUtils.JoinByComma([tankId, .. _slotBoosters.Select(static id => (int)id)]));
        for (var i = 0; i < SlotCount; i++) Consume(_slotBoosters[i]);
    }

    /// <summary>Refills the slots after a battle. Called when the battle has ended, or at the next start if the game was killed.</summary>
    public static void RefillUsedBoosters()
    {
        var usedIds = StringUtils.ToIntArrayByComma(Store.ReadString(ProfileKeys.UsedBoosters, ""), 1 + SlotCount);
        if (usedIds[0] == 0) return;
        Store.WriteString(ProfileKeys.UsedBoosters, "");
        var boosters = new BoosterManagerUUI(usedIds[0]);
        foreach (var slot in Enum.GetValues<SlotId>())
            boosters.AutoRefillSlot(slot, BoosteruUI.CreateBooster((BoosterId)usedIds[(int)slot], usedIds[0]));
    }

    /// <summary>Buys a slot's booster again if the slot is refilled automatically and the player has enough coins.</summary>
    /// <param name="booster">The booster that was in the slot before the battle.</param>
    public void AutoRefillSlot(SlotId slot, BoosteruUI booster)
    {
        if (booster.IsEmpty || !IsValidSlot(slot) || !_autoRefills[(int)slot - 1] || !Purchase(booster)) return;
        SetBoosterToSlot(slot, booster);
    }

    /// <summary>Applies the cannon's booster to its values for the next battle.</summary>
    public WeaponSettings ApplyWeaponBoosters(WeaponSettings settings) => ApplyWeaponBooster(settings, Slot1Booster);

    /// <summary>Applies the vehicle's boosters to its values for the next battle, one after the other.</summary>
    public TankSettings ApplyBoosters(TankSettings settings)
    {
        settings = ApplyBooster(settings, Slot2Booster);
        settings = ApplyBooster(settings, Slot3Booster);
        return ApplyBooster(settings, Slot4Booster);
    }

    public WeaponSettings ApplyWeaponBooster(WeaponSettings settings, BoosteruUI booster) =>
        booster.ShellDamageFactor > 0 ? settings with { ShellDamageFactor = booster.ShellDamageFactor } : settings;

    public TankSettings ApplyBooster(TankSettings settings, BoosteruUI booster)
    {
        if (booster.ArmorFactor > 0)
        {
            settings = settings with
            {
                HP = Multiply(booster.ArmorFactor, settings.HP),
                shieldHP = Multiply(booster.ArmorFactor, settings.shieldHP),
            };
        }
        if (booster.SpeedFactor > 0)
        {
            var maxSpeed = Multiply(booster.SpeedFactor, settings.MaxSpeed);
            settings = settings with
            {
                flamabilityResist = ConvertUtils.BoolToInt(booster.Id == BoosterId.Fuel),
                MaxSpeed = maxSpeed,
                engineSpeed = Multiply(booster.SpeedFactor, maxSpeed), // has no effect, because battles read MaxSpeed
                MaxReverseSpeed = Multiply(booster.SpeedFactor, settings.MaxReverseSpeed),
            };
        }
        return settings with
        {
            ViewRange = settings.ViewRange + booster.ViewRangeFactor,
            SniperFieldOfView = booster.SniperFieldOfView > 0 ? booster.SniperFieldOfView : settings.SniperFieldOfView,
        };
    }

    private static int Multiply(float factor, int value) => (int)MathF.Round(factor * value);
    private BoosteruUI Booster(SlotId slot) => BoosteruUI.CreateBooster(_slotBoosters[(int)slot - 1], tankId);
    private static bool IsValidSlot(SlotId slot) => slot is >= SlotId.slot01 and <= SlotId.slot04;

    private void SaveSlots()
    {
        var text = Records.Join(Separator.Group,
            StringUtils.JoinByComma(Array.ConvertAll(_slotBoosters, static id => (int)id)),
            StringUtils.JoinByComma([.. _purchasedBoosters.Select(static id => (int)id)]),
            StringUtils.JoinByComma(Array.ConvertAll(_autoRefills, ConvertUtils.BoolToInt)));
        Log.Info($"write booster>{DaoKey(tankId)} {text}");
        Store.WriteString(DaoKey(tankId), text);
        Store.WriteString(WeaponDaoKey(_weaponId), text);
    }
}
