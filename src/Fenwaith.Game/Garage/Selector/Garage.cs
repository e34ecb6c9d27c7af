namespace Fenwaith.Game;

/// <summary>
/// Gives access to the vehicles of a garage by id or by index. They are in a row, and one of them is in front of the camera.
/// </summary>
public sealed class Garage : Component
{
    /// <summary>The row of vehicles on the screen.</summary>
    public required CameraMovementController VehicleRow { get; init; }
    public required IReadOnlyList<TankId> tankInGarage { get; init; }

    public GarageEnum garageId => VehicleRow.GarageType;

    /// <summary>Moves a vehicle to the front, or the first one if the vehicle isn't in this garage.</summary>
    public void Setup(int tankId) => VehicleRow.MoveToVehicle(Math.Max(GetTankIndexById(tankId), 0), isSmooth: false);
    public void Setup() => Setup(UserSettings.Instance.SelectedTankId);

    public void NextTank() => VehicleRow.MoveToVehicle(VehicleRow.Index + 1, isSmooth: true);
    public void PreviousTank() => VehicleRow.MoveToVehicle(VehicleRow.Index - 1, isSmooth: true);

    public void ActivateAllTank()
    {
        foreach (var slot in tankInGarage) slot.CreateTank();
    }

    public void DeActivateAllTank()
    {
        foreach (var slot in tankInGarage) slot.DestroyTank();
    }

    /// <returns>The index of the vehicle, or -1 if it isn't in this garage.</returns>
    public int GetTankIndexById(int tankId)
    {
        for (var i = 0; i < tankInGarage.Count; i++)
            if (tankInGarage[i].tankId == tankId) return i;
        return -1;
    }

    public int GetSelectedTankIndex() => VehicleRow.Index;
    public int GetTankId() => VehicleRow.TankID;
    public bool IsTankPurchased() => UserSettings.Instance.OwnedVehicles.Contains(GetTankId());

    /// <summary>Returns the id of the previous vehicle in the row, or 0 if the first one is in front.</summary>
    public int GetPreviousTankId() => VehicleRow.Index == 0 ? 0 : GetTankIdByIndex(VehicleRow.Index - 1);

    public int GetTankIdByIndex(int index) => tankInGarage[index].tankId;
    public string GetTankTemplateNameByIndex(int index) => Tanks.Get(GetTankIdByIndex(index)).TemplateName;
    public string GetTankTemplateName() => GetTankTemplateNameByIndex(VehicleRow.Index);
    public Vector3 GetPosition() => VehicleRow.Node.Position;
    public Vector3 TankPosition() => tankInGarage[VehicleRow.Index].Node.Position;
}
