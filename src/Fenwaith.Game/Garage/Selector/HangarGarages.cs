namespace Fenwaith.Game;

/// <summary>All garages that the game can have. Only the last four have vehicles so far.</summary>
public enum GarageEnum
{
    DeutchWW2, UsWW2, RussiaWW2, NatoModern, RussiaModern, DeutchWW2EXP, RussiaWW2EXP, BritainWW2, BritainWW2EXP, UsWW2EXP,
    ACETanks, RussiaWW2TD, DeutchWW2TD, UsWW2TD, DeutchModern,
    none, Good, Neutral, Bad, Raider, Merc, Elite, d01, d02, d03,
}

/// <summary>All garages. Only one is shown at a time. Each garage remembers which of its vehicles the player viewed last.</summary>
public class HangarGarages : Component, IRegistered
{
    public required IReadOnlyList<VehicleRow> Garages { get; init; }

    /// <summary>The garage that's currently shown, or was shown last.</summary>
    public VehicleRow CurrentGarage { get => field ?? Garages[0]; private set; }

    public override void OnCreated() => Show(CurrentGarage);

    public VehicleRow? FindGarage(GarageEnum type) => Garages.FirstOrDefault(garage => garage.GarageType == type);

    public (VehicleRow Garage, int Index)? FindVehicle(int tankId)
    {
        foreach (var garage in Garages)
            for (var i = 0; i < garage.Places.Count; i++)
                if (garage.Places[i].VehicleId == tankId) return (garage, i);
        return null;
    }

    public void Show(VehicleRow garage)
    {
        CurrentGarage = garage;
        foreach (var otherGarage in Garages)
            if (otherGarage != garage) otherGarage.Hide();
        garage.Node.IsOn = true;
        garage.MoveToVehicle(garage.Index, isSmooth: false);
    }

    public void ShowVehicle(int tankId)
    {
        if (FindVehicle(tankId) is not { } place) return;
        Show(place.Garage);
        place.Garage.MoveToVehicle(place.Index, isSmooth: false);
    }
}
