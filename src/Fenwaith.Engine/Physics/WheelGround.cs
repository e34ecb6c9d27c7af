namespace Fenwaith.Engine;

/// <summary>The ground below a wheel, which a ray finds.</summary>
/// <remarks>Where the ground is, and how steep, can only be read while <see cref="IsTouched"/> is true.</remarks>
internal sealed class WheelGround(Wheel wheel)
{
    // Limits for the y component of the ground's normal, which is 1 on level ground and 0 at a wall.
    private const float FullGripNormalY = 0.755f; // up to this slope (41 degrees), wheels have their full grip
    private const float NoGripNormalY = 0.68f; // from this slope on (47 degrees), they have none, so that the vehicle slides off
    private const float MinNormalY = 0.6f; // on steeper surfaces (53 degrees), they can't stand at all, unless it's terrain

    /// <summary>Minimum cosine of the angle between the suspension and the surface normal.</summary>
    private const float MinSupportCosine = 0.2f;

    private (bool IsPhysicsStep, long Number)? _lastSearchTime;
    private (Vector3 Origin, Vector3 Up) _lastRay;
    private Hit _hit;

    /// <summary>Whether the last search has found ground.</summary>
    public bool IsTouched { get; private set; }

    public ref readonly Hit Hit => ref _hit;

    /// <summary>The fraction of their grip that wheels have on this slope.</summary>
    public float SlopeGrip => Math.Clamp((Hit.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>How far the ground pushes the wheel up from its lowest position, in metres.</summary>
    public float SuspensionTravel => RayLength - Hit.Distance;

    /// <summary>Length of the ray, from one radius above the wheel's highest position to the bottom of its lowest one.</summary>
    private float RayLength => wheel.SuspensionLength + 2 * wheel.Radius;

    /// <summary>The current frame or, during a physics step, that step.</summary>
    private static (bool IsPhysicsStep, long Number) CurrentTime =>
        Clock.IsInPhysicsStep ? (true, Clock.StepNumber) : (false, Clock.FrameNumber);

    /// <summary>Searches for ground, unless this has already been done in this frame or physics step.</summary>
    public void SearchOnce(Body body)
    {
        if (_lastSearchTime != CurrentTime) Search(body);
    }

    /// <summary>Searches for ground at the current position. A surface that can't carry the wheel doesn't count.</summary>
    public void FindSupport(Body body)
    {
        Search(body);
        if (!CanStand(_lastRay.Up)) IsTouched = false;
    }

    /// <summary>Whether the surface isn't almost parallel to the suspension and, unless it's terrain, not too steep.</summary>
    private bool CanStand(Vector3 up)
    {
        if (Vector3.Dot(Hit.Normal, up) < MinSupportCosine) return false;
        return Hit.Normal.Y >= MinNormalY || Hit.Collider is Terrain;
    }

    private void Search(Body body)
    {
        Quaternion rotation = body.RigidBody.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var origin = body.Node.ToWorld(wheel.Mount.LocalPosition) + up * wheel.Radius;
        var time = CurrentTime;
        if (_lastSearchTime == time && _lastRay == (origin, up)) return; // the result would be the same
        (_lastSearchTime, _lastRay) = (time, (origin, up));
        IsTouched = Simulation.Current.Queries.RaycastWheel(origin, -up, RayLength, body, out _hit);
    }
}
