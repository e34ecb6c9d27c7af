namespace Fenwaith.Engine;

/// <summary>The ground that a ray from a wheel downwards has hit.</summary>
/// <param name="SuspensionTravel">How far the ground pushes the wheel up from its lowest position, in metres.</param>
internal readonly record struct WheelGround(Hit Hit, float SuspensionTravel)
{
    // Limits for the y component of the ground's normal, which is 1 on level ground and 0 at a wall.
    private const float FullGripNormalY = 0.755f; // up to this slope (41 degrees), wheels have their full grip
    private const float NoGripNormalY = 0.68f; // from this slope on (47 degrees), they have none and slide off
    private const float MinNormalY = 0.6f; // on steeper ground (53 degrees), they can't stand, unless it's terrain

    /// <summary>Minimum cosine of the angle between the suspension and the surface normal.</summary>
    private const float MinSupportCosine = 0.2f;

    /// <summary>The fraction of their grip that wheels have on this slope.</summary>
    public float SlopeGrip => Math.Clamp((Hit.Normal.Y - NoGripNormalY) / (FullGripNormalY - NoGripNormalY), 0, 1);

    /// <summary>Whether a wheel can stand here: the ground is neither too steep nor along the suspension.</summary>
    /// <param name="suspensionUp">Direction in which the suspension is compressed.</param>
    public bool CanCarryWheel(Vector3 suspensionUp)
    {
        if (Vector3.Dot(Hit.Normal, suspensionUp) < MinSupportCosine) return false;
        return Hit.Normal.Y >= MinNormalY || Hit.Collider is Terrain;
    }
}

/// <summary>Searches for the ground below a wheel, and remembers it until the next physics step or frame.</summary>
internal sealed class WheelGroundSearch(Wheel wheel)
{
    private WheelGround _ground;
    private bool _isOnGround; // whether the last search has found ground
    private (bool IsPhysicsStep, long Number)? _searchTime; // null before the first search
    private (Vector3 Origin, Vector3 Up) _ray;

    /// <summary>The current frame or, during a physics step, that step.</summary>
    private static (bool IsPhysicsStep, long Number) CurrentTime =>
        Clock.IsInPhysicsStep ? (true, Clock.StepNumber) : (false, Clock.FrameNumber);

    /// <summary>Finds the ground below the wheel, or returns false if there is none.</summary>
    /// <remarks>Searches at most once in each physics step or frame.</remarks>
    public bool TryFind(Body body, out WheelGround ground)
    {
        if (_searchTime != CurrentTime) Search(body);
        ground = _ground;
        return _isOnGround;
    }

    /// <summary>Finds ground that can carry the wheel.</summary>
    /// <remarks>Always searches again, because the body may have moved since the last search.</remarks>
    public bool TryFindSupport(Body body, out WheelGround ground)
    {
        Search(body);
        _isOnGround = _isOnGround && _ground.CanCarryWheel(_ray.Up);
        ground = _ground;
        return _isOnGround;
    }

    private void Search(Body body)
    {
        Quaternion rotation = body.RigidBody.Data.Orientation;
        var up = Vector3.Transform(Vector3.UnitY, rotation);
        // The ray starts one radius above the wheel's highest position.
        var origin = body.Node.ToWorld(wheel.Mount.LocalPosition) + up * wheel.Radius;
        var time = CurrentTime;
        if (_searchTime == time && _ray == (origin, up)) return; // the result would be the same
        (_searchTime, _ray) = (time, (origin, up));
        var length = wheel.SuspensionLength + 2 * wheel.Radius; // to the bottom of the wheel at its lowest position
        _isOnGround = Simulation.Current.Queries.RaycastWheel(origin, -up, length, body, out var hit);
        _ground = new(hit, SuspensionTravel: length - hit.Distance);
    }
}
