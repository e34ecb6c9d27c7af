namespace Fenwaith.Engine;

/// <summary>The ground below a wheel. It is searched for at most once in each frame and physics step.</summary>
internal sealed class WheelGround(Wheel wheel)
{
    private long _lastSearch = -1;
    private (Vector3 Origin, Vector3 Up) _lastRay;
    private Hit _hit;

    public bool IsTouched { get; private set; }

    /// <summary>Where the wheel touches the ground.</summary>
    public ref readonly Hit Hit => ref _hit;

    /// <summary>Length of the ray, from one radius above the wheel's highest position to the bottom of its lowest one.</summary>
    public float RayLength => wheel.SuspensionLength + 2 * wheel.Radius;

    /// <summary>A number that is different in each frame and physics step.</summary>
    private static long CurrentSearch => Clock.IsInPhysicsStep ? Clock.StepNumber : -Clock.FrameNumber - 2;

    /// <summary>Searches for ground, unless this was already done in this frame or physics step.</summary>
    public void UpdateOnce(Body body)
    {
        if (_lastSearch != CurrentSearch) Update(body);
    }

    /// <summary>Searches for ground at the current position.</summary>
    public void Update(Body body)
    {
        Quaternion rotation = body.RigidBody.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        var origin = body.Node.ToWorld(wheel.Mount.LocalPosition) + up * wheel.Radius;
        var search = CurrentSearch;
        if (_lastSearch == search && _lastRay == (origin, up)) return;
        (_lastSearch, _lastRay) = (search, (origin, up));
        IsTouched = Simulation.Current.Queries.RaycastWheel(origin, -up, RayLength, body, out _hit);
    }

    /// <summary>Call this if the wheel can't stand on what was found.</summary>
    public void Reject() => IsTouched = false;
}
