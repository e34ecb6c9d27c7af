namespace Fenwaith.Game;

/// <summary>The garages. One is shown at a time, and each remembers which of its vehicles was looked at last.</summary>
public sealed class CameraMovementPaths : Component, IKnown
{
    public static CameraMovementPaths? Instance => Known<CameraMovementPaths>.One;

    public required IReadOnlyList<CameraMovementController> Paths { get; init; }

    /// <summary>The one that is shown, or was last.</summary>
    public CameraMovementController Open { get; private set; } = null!;

    public override void Created() => Show(Paths[0]);

    /// <returns>False for a garage without vehicles.</returns>
    public bool Activate(GarageEnum garage)
    {
        if (Find(garage) is not { } path) return false;
        Show(path);
        return true;
    }

    public CameraMovementController? Find(GarageEnum garage) => Paths.FirstOrDefault(path => path.GarageType == garage);

    /// <summary>Opens the garage in which a vehicle stands, before it.</summary>
    public void GoToActual(int tankId)
    {
        if (Find(tankId) is not ({ } path, var index)) return;
        Show(path);
        path.GoTo(index, glides: false);
    }

    public void GoTo(int index) => Open.GoTo(index, glides: true);

    public int GetActualDroneID() => Open.TankID;
    public GarageEnum? GarageOf(int tankId) => Find(tankId).Path?.GarageType;

    /// <summary>Vehicles are bought in the order in which they stand.</summary>
    public bool IsPreviousTankPurchased(int tankId) =>
        Find(tankId) is ({ } path, var index) && (index == 0 || TankUpgrades.IsTankPurchased(path.Points[index - 1].TankID));

    private (CameraMovementController? Path, int Index) Find(int tankId)
    {
        foreach (var path in Paths)
            for (var i = 0; i < path.Points.Count; i++)
                if (path.Points[i].used && path.Points[i].TankID == tankId) return (path, i);
        return default;
    }

    private void Show(CameraMovementController path)
    {
        Open = path;
        foreach (var other in Paths)
        {
            other.Node.IsOn = other == path;
            if (other != path) other.Clear();
        }
        path.GoTo(path.Index, glides: false);
    }
}
