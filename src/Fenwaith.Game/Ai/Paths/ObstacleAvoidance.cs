namespace Fenwaith.Game;

/// <summary>
/// Detects obstacles ahead of a bot's vehicle, and finds the smallest detour. Paths already lead around rocks and lava, but vehicles cut
/// their corners, and paths don't take moving vehicles into account.
/// </summary>
public sealed class ObstacleAvoidance
{
    /// <summary>
    /// Distance from its centre up to which a slow vehicle looks for obstacles, in metres. Fast vehicles look farther ahead.
    /// </summary>
    private const float LookAheadMetres = 9;

    /// <summary>A vehicle looks farther ahead by the distance that it drives in this many seconds.</summary>
    private const float SecondsAhead = 0.5f;

    /// <summary>Metres between two points that are checked for obstacles.</summary>
    private const float StepMetres = 2.5f;

    /// <summary>
    /// Radius of the spheres that detect obstacles, as a fraction of half the hull's width. Three of them side by side are a little wider
    /// than the hull.
    /// </summary>
    private const float SphereRadiusShare = 0.62f;

    /// <summary>Distance between two of the spheres that detect obstacles, as a fraction of half the hull's width.</summary>
    private const float SphereSpacingShare = 0.55f;

    /// <summary>
    /// A ground vehicle more than this many metres above the ground doesn't follow the terrain, because it is on a bridge.
    /// </summary>
    private const float MaxHeightOnGround = 1.5f;

    /// <summary>
    /// A flying vehicle more than this many metres above the ground doesn't follow the terrain, because it is flying over a cliff.
    /// </summary>
    private const float MaxHeightInFlight = 5;

    /// <summary>Slopes whose normal has a lower Y than this are too steep to drive up.</summary>
    private const float SteepestNormalY = 0.86f;

    /// <summary>Steep ground that rises less than this many metres above the vehicle is no obstacle.</summary>
    private const float MaxStepMetres = 1;

    /// <summary>Weight of the free distance ahead when the bot chooses a direction. A turn by 180 degrees costs 1.</summary>
    private const float FreeCourseWeight = 2.5f;

    /// <summary>Weight of keeping the previous direction. A bot that keeps changing direction gets nowhere.</summary>
    private const float LastCourseWeight = 0.6f;

    private const float KmhPerMetre = 3.6f;
    private const int CourseCount = 8;

    /// <summary>All layers that stop a vehicle's hull, including those that shots pass through.</summary>
    private static readonly int _mask = ~(1 << GameLayerUtils.GetWheelColliderLayer());
    private readonly List<Collider> _nearbyColliders = [];
    private readonly VehicleController _tank;
    private readonly bool _isFlying;

    /// <summary>Half the width of the vehicle's hull, in metres.</summary>
    private readonly float _halfWidth = 1.7f;

    /// <summary>Height of the underside of the vehicle's hull, in metres. Lower obstacles pass below it.</summary>
    private readonly float _underside = 0.6f;

    /// <summary>The last direction in which the vehicle drove around an obstacle. Zero while nothing is in its way.</summary>
    private Vector2 _lastCourse;

    /// <summary>Position and direction in which the vehicle got stuck on something that these checks don't detect.</summary>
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

    /// <summary>Finds the direction in which to drive around obstacles to a destination at the given offset.</summary>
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
            // A wider turn can't get a higher score, even if nothing is in the way.
            if (FreeCourseWeight + LastCourseWeight - turn <= most) break;
            foreach (var hand in (ReadOnlySpan<int>)[1, -1])
            {
                var course = Vector2.Transform(straight, Matrix3x2.CreateRotation(-turn * hand * MathF.PI));
                var worth = GetFreeDistance(course, reach) / reach * FreeCourseWeight - turn
                    + Vector2.Dot(course, _lastCourse) * LastCourseWeight;
                if (worth > most) (best, most) = (course, worth);
            }
        }
        return _lastCourse = best;
    }

    /// <summary>
    /// Whether the vehicle should reverse instead of turning around: the desired direction lies behind it, it has no room to turn because
    /// of a wall beside it, and it has room behind it.
    /// </summary>
    public bool MustBackOut(Vector2 course)
    {
        const float behind = -0.3f, room = 4.5f;
        var ahead = Vector2.Normalize(new(_tank.Node.Forward.X, _tank.Node.Forward.Z));
        if (Vector2.Dot(ahead, course) > behind) return false;
        var right = new Vector2(ahead.Y, -ahead.X);
        return (GetFreeDistance(right, room) < room || GetFreeDistance(-right, room) < room)
            && GetFreeDistance(-ahead, LookAheadMetres) >= LookAheadMetres;
    }

    /// <summary>Treats a direction as blocked for some seconds, while the vehicle is near its current position.</summary>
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

    /// <summary>Metres that the vehicle can drive in a direction without hitting anything, up to a given distance.</summary>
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
            if (IsOccupied(there) || IsOccupied(there - aside) || IsOccupied(there + aside))
                return metres;
        }
        return free;
    }

    /// <summary>Height of a position above the ground in metres. Null if the vehicle doesn't follow the terrain there.</summary>
    private float? HeightAboveGround(Vector3 place)
    {
        if (Terrain.Active is not { } ground) return null;
        var above = place.Y - ground.HeightAt(place);
        return above < (_isFlying ? MaxHeightInFlight : MaxHeightOnGround) ? above : null;
    }

    /// <summary>Whether there is an obstacle at a position. Checks a sphere, because a ray would miss thin tree trunks.</summary>
    private bool IsOccupied(Vector3 place)
    {
        _nearbyColliders.Clear();
        Rays.OverlapSphere(place, _halfWidth * SphereRadiusShare, _mask, _nearbyColliders);
        foreach (var thing in _nearbyColliders)
            if (!thing.IsVolume && thing is not Terrain && !_tank.IsItMyChild(thing.Node)) return true;
        return false;
    }

    /// <summary>
    /// Distance to the next lava or steep slope, in metres. Ignores lava if the vehicle flies, or if it is already in lava, because its
    /// path then leads it out.
    /// </summary>
    private float MetresToHazard(Vector3 place, Vector3 ahead, float reach)
    {
        if (Terrain.Active is not { } ground || AIManager.Instance?.Pathfinder is not { } ways) return reach;
        var mindsLava = !_isFlying && !ways.IsLava(place);
        for (var metres = StepMetres; metres < reach; metres += StepMetres)
        {
            var there = place + ahead * metres;
            var isSteep = ground.NormalAt(there).Y < SteepestNormalY
                && ground.HeightAt(there) > place.Y + MaxStepMetres;
            if (isSteep || (mindsLava && ways.IsLava(there))) return metres;
        }
        return reach;
    }
}
