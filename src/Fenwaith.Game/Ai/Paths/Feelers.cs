namespace Fenwaith.Game;

/// <summary>
/// Feels for what stands in a vehicle's way, and finds the course past it that leads least astray. Ways lead around rocks and
/// lava, but a vehicle cuts their corners, and they know nothing of wrecks and other vehicles.
/// </summary>
public sealed class Feelers(VehicleController tank)
{
    /// <summary>Metres from the middle of the hull, and how much farther it feels the faster it is.</summary>
    private const float Reach = 9, SecondsAhead = 0.5f, HalfWidth = 1.9f, StepMetres = 2.5f;

    /// <summary>Metres above the vehicle's own place. What flies strikes things with its belly.</summary>
    private const float High = 0.9f, HighInTheAir = 0.2f;

    /// <summary>Ground that no vehicle climbs.</summary>
    private const float SteepestUp = 0.8f, HighestStep = 1;

    /// <summary>What a free course is worth against a turn by half a circle, and what staying on the chosen side is.</summary>
    private const float WorthOfRoom = 2.5f, WorthOfSide = 0.25f, MetresPerSecond = 3.6f;
    private const int Courses = 8;

    private static readonly int _mask = GameLayerUtils.GetAITankRaycastLayerMask();
    private readonly bool _isFlying = tank.ParametersController is FlightParameters;

    /// <summary>1 while it drives past something on its right, -1 on its left.</summary>
    private int _side;

    /// <summary>The way to drive now, for one who wants to go there.</summary>
    public Vector2 Past(Vector2 wanted)
    {
        var distance = wanted.Length();
        if (distance < 0.1f) return wanted;
        var reach = MathF.Min(distance + HalfWidth, Reach + tank.CurrentSpeed / MetresPerSecond * SecondsAhead);
        var (best, side, most) = (wanted / distance, 0, float.NegativeInfinity);
        for (var i = 0; i <= Courses; i++)
            foreach (var hand in (ReadOnlySpan<int>)[1, -1])
            {
                var turn = (float)i / Courses;
                var course = Vector2.Transform(wanted / distance, Matrix3x2.CreateRotation(-turn * hand * MathF.PI));
                var free = Free(course, reach);
                if (i == 0 && free >= reach)
                {
                    _side = 0;
                    return course;
                }
                var worth = free / reach * WorthOfRoom - turn + (hand == _side ? WorthOfSide : 0);
                if (worth > most) (best, side, most) = (course, hand, worth);
            }
        _side = side;
        return best;
    }

    /// <summary>Whether the course lies behind, with a wall beside the vehicle that its corners would strike in a turn.</summary>
    public bool MustBackOut(Vector2 course)
    {
        const float behind = -0.3f, room = 4.5f;
        var ahead = Vector2.Normalize(new(tank.Node.Forward.X, tank.Node.Forward.Z));
        if (Vector2.Dot(ahead, course) > behind) return false;
        var right = new Vector2(ahead.Y, -ahead.X);
        return (Free(right, room) < room || Free(-right, room) < room) && Free(-ahead, Reach) >= Reach;
    }

    /// <summary>Metres that the whole width of the vehicle can go.</summary>
    public float Free(Vector2 course, float reach)
    {
        var (ahead, aside) = (new Vector3(course.X, 0, course.Y), new Vector3(course.Y, 0, -course.X));
        var place = tank.Node.Position;
        var free = _isFlying ? reach : FreeGround(place, ahead, reach);
        for (var flank = -1; flank <= 1; flank++)
        {
            var from = place + Vector3.UnitY * (_isFlying ? HighInTheAir : High) + aside * (flank * HalfWidth);
            foreach (var hit in Rays.All(from, ahead, free, _mask))
                if (!hit.Collider.IsVolume && hit.Collider is not Terrain && !tank.IsItMyChild(hit.Collider.Node)) free = MathF.Min(free, hit.Distance);
        }
        return free;
    }

    /// <summary>Who stands in lava is led out of it by his way alone.</summary>
    private static float FreeGround(Vector3 place, Vector3 ahead, float reach)
    {
        if (Terrain.Active is not { } ground || AIManager.Instance?.Ways is not { } ways) return reach;
        var isInLava = ways.IsLava(place);
        for (var metres = StepMetres; metres < reach; metres += StepMetres)
        {
            var there = place + ahead * metres;
            var isSteep = ground.NormalAt(there).Y < SteepestUp && ground.HeightAt(there) > place.Y + HighestStep;
            if (isSteep || (!isInLava && ways.IsLava(there))) return metres;
        }
        return reach;
    }
}
