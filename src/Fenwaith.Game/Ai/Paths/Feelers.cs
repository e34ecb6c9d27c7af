namespace Fenwaith.Game;

/// <summary>
/// Feels for what stands in a vehicle's way, and finds the course past it that leads least astray. Ways lead around rocks and
/// lava, but a vehicle cuts their corners, and they know nothing of those that drive about.
/// </summary>
public sealed class Feelers
{
    /// <summary>Metres from the middle of the hull, and how much farther it feels the faster it is.</summary>
    private const float Reach = 9, SecondsAhead = 0.5f, StepMetres = 2.5f;

    /// <summary>Balls are felt for side by side, a little wider than the hull; these are shares of its half width.</summary>
    private const float BallSize = 0.62f, BallsApart = 0.55f;

    /// <summary>Metres above the ground from which it doesn't follow the land: it stands on a bridge, or flies over a fall.</summary>
    private const float OnABridge = 1.5f, HighInTheAir = 5;

    /// <summary>Ground that not every vehicle climbs.</summary>
    private const float SteepestUp = 0.86f, HighestStep = 1;

    /// <summary>
    /// What a free course is worth against a turn by half a circle, and what holding the last course is:
    /// who keeps choosing anew gets nowhere.
    /// </summary>
    private const float WorthOfRoom = 2.5f, WorthOfHolding = 0.6f, KmhPerMetre = 3.6f;
    private const int Courses = 8;

    /// <summary>All that stops a hull, also what shots pass.</summary>
    private static readonly int _mask = ~(1 << GameLayerUtils.GetWheelColliderLayer());
    private readonly List<Collider> _near = [];
    private readonly VehicleController _tank;
    private readonly bool _isFlying;

    /// <summary>Of the hull, in metres. What passes below it stops nobody.</summary>
    private readonly float _halfWidth = 1.7f, _underside = 0.6f;

    /// <summary>Zero while the way is free.</summary>
    private Vector2 _last;

    /// <summary>Where and on which course it has hung on something that it doesn't feel.</summary>
    private Vector2 _badPlace, _badCourse;
    private double _badUntil;

    public Feelers(VehicleController tank)
    {
        _tank = tank;
        _isFlying = tank.ParametersController is FlightParameters;
        if (tank.Node.Find(tank.TankClashColliderName) is not { } hull || hull.Get<Collider>() is not { } box) return;
        _halfWidth = box.Form.Size.X / 2;
        _underside = hull.LocalPosition.Y - box.Form.Size.Y / 2;
    }

    /// <summary>The way to drive now, for one who wants to go there.</summary>
    public Vector2 Past(Vector2 wanted)
    {
        var distance = wanted.Length();
        if (distance < 0.1f) return wanted;
        var reach = MathF.Min(distance + _halfWidth, Reach + _tank.CurrentSpeed / KmhPerMetre * SecondsAhead);
        var straight = wanted / distance;
        if (Free(straight, reach) >= reach)
        {
            _last = default;
            return straight;
        }
        var (best, most) = (default(Vector2), float.NegativeInfinity);
        for (var i = 0; i <= Courses; i++)
        {
            var turn = (float)i / Courses;
            if (WorthOfRoom + WorthOfHolding - turn <= most) break; // no room makes up for so much of a turn
            foreach (var hand in (ReadOnlySpan<int>)[1, -1])
            {
                var course = Vector2.Transform(straight, Matrix3x2.CreateRotation(-turn * hand * MathF.PI));
                var worth = Free(course, reach) / reach * WorthOfRoom - turn + Vector2.Dot(course, _last) * WorthOfHolding;
                if (worth > most) (best, most) = (course, worth);
            }
        }
        return _last = best;
    }

    /// <summary>Whether the course lies behind, with a wall beside the vehicle that its corners would strike in a turn.</summary>
    public bool MustBackOut(Vector2 course)
    {
        const float behind = -0.3f, room = 4.5f;
        var ahead = Vector2.Normalize(new(_tank.Node.Forward.X, _tank.Node.Forward.Z));
        if (Vector2.Dot(ahead, course) > behind) return false;
        var right = new Vector2(ahead.Y, -ahead.X);
        return (Free(right, room) < room || Free(-right, room) < room) && Free(-ahead, Reach) >= Reach;
    }

    /// <summary>For some seconds the course counts as barred here.</summary>
    public void Avoid(Vector2 course)
    {
        const float seconds = 10;
        _badPlace = Place;
        _badCourse = Vector2.Normalize(course);
        _badUntil = Clock.Now + seconds;
        _last = default;
    }

    private Vector2 Place => new(_tank.Node.Position.X, _tank.Node.Position.Z);

    private bool IsBad(Vector2 course)
    {
        const float metres = 9, cosine = 0.75f;
        if (Clock.Now >= _badUntil || Vector2.Distance(Place, _badPlace) >= metres) return false;
        return Vector2.Dot(course, _badCourse) > cosine;
    }

    /// <summary>Metres that the whole width of the vehicle can go.</summary>
    public float Free(Vector2 course, float reach)
    {
        if (IsBad(course)) return 0;
        var place = _tank.Node.Position;
        var ahead = new Vector3(course.X, 0, course.Y);
        var free = FreeGround(place, ahead, reach);
        var aside = new Vector3(course.Y, 0, -course.X) * (_halfWidth * BallsApart);
        var height = HeightAbove(place);
        for (var metres = StepMetres; metres < free; metres += StepMetres)
        {
            var there = place + ahead * metres;
            if (height is { } above) there.Y = Terrain.Active!.HeightAt(there) + above;
            there.Y += _underside + _halfWidth * BallSize;
            if (IsTaken(there) || IsTaken(there - aside) || IsTaken(there + aside)) return metres;
        }
        return free;
    }

    /// <summary>Metres above the ground while it follows the land.</summary>
    private float? HeightAbove(Vector3 place)
    {
        if (Terrain.Active is not { } ground) return null;
        var above = place.Y - ground.HeightAt(place);
        return above < (_isFlying ? HighInTheAir : OnABridge) ? above : null;
    }

    /// <summary>Balls are felt for, not lines: trunks are thin.</summary>
    private bool IsTaken(Vector3 place)
    {
        _near.Clear();
        Rays.Around(place, _halfWidth * BallSize, _mask, _near);
        foreach (var thing in _near)
            if (!thing.IsVolume && thing is not Terrain && !_tank.IsItMyChild(thing.Node)) return true;
        return false;
    }

    /// <summary>Who stands in lava is led out of it by his way alone.</summary>
    private float FreeGround(Vector3 place, Vector3 ahead, float reach)
    {
        if (Terrain.Active is not { } ground || AIManager.Instance?.Ways is not { } ways) return reach;
        var mindsLava = !_isFlying && !ways.IsLava(place);
        for (var metres = StepMetres; metres < reach; metres += StepMetres)
        {
            var there = place + ahead * metres;
            var isSteep = ground.NormalAt(there).Y < SteepestUp && ground.HeightAt(there) > place.Y + HighestStep;
            if (isSteep || (mindsLava && ways.IsLava(there))) return metres;
        }
        return reach;
    }
}
