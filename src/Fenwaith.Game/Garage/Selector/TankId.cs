namespace Fenwaith.Game;

/// <summary>A place in a garage that knows the id of its vehicle even if the vehicle isn't loaded.</summary>
public sealed class TankId : Component
{
    public required CameraMovementPoint Point { get; init; }

    public int tankId => Point.TankID;

    /// <summary>Loads the vehicle's model. If the model isn't ready yet, only starts to prepare it.</summary>
    public void CreateTank() => Point.SetUp();
    public void DestroyTank() => Point.Clear();
}
