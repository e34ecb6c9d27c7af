using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The vehicle that the player has selected for the next battle. Each era has its own.</summary>
public sealed class VehicleSelection(DaoManagerEncrypted store)
{
    /// <summary>The era in which the player fights.</summary>
    public EnumEra Era { get; set; }

    /// <summary>ID of the selected vehicle of the current era.</summary>
    public int VehicleId => Era == EnumEra.modernEra ? ModernVehicleId : ReadId(Keys.SelectedTankId);

    public int ModernVehicleId
    {
        get => ReadId(Keys.SelectedTankInNewEraId);
        set => store.WriteInt(Keys.SelectedTankInNewEraId, value);
    }

    /// <summary>Selects a vehicle together with its era.</summary>
    public void Select(int vehicleId)
    {
        Era = Tanks.Find(vehicleId)?.GetEra() ?? EnumEra.none;
        if (Era == EnumEra.modernEra) ModernVehicleId = vehicleId;
        else store.WriteInt(Keys.SelectedTankId, vehicleId);
    }

    private int ReadId(string key) => store.ReadInt(key, 0) is var id and not 0 ? id : Tanks.StarterId;
}
