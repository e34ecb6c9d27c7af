namespace Fenwaith.Game;

/// <summary>The boosters for one vehicle, loaded when this object is created. Changes are saved.</summary>
public class VehicleBoosters(int tankId, UserSettings profile)
{
    private static readonly SlotId[] _slots = Enum.GetValues<SlotId>();

    public int TankId => tankId;

    private protected BoosterRecord Record { get; } = new(profile.Store.ReadString(VehicleKeys.GetBoostersKey(tankId), ""));

    /// <summary>The booster in a slot. Replacing it doesn't use it up: the player still owns it.</summary>
    public Booster this[SlotId slot]
    {
        get => new(Record[slot], tankId);
        set
        {
            Record[slot] = value.Id;
            Save();
        }
    }

    public IEnumerable<Booster> EquippedBoosters =>
        _slots.Select(slot => this[slot]).Where(static booster => !booster.IsEmpty);
    public IReadOnlyList<BoosterId> IdsBySlot => Record.Slots; // empty slots contain BoosterId.Empty

    /// <summary>Whether a slot's booster is bought again after each battle.</summary>
    public bool IsAutoRefill(SlotId slot) => Record.IsAutoRefill(slot);

    public void SetAutoRefill(SlotId slot, bool isOn)
    {
        Record.SetAutoRefill(slot, isOn);
        Save();
    }

    public bool IsPurchased(BoosterId booster) => Record.Owns(booster);

    public void AddOwned(BoosterId booster)
    {
        Record.Add(booster);
        Save();
    }

    /// <summary>Uses up the boosters in all slots. The player keeps the others.</summary>
    public void ConsumeAll()
    {
        foreach (var slot in _slots) Consume(Record[slot]);
    }

    /// <summary>Uses up a booster: the player no longer owns it, and its slot is empty.</summary>
    public void Consume(BoosterId booster)
    {
        if (booster == BoosterId.Empty) return;
        Record.Remove(booster);
        Save();
    }

    /// <summary>Applies the cannon's booster to its values for the next battle.</summary>
    public WeaponSettings ApplyWeaponBoosters(WeaponSettings settings) =>
        this[BoosterSlot.Ammunition].Kind.ApplyTo(settings);

    /// <summary>Applies the vehicle's boosters to its values for the next battle, one after the other.</summary>
    public TankSettings ApplyBoosters(TankSettings settings)
    {
        settings = this[BoosterSlot.Armor].Kind.ApplyTo(settings);
        settings = this[BoosterSlot.Engine].Kind.ApplyTo(settings);
        return this[BoosterSlot.Optics].Kind.ApplyTo(settings);
    }

    private void Save()
    {
        var key = VehicleKeys.GetBoostersKey(tankId);
        var text = Record.ToString();
        Log.Info($"write booster>{key} {text}");
        profile.Store.WriteString(key, text);
        var cannonId = new TankUpgrades(tankId).MountedWeapons.CannonId;
        profile.Store.WriteString(WeaponKeys.GetBoostersKey(cannonId), text); // a copy that this version doesn't read
    }
}
