namespace Fenwaith.Game;

/// <summary>Pushes the player's own vehicle up, and freezes it if it rises too fast. An experiment for the visual scene "Trials".</summary>
public sealed class ForceController : Component
{
    private const float MaxHeight = 999, MaxRiseSpeed = 10;

    private Body? rigidbody;
    private VehicleController? tankctrl;

    /// <summary>Whether to give the vehicle one push. Resets itself after the push.</summary>
    public bool forceY { get; set; }

    /// <summary>Force of the push in newtons, applied for one physics step.</summary>
    public float force { get; set; } = 10000000;
    public bool controlForce { get; set; } = true;

    public override void OnStarted() => (rigidbody, tankctrl) = (Node.Get<Body>(), Node.Get<VehicleController>());

    public override void OnFrame()
    {
        if (rigidbody == null || tankctrl is not { IsMine: true }) return;
        if (rigidbody.IsKinematic)
        {
            Node.Position = Node.Position with { Y = Math.Min(Node.Position.Y, MaxHeight) };
            rigidbody.IsKinematic = false;
        }
        if (forceY) rigidbody.AddForce(Vector3.UnitY * force);
        forceY = false;
        if (controlForce && rigidbody.Velocity.Y > MaxRiseSpeed) rigidbody.IsKinematic = true;
    }
}
