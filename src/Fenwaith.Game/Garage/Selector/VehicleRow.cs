namespace Fenwaith.Game;

/// <summary>A row of vehicles that moves past the camera. Only the selected vehicle and its neighbours are loaded.</summary>
public class VehicleRow : Component
{
    /// <summary>Number of vehicles that are loaded on each side of the current one.</summary>
    private const int LoadedNeighbours = 2;

    public required GarageEnum GarageType { get; init; }
    public required IReadOnlyList<VehiclePlace> Places { get; init; }
    public required HangarLens Lens { get; init; }

    /// <summary>Distance between two vehicles in metres.</summary>
    public required float Spacing { get; init; }

    public CameraMovementParameters MoveParameters { get; init; } = new();
    public int Index { get; private set; }
    public int CurrentVehicleId => Places[Index].VehicleId;

    private float _startPosition;
    private float TargetPosition => -Index * Spacing;

    public void MoveToVehicle(int index, bool isSmooth)
    {
        Index = Math.Clamp(index, 0, Places.Count - 1);
        for (var i = 0; i < Places.Count; i++)
        {
            var isNear = Math.Abs(i - Index) <= LoadedNeighbours;
            Places[i].Node.IsOn = isNear;
            if (!isNear) Places[i].Unload();
        }
        _startPosition = Node.LocalPosition.X;
        if (!isSmooth) Node.LocalPosition = new(TargetPosition, 0, 0);
    }

    public void Hide()
    {
        Node.IsOn = false;
        foreach (var place in Places) place.Unload();
    }

    public override void OnFrame()
    {
        Node.LocalPosition = new(MoveParameters.GetNextPosition(Node.LocalPosition.X, _startPosition, TargetPosition, Clock.Delta), 0, 0);
        if (Places[Index].VehicleRadius is { } radius) Lens.AdaptToVehicleSize(radius);
        for (var distance = 0; distance <= LoadedNeighbours; distance++)
            if (TryUpdatePlace(Index + distance) || TryUpdatePlace(Index - distance)) return;
    }

    private bool TryUpdatePlace(int index) => index >= 0 && index < Places.Count && Places[index].TryUpdate();
}
