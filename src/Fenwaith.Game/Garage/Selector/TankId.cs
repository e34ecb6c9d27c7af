namespace Fenwaith.Game;

/// <summary>A place in a garage with the id of its vehicle, whether the model is loaded or not.</summary>
public sealed class TankId : Component
{
    public required CameraMovementPoint Point { get; init; }

    public int tankId => Point.TankID;

    /// <summary>Loads the model, or begins to prepare it if that hasn't been done yet.</summary>
    public void CreateTank() => Point.SetUp();
    public void DestroyTank() => Point.Clear();
}
