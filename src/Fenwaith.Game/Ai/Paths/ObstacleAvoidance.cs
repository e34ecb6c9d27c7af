namespace Fenwaith.Game;

/// <summary>
/// Detects obstacles ahead of a bot's vehicle, and finds the smallest detour. Paths lead around rocks and lava, but vehicles cut their
/// corners, and paths don't know about moving vehicles.
/// </summary>
public sealed class ObstacleAvoidance
{
    /// <summary>
    /// How far ahead to look for obstacles: LookAheadMetres from the hull's centre, plus the distance driven in SecondsAhead. StepMetres is
    /// the distance between two checks.
    /// </summary>
    private const float LookAheadMetres = 9, SecondsAhead = 0.5f, StepMetres = 2.5f;

    /// <summary>
    /// Each check uses three spheres side by side, a little wider than the hull. Radius and spacing are fractions of half the hull's width.
    /// </summary>
    private const float SphereRadiusShare = 0.62f, SphereSpacingShare = 0.55f;

    /// <summary>
    /// Height above the ground, in metres, beyond which a vehicle no longer follows the terrain because it is on a bridge or flying over a
    /// cliff.
    /// </summary>
    private const float MaxHeightOnGround = 1.5f, MaxHeightInFlight = 5;

    /// <summary>
    /// Ground is too steep if the Y of its normal is below SteepestNormalY and it rises more than MaxStepMetres above the vehicle.
    /// </summary>
    private const float SteepestNormalY = 0.86f, MaxStepMetres = 1;

    /// <summary>
    /// Weights for choosing a course: for the free distance ahead, and for keeping the last course, because a bot that keeps changing
    /// course gets nowhere. Turning around costs 1.
    /// </summary>
    private const float FreeCourseWeight = 2.5f, LastCourseWeight = 0.6f, KmhPerMetre = 3.6f;
    private const int CourseCount = 8;

    /// <summary>All layers that stop a hull, including those that shots pass through.</summary>
    private static readonly int _mask = ~(1 << GameLayerUtils.GetWheelColliderLayer());
    private readonly List<Collider> _nearbyColliders = [];
    private readonly VehicleController _tank;
    private readonly bool _isFlying;

    /// <summary>Half the hull's width, and the height of its underside, in metres. Lower obstacles pass below it.</summary>
    private readonly float _halfWidth = 1.7f, _underside = 0.6f;

    /// <summary>The last course around an obstacle. Zero while the way ahead is free.</summary>
    private Vector2 _lastCourse;

    /// <summary>Place and course at which the vehicle got stuck on something that these checks don't detect.</summary>
    private Vector2 _blockedPosition, _blockedCourse;
    private double _blockedUntil;

    public ObstacleAvoidance(VehicleController tank)
    {
        _tank = tank;
        _isFlying = tank.ParametersController is FlightParameters;
        if (tank.Node.Find(tank.TankClashColliderName) is not { } hull || hull.Get<Collider>() is not { } box) return;
        _halfWidth = box.Shape.Size.X / 2;
        _underside = hull.LocalPosition.Y - box.Shape.Size.Y / 2;
    }

    /// <summary>The direction in which to drive around obstacles to a place at this offset.</summary>
    public Vector2 SteerAround(Vector2 wanted)
    {
        var distance = wanted.Length();
        if (distance < 0.1f) return wanted;
        var reach = MathF.Min(distance + _halfWidth, LookAheadMetres + _tank.CurrentSpeed / KmhPerMetre * SecondsAhead);
        var straight = wanted / distance;
        if (GetFreeDistance(straight, reach) >= reach)
        {
            _lastCourse = default;
            return straight;
        }
        var (best, most) = (default(Vector2), float.NegativeInfinity);
        for (var i = 0; i <= CourseCount; i++)
        {
            var turn = (float)i / CourseCount;
            if (FreeCourseWeight + LastCourseWeight - turn <= most) break; // no free course is worth so wide a turn
            foreach (var hand in (ReadOnlySpan<int>)[1, -1])
            {
                var course = Vector2.Transform(straight, Matrix3x2.CreateRotation(-turn * hand * MathF.PI));
                var worth = GetFreeDistance(course, reach) / reach * FreeCourseWeight - turn + Vector2.Dot(course, _lastCourse) * LastCourseWeight;
                if (worth > most) (best, most) = (course, worth);
            }
        }
        return _lastCourse = best;
    }

