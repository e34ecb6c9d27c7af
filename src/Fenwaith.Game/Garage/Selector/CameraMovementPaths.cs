namespace Fenwaith.Game;

/// <summary>All garages. Only one is shown at a time. Each garage remembers which of its vehicles the player viewed last.</summary>
public sealed class CameraMovementPaths : Component, IRegistered
{
    public static CameraMovementPaths? Instance => Registry<CameraMovementPaths>.NewestComponent;

    public required UserSettings Profile { get; init; }
    public required IReadOnlyList<CameraMovementController> Paths { get; init; }

    /// <summary>The garage that's currently shown, or was shown last.</summary>
    public CameraMovementController CurrentGarage => _currentGarage ?? Paths[0];
    private CameraMovementController? _currentGarage;

    public override void OnCreated() => Show(Paths[0]);

    /// <summary>Shows a garage.</summary>
    /// <returns>False if the garage has no vehicles.</returns>
    public bool Activate(GarageEnum garage)
    {
        if (Find(garage) is not { } path) return false;
        Show(path);
        return true;
    }

    public CameraMovementController? Find(GarageEnum garage) => Paths.FirstOrDefault(path => path.GarageType == garage);

    /// <summary>Shows the garage of a vehicle, with that vehicle in front.</summary>
    public void GoToActual(int tankId)
    {
        if (Find(tankId) is not ({ } path, var index)) return;
        Show(path);
        path.MoveToVehicle(index, isSmooth: false);
    }

    public void MoveToVehicle(int index) => CurrentGarage.MoveToVehicle(index, isSmooth: true);

    public int GetActualDroneID() => CurrentGarage.TankID;
    public GarageEnum? GetGarage(int tankId) => Find(tankId).Garage?.GarageType;

    /// <summary>
    /// Whether the player owns the previous vehicle in the row, which they have to buy before this one. Also true if there is no previous
    /// vehicle.
    /// </summary>
    public bool IsPreviousTankPurchased(int tankId) =>
        Find(tankId) is ({ } path, var index)
        && (index == 0 || Profile.OwnedVehicles.Contains(path.Points[index - 1].TankID));

    private (CameraMovementController? Garage, int Index) Find(int tankId)
    {
        foreach (var path in Paths)
            for (var i = 0; i < path.Points.Count; i++)
                if (path.Points[i].used && path.Points[i].TankID == tankId) return (path, i);
        return default;
    }

    private void Show(CameraMovementController garage)
    {
        _currentGarage = garage;
        foreach (var otherGarage in Paths)
        {
            otherGarage.Node.IsOn = otherGarage == garage;
            if (otherGarage != garage) otherGarage.Clear();
        }
        garage.MoveToVehicle(garage.Index, isSmooth: false);
    }
}
