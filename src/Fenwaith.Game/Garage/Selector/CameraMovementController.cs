namespace Fenwaith.Game;

/// <summary>
/// A garage: vehicles in a row, which glides past the camera until the chosen one stands before it. Only its neighbours are there with
/// it. They come one in a frame, the nearest first, so that the next vehicle is there before the player is.
/// </summary>
public sealed class CameraMovementController : Component
{
    private const int DIRECTION_VISIBLE_DRONE_COUNT = 2;

    public required GarageEnum GarageType { get; init; }
    public required IReadOnlyList<CameraMovementPoint> Points { get; init; }

    /// <summary>Metres between two stands.</summary>
    public required float Apart { get; init; }

    public CameraMovementParameters MoveParameters { get; init; } = new();

    public int Index { get; private set; }
    public int TankID => Points[Index].TankID;

    /// <summary>Where its way to the goal began.</summary>
    private float _from;

    private float Goal => -Index * Apart;

    /// <param name="glides">Otherwise the row is there at once.</param>
    public void GoTo(int index, bool glides)
    {
        Index = Math.Clamp(index, 0, Points.Count - 1);
        for (var i = 0; i < Points.Count; i++)
        {
            Points[i].Node.IsOn = Math.Abs(i - Index) <= DIRECTION_VISIBLE_DRONE_COUNT;
            if (!Points[i].Node.IsOn) Points[i].Clear();
        }
        _from = Node.LocalPosition.X;
        if (!glides) Node.LocalPosition = new(Goal, 0, 0);
    }

    /// <summary>Another garage has come.</summary>
    public void Clear()
    {
        foreach (var point in Points) point.Clear();
    }

    public override void Frame()
    {
        Node.LocalPosition = new(MoveParameters.Next(Node.LocalPosition.X, _from, Goal, Clock.Delta), 0, 0);
        if (Points[Index].Reach is > 0 and var reach) GarageManager.Instance?.pathsManager.Lens.Fit(reach);
        for (var distance = 0; distance <= DIRECTION_VISIBLE_DRONE_COUNT; distance++)
            if (SetUp(Index + distance) || SetUp(Index - distance)) return;
    }

    private bool SetUp(int index) => index >= 0 && index < Points.Count && Points[index].SetUp();
}
