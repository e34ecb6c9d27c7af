namespace Fenwaith.Game;

/// <summary>A garage for whoever asks by vehicle or by place: a row of spots, one of them in front of the camera.</summary>
public sealed class Garage : Component
{
    /// <summary>Shows the row.</summary>
    public required CameraMovementController Row { get; init; }
    public required IReadOnlyList<TankId> tankInGarage { get; init; }

    public GarageEnum garageId => Row.GarageType;

    /// <summary>Puts a vehicle in front, or the first one when this is not its garage.</summary>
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

    /// <returns>-1 when the vehicle doesn't stand here.</returns>
    public int GetTankIndexById(int id)
    {
        for (var i = 0; i < tankInGarage.Count; i++)
            if (tankInGarage[i].tankId == id) return i;
        return -1;
    }

    public int GetSelectedTankIndex() => Row.Index;
    public int GetTankId() => Row.TankID;
    public bool IsTankPurchased() => TankUpgrades.IsTankPurchased(GetTankId());

    /// <summary>0 in front of the first one.</summary>
    public int GetPreviousTankId() => Row.Index == 0 ? 0 : GetTankIdByIndex(Row.Index - 1);

    public int GetTankIdByIndex(int index) => tankInGarage[index].tankId;
    public string GetTankTemplateNameByIndex(int index) => TankManager.Instance.ResolveTemplateNameById(GetTankIdByIndex(index));
    public string GetTankTemplateName() => GetTankTemplateNameByIndex(Row.Index);
    public Vector3 GetPosition() => Row.Node.Position;
    public Vector3 TankPosition() => tankInGarage[Row.Index].Node.Position;
}
