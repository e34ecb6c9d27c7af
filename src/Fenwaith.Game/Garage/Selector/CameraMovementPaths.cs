namespace Fenwaith.Game;

/// <summary>All garages. Only one is shown at a time. Each garage remembers which of its vehicles the player viewed last.</summary>
public sealed class CameraMovementPaths : Component, IRegistered
{
    public static CameraMovementPaths? Instance => Registry<CameraMovementPaths>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required IReadOnlyList<CameraMovementController> Paths { get; init; }

    /// <summary>The garage that's currently shown, or was shown last.</summary>
    public CameraMovementController CurrentGarage { get => field ?? Paths[0]; private set; }

    public override void OnCreated() => Show(Paths[0]);

    /// <returns>False if the garage has no vehicles.</returns>
    public bool Activate(GarageEnum garage)
    {
        if (Find(garage) is not { } foundGarage) return false;
        Show(foundGarage);
        return true;
    }

    public CameraMovementController? Find(GarageEnum garage) => Paths.FirstOrDefault(row => row.GarageType == garage);

    /// <summary>Shows the garage of a vehicle, with that vehicle in front.</summary>
    public void GoToActual(int tankId)
    {
        if (Find(tankId) is not ({ } garage, var index)) return;
        Show(garage);
        garage.MoveToVehicle(index, isSmooth: false);
    }

    public void MoveToVehicle(int index) => CurrentGarage.MoveToVehicle(index, isSmooth: true);

    public int GetActualDroneID() => CurrentGarage.TankID;
    public GarageEnum? GetGarage(int tankId) => Find(tankId).Garage?.GarageType;

    /// <summary>
    /// Whether the player owns the previous vehicle in the row, which they have to buy before this one. Also true if there is no previous
    /// vehicle.
    /// </summary>
    public bool IsPreviousTankPurchased(int tankId) =>
        Find(tankId) is ({ } garage, var index)
        && (index == 0 || Profile.OwnedVehicles.Contains(garage.Points[index - 1].TankID));

    /// <summary>Returns the garage of a vehicle, and the vehicle's position in it.</summary>
    private (CameraMovementController? Garage, int Index) Find(int tankId)
    {
        foreach (var garage in Paths)
            for (var i = 0; i < garage.Points.Count; i++)
                if (garage.Points[i].used && garage.Points[i].TankID == tankId) return (garage, i);
        return default;
    }

    private void Show(CameraMovementController garage)
    {
        CurrentGarage = garage;
        foreach (var otherGarage in Paths)
        {
            otherGarage.Node.IsOn = otherGarage == garage;
            if (otherGarage != garage) otherGarage.Clear();
        }
        garage.MoveToVehicle(garage.Index, isSmooth: false);
    }
}
