using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>The boosters of one vehicle. Changes are written to the profile immediately, so create a new object whenever you need one.</summary>
public class VehicleBoosters
{
    private static readonly SlotId[] _slots = Enum.GetValues<SlotId>();

    private readonly int _cannonId;
    private readonly DaoManagerEncrypted _store;
    private readonly Wallet _wallet;

    public VehicleBoosters(int tankId) : this(tankId, UserSettings.Instance, UserManager.Instance.Wallet) { }

    public VehicleBoosters(int tankId, UserSettings profile, Wallet wallet)
    {
        _store = profile.daoManager;
        _wallet = wallet;
        TankId = tankId;
        _cannonId = new TankUpgrades(tankId).MountedWeapons.CannonId;
        VehicleRating = new(tankId);
        CannonRating = new(_cannonId);
        LauncherRating = new(Tanks.Get(tankId).DefaultLauncherId);
        Record = new(_store.ReadString(VehicleKeys.GetBoostersKey(tankId), ""));
    }

    public int TankId { get; }
    protected TankVR VehicleRating { get; }
    protected WeaponVR CannonRating { get; }
    protected WeaponVR LauncherRating { get; }
    protected BoosterRecord Record { get; }

    /// <summary>The booster in a slot. If the player replaces it, they keep it.</summary>
    public Booster this[SlotId slot]
    {
        get => new(Record[slot], TankId);
        set
        {
            Record[slot] = value.Id;
            Save();
        }
    }

    /// <summary>The boosters in the slots that aren't empty.</summary>
    public IEnumerable<Booster> EquippedBoosters => _slots.Select(slot => this[slot]).Where(static booster => !booster.IsEmpty);

    /// <summary>The IDs of the boosters in all slots.</summary>
    public IReadOnlyList<BoosterId> SlotIds => Record.Slots;

    /// <summary>Whether a slot's booster is bought again after each battle.</summary>
    public bool IsAutoRefill(SlotId slot) => Record.IsAutoRefill(slot);

    public void SetAutoRefill(SlotId slot, bool isOn)
    {
        Record.SetAutoRefill(slot, isOn);
        Save();
    }

    public bool IsPurchased(BoosterId booster) => Record.Owns(booster);

    /// <summary>
    /// Whether the combined rating of the vehicle and its weapons is too low for the booster. Both ratings are rounded to one decimal, to
    /// remove floating-point errors.
    /// </summary>
    public bool IsLocked(Booster booster)
    {
        var rating = VehicleRating.CurrentVR + CannonRating.CurrentVR + LauncherRating.CurrentVR;
        return MathUtils.Round1(rating) < MathUtils.Round1(GetRequiredRating(booster));
    }

    /// <summary>Returns the combined rating of the vehicle and its weapons that unlocks a booster.</summary>
    public float GetRequiredRating(Booster booster) => VehicleRating.GetBoosterLockVR(booster)
        + CannonRating.GetBoosterLockVR(booster) + LauncherRating.GetBoosterLockVR(booster);

    /// <summary>Buys a booster for a slot, if the player doesn't own it yet and has enough coins and a high enough rating.</summary>
    public bool TryBuyAndEquip(SlotId slot, Booster booster)
    {
        if (IsPurchased(booster.Id) || IsLocked(booster) || !Purchase(booster)) return false;
        this[slot] = booster;
        return true;
    }

    /// <returns>Whether the player had enough coins.</returns>
    public bool Purchase(Booster booster)
    {
        if (!_wallet.TryPayCoins(booster.Price)) return false;
        Record.Add(booster.Id);
        Save();
        BackEndManager.Instance?.Profiles.BackupLater();
        BackEndManager.Instance?.Purchases.ReportBooster(booster.Id, TankId);
        return true;
    }

    /// <summary>Uses up the boosters in all slots.</summary>
    public void ConsumeAll()
    {
        foreach (var slot in _slots) Consume(Record[slot]);
    }

    /// <summary>Removes a booster that has been used up.</summary>
    public void Consume(BoosterId booster)
    {
        if (booster == BoosterId.Empty) return;
        Record.Remove(booster);
        Save();
    }

    /// <summary>Buys a slot's booster again if the slot is refilled automatically and the player has enough coins.</summary>
    /// <param name="booster">The booster that was in the slot before the battle.</param>
    public void AutoRefillSlot(SlotId slot, Booster booster)
    {
        if (!booster.IsEmpty && IsAutoRefill(slot) && Purchase(booster)) this[slot] = booster;
    }

    /// <summary>Applies the cannon's booster to its values for the next battle.</summary>
    public WeaponSettings ApplyWeaponBoosters(WeaponSettings settings) => this[SlotId.slot01].Kind.ApplyTo(settings);

    /// <summary>Applies the vehicle's boosters to its values for the next battle, one after the other.</summary>
    public TankSettings ApplyBoosters(TankSettings settings)
    {
        settings = this[SlotId.slot02].Kind.ApplyTo(settings);
        settings = this[SlotId.slot03].Kind.ApplyTo(settings);
        return this[SlotId.slot04].Kind.ApplyTo(settings);
    }

    private void Save()
    {
        var (text, key) = (Record.ToString(), VehicleKeys.GetBoostersKey(TankId));
        Log.Info($"write booster>{key} {text}");
        _store.WriteString(key, text);
        _store.WriteString(WeaponKeys.GetBoostersKey(_cannonId), text);
    }
}
