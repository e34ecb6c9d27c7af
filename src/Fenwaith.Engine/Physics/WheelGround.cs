namespace Fenwaith.Engine;

/// <summary>The ground below a wheel. It is searched for at most once in each frame and physics step.</summary>
internal sealed class WheelGround(Wheel wheel)
{
    /// <summary>Minimum y of a surface normal on which wheels can stand (53 degrees). Doesn't apply to terrain.</summary>
    private const float MinNormalY = 0.6f;

    /// <summary>Minimum cosine of the angle between the suspension and the surface normal.</summary>
    private const float MinSupportCosine = 0.2f;

    /// <summary>Minimum y of the ground's normal at which wheels have their full grip (41 degrees).</summary>
    private const float FullGripNormalY = 0.755f;

    /// <summary>The y of the ground's normal at which wheels have no grip left (47 degrees), so that the vehicle slides off.</summary>
    private const float NoGripNormalY = 0.68f;

    private long _lastSearch = -1;
    private (Vector3 Origin, Vector3 Up) _lastRay;
    private Hit _hit;

    public bool IsTouched { get; private set; }

    public ref readonly Hit Hit => ref _hit;
    public float SlopeGrip => Math.Clamp((Hit.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>How far the ground pushes the wheel up from its lowest position, in metres.</summary>
    public float SuspensionTravel => RayLength - Hit.Distance;

    /// <summary>Length of the ray, from one radius above the wheel's highest position to the bottom of its lowest one.</summary>
    private float RayLength => wheel.SuspensionLength + 2 * wheel.Radius;

    /// <summary>A number that is different in each frame and physics step.</summary>
    private static long CurrentSearch => Clock.IsInPhysicsStep ? Clock.StepNumber : -Clock.FrameNumber - 2;

    public void UpdateOnce(Body body)
    {
        if (_lastSearch != CurrentSearch) Update(body);
    }

    /// <summary>Searches for ground that can carry the wheel at its current position.</summary>
    public void FindSupport(Body body)
    {
        Update(body);
        if (!CanStand(_lastRay.Up)) IsTouched = false;
    }

    /// <summary>Whether the surface isn't almost parallel to the suspension and, unless it's terrain, not too steep.</summary>
    private bool CanStand(Vector3 up)
    {
        if (Vector3.Dot(Hit.Normal, up) < MinSupportCosine) return false;
        return Hit.Normal.Y >= MinNormalY || Hit.Collider is Terrain;
    }

    private void Update(Body body)
    {
        Quaternion rotation = body.RigidBody.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var origin = body.Node.ToWorld(wheel.Mount.LocalPosition) + up * wheel.Radius;
        var search = CurrentSearch;
        if (_lastSearch == search && _lastRay == (origin, up)) return;
        (_lastSearch, _lastRay) = (search, (origin, up));
        IsTouched = Simulation.Current.Queries.RaycastWheel(origin, -up, RayLength, body, out _hit);
    }
}
