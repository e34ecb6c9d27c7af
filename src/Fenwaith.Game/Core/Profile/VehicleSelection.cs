using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The era of the vehicles in a battle: World War II or modern. None if the vehicle is unknown.</summary>
public enum EnumEra { ww2, modernEra, none }

/// <summary>The vehicle that the player has selected for the next battle. Each era has its own.</summary>
public sealed class VehicleSelection(ProfileStore store)
{
    public EnumEra Era { get; set; }

    /// <summary>ID of the selected vehicle of the current era.</summary>
    public int VehicleId => Era == EnumEra.modernEra ? ModernVehicleId : ReadId(Keys.SelectedTankId);

    public int ModernVehicleId
    {
        get => ReadId(Keys.SelectedTankInNewEraId);
        set => store.WriteInt(Keys.SelectedTankInNewEraId, value);
    }

    public void Select(int vehicleId)
    {
        Era = Tanks.Find(vehicleId)?.GetEra() ?? EnumEra.none;
        if (Era == EnumEra.modernEra) ModernVehicleId = vehicleId;
        else store.WriteInt(Keys.SelectedTankId, vehicleId);
    }

    /// <summary>Reads the selected vehicle. At first, that's the one that every player owns.</summary>
    private int ReadId(string key)
    {
        var vehicleId = store.ReadInt(key, 0);
        return vehicleId == 0 ? Tanks.StarterId : vehicleId;
    }
}