    /// <summary>
    /// Whether the vehicle should reverse: its course lies behind it, its corners would hit a wall beside it in a turn, and the way back is
    /// free.
    /// </summary>
    public bool MustBackOut(Vector2 course)
    {
        const float behind = -0.3f, room = 4.5f;
        var ahead = Vector2.Normalize(new(_tank.Node.Forward.X, _tank.Node.Forward.Z));
        if (Vector2.Dot(ahead, course) > behind) return false;
        var right = new Vector2(ahead.Y, -ahead.X);
        return (GetFreeDistance(right, room) < room || GetFreeDistance(-right, room) < room) && GetFreeDistance(-ahead, LookAheadMetres) >= LookAheadMetres;
    }

    /// <summary>Treats a course as blocked around this place for some seconds.</summary>
    public void MarkBlocked(Vector2 course)
    {
        const float seconds = 10;
        _blockedPosition = Position;
        _blockedCourse = Vector2.Normalize(course);
        _blockedUntil = Clock.Now + seconds;
        _lastCourse = default;
    }

    private Vector2 Position => new(_tank.Node.Position.X, _tank.Node.Position.Z);

    private bool IsMarkedBlocked(Vector2 course)
    {
        const float metres = 9, cosine = 0.75f;
        if (Clock.Now >= _blockedUntil || Vector2.Distance(Position, _blockedPosition) >= metres) return false;
        return Vector2.Dot(course, _blockedCourse) > cosine;
    }

    /// <summary>Metres that the vehicle can drive in a direction with its whole width, up to the given reach.</summary>
    public float GetFreeDistance(Vector2 course, float reach)
    {
        if (IsMarkedBlocked(course)) return 0;
        var place = _tank.Node.Position;
        var ahead = new Vector3(course.X, 0, course.Y);
        var free = MetresToHazard(place, ahead, reach);
        var aside = new Vector3(course.Y, 0, -course.X) * (_halfWidth * SphereSpacingShare);
        var height = HeightAboveGround(place);
        for (var metres = StepMetres; metres < free; metres += StepMetres)
        {
            var there = place + ahead * metres;
            if (height is { } above) there.Y = Terrain.Active!.HeightAt(there) + above;
            there.Y += _underside + _halfWidth * SphereRadiusShare;
            if (IsOccupied(there) || IsOccupied(there - aside) || IsOccupied(there + aside)) return metres;
        }
        return free;
    }

    /// <summary>Metres above the ground. Null when the vehicle doesn't follow the terrain.</summary>
    private float? HeightAboveGround(Vector3 place)
    {
        if (Terrain.Active is not { } ground) return null;
        var above = place.Y - ground.HeightAt(place);
        return above < (_isFlying ? MaxHeightInFlight : MaxHeightOnGround) ? above : null;
    }

    /// <summary>Whether an obstacle is there. Checks a sphere, because a ray would miss thin tree trunks.</summary>
    private bool IsOccupied(Vector3 place)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(place, _halfWidth * SphereRadiusShare, _mask, _nearbyColliders);
        foreach (var thing in _nearbyColliders)
            if (!thing.IsVolume && thing is not Terrain && !_tank.IsItMyChild(thing.Node)) return true;
        return false;
    }

    /// <summary>
    /// Distance to the next lava or steep slope, in metres. Ignores lava if the vehicle flies, or is already in it, because its path leads
    /// it out.
    /// </summary>
    private float MetresToHazard(Vector3 place, Vector3 ahead, float reach)
    {
        if (Terrain.Active is not { } ground || AIManager.Instance?.Pathfinder is not { } ways) return reach;
        var mindsLava = !_isFlying && !ways.IsLava(place);
        for (var metres = StepMetres; metres < reach; metres += StepMetres)
        {
            var there = place + ahead * metres;
            var isSteep = ground.NormalAt(there).Y < SteepestNormalY && ground.HeightAt(there) > place.Y + MaxStepMetres;
            if (isSteep || (mindsLava && ways.IsLava(there))) return metres;
        }
        return reach;
    }
}
