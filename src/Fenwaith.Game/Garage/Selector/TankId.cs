namespace Fenwaith.Game;

/// <summary>A spot in a garage: one vehicle's place, with or without its model.</summary>
public sealed class TankId : Component
{
    public required CameraMovementPoint Point { get; init; }

    public int tankId => Point.TankID;

    /// <summary>The model comes as soon as its shape is worked out.</summary>
    public void CreateTank() => Point.SetUp();
    public void DestroyTank() => Point.Clear();
}
