namespace Fenwaith.Game;

/// <summary>
/// A garage with a row of vehicles. The row moves past the camera until the selected vehicle is in front of it. Only that vehicle and its
/// neighbours are loaded, so that the next one is ready before the player gets to it. One vehicle is loaded per frame, the nearest first.
/// </summary>
public sealed class CameraMovementController : Component
{
    private const int DIRECTION_VISIBLE_DRONE_COUNT = 2;

    public required GarageEnum GarageType { get; init; }
    public required IReadOnlyList<CameraMovementPoint> Points { get; init; }

    /// <summary>Distance between two vehicles in metres.</summary>
    public required float Spacing { get; init; }

    public CameraMovementParameters MoveParameters { get; init; } = new();

    public int Index { get; private set; }
    public int TankID => Points[Index].TankID;

    /// <summary>Position of the row when its current movement began.</summary>
    private float _startPosition;

    private float TargetPosition => -Index * Spacing;

    /// <param name="isSmooth">Whether the row moves smoothly instead of jumping.</param>
    public void MoveToVehicle(int index, bool isSmooth)
    {
        Index = Math.Clamp(index, 0, Points.Count - 1);
        for (var i = 0; i < Points.Count; i++)
        {
            Points[i].Node.IsOn = Math.Abs(i - Index) <= DIRECTION_VISIBLE_DRONE_COUNT;
            if (!Points[i].Node.IsOn) Points[i].Clear();
        }
        _startPosition = Node.LocalPosition.X;
        if (!isSmooth) Node.LocalPosition = new(TargetPosition, 0, 0);
    }

    /// <summary>Removes the loaded vehicles. Called when another garage is shown.</summary>
    public void Clear()
    {
        foreach (var point in Points) point.Clear();
    }

    public override void OnFrame()
    {
        Node.LocalPosition = new(MoveParameters.GetNextPosition(Node.LocalPosition.X, _startPosition, TargetPosition, Clock.Delta), 0, 0);
        if (Points[Index].Radius is > 0 and var radius) GarageManager.Instance?.pathsManager.CameraLens.AdaptToVehicleSize(radius);
        for (var distance = 0; distance <= DIRECTION_VISIBLE_DRONE_COUNT; distance++)
            if (SetUp(Index + distance) || SetUp(Index - distance)) return;
    }

    private bool SetUp(int index) => index >= 0 && index < Points.Count && Points[index].SetUp();
}
