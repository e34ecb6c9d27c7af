namespace Fenwaith.Game;

/// <summary>
/// Gives access to the vehicles of a garage by id or by index. They are in a row, and one of them is in front of the camera.
/// </summary>
public sealed class Garage : Component
{
    /// <summary>The row of vehicles on the screen.</summary>
    public required CameraMovementController Row { get; init; }
    public required IReadOnlyList<TankId> tankInGarage { get; init; }

    public GarageEnum garageId => Row.GarageType;

    /// <summary>Moves a vehicle to the front, or the first one if the vehicle isn't in this garage.</summary>
    public void Setup(int tankId) => Row.GoTo(Math.Max(GetTankIndexById(tankId), 0), glides: false);
    public void Setup() => Setup(UserSettings.Instance.SelectedTankId);

    public void NextTank() => Row.GoTo(Row.Index + 1, glides: true);
    public void PreviousTank() => Row.GoTo(Row.Index - 1, glides: true);

    public void ActivateAllTank()
    {
        foreach (var spot in tankInGarage) spot.CreateTank();
    }

    public void DeActivateAllTank()
    {
        foreach (var spot in tankInGarage) spot.DestroyTank();
    }

    /// <returns>The index of the vehicle, or -1 if it isn't in this garage.</returns>
    public int GetTankIndexById(int id)
    {
        for (var i = 0; i < tankInGarage.Count; i++)
            if (tankInGarage[i].tankId == id) return i;
        return -1;
    }

    public int GetSelectedTankIndex() => Row.Index;
    public int GetTankId() => Row.TankID;
    public bool IsTankPurchased() => TankUpgrades.IsTankPurchased(GetTankId());

    /// <summary>Returns the id of the previous vehicle in the row, or 0 if the first one is in front.</summary>
    public int GetPreviousTankId() => Row.Index == 0 ? 0 : GetTankIdByIndex(Row.Index - 1);

    public int GetTankIdByIndex(int index) => tankInGarage[index].tankId;
    public string GetTankTemplateNameByIndex(int index) => TankManager.Instance.ResolveTemplateNameById(GetTankIdByIndex(index));
    public string GetTankTemplateName() => GetTankTemplateNameByIndex(Row.Index);
    public Vector3 GetPosition() => Row.Node.Position;
    public Vector3 TankPosition() => tankInGarage[Row.Index].Node.Position;
}
