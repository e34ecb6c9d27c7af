namespace Fenwaith.Game;

// A vehicle that lies on its side or roof rolls back onto its wheels, one that was pushed into the ground comes out again, and one
// that is held slips off.
public partial class VehicleController
{
    /// <summary>Heights of its up axis: below the first one it has fallen over, above the second one it stands again.</summary>
    private const float Fallen = 0.72f, Standing = 0.8f;
    private const float SecondsOfPatience = 1.5f;

    /// <summary>Radians a second, and how quickly it gets there.</summary>
    private const float RollingSpeed = 1.8f, RollingPush = 30;

    /// <summary>Metres. No way leads below the land, so who is that deep was pushed through it.</summary>
    private const float Sunken = 1, Freed = 0.5f;

    /// <summary>Metres above the ground, and metres a second: so much higher and slower hangs whoever wants to drive.</summary>
    private const float Propped = 1, Hanging = 0.15f;
    private const float SecondsOfHanging = 3, SecondsBetweenSlips = 1;

    /// <summary>Seconds. Who has touched nothing for so long stands on his wheels alone: a slope holds him, and he shall not hop up.</summary>
    private const float Loose = 0.5f;

    /// <summary>
    /// Height of its up axis: a bot that leans more may hang between an edge and a rock. Players find out themselves, and shall not
    /// hop up slopes.
    /// </summary>
    private const float Leaning = 0.9f;

    /// <summary>Metres. Who stays within them although he tries to leave is held, even if he trembles.</summary>
    private const float Leeway = 1;

    /// <summary>Metres a second at which it slips off the way that it drives, and up.</summary>
    private const float Slip = 3, Hop = 2;

    private float _secondsFallen, _secondsHanging;

    /// <summary>Where it has stayed since it last got on, and the side to which it has steered ahead there: -1, 1, or 0 for none.</summary>
    private Vector3 _heldAt;
    private int _sideAhead;

    /// <summary>For so long it has tried to leave that place. Who gets on neither way is wedged.</summary>
    private float _secondsHeldAhead, _secondsHeldBack;

    /// <summary>Since its hull met something. Its wheels don't count.</summary>
    private float _secondsUntouched;

    public override void Touched(in Contact contact) => _secondsUntouched = 0;

    private void RightItself(float seconds)
    {
        if (rigidbody is not { IsKinematic: false } body || IsDestroyed) return;
        ComeUp(body);
        SlipOff(body, seconds);
        var up = Node.Up;
        var slope = Terrain.Active?.NormalAt(Node.Position) ?? Vector3.UnitY;
        var height = Math.Max(up.Y, Vector3.Dot(up, slope)); // who stands on a steep slope hasn't fallen
        var isFallen = height < Fallen || (_secondsFallen > SecondsOfPatience && height < Standing);
        _secondsFallen = isFallen ? _secondsFallen + seconds : 0;
        if (_secondsFallen <= SecondsOfPatience) return;
        var axis = Vector3.Cross(up, Vector3.UnitY);
        axis = axis.LengthSquared() < 0.01f ? Node.Forward : Vector3.Normalize(axis); // on the roof both ways are equal
        body.Spin += axis * Math.Clamp(RollingSpeed - Vector3.Dot(body.Spin, axis), 0, RollingPush * seconds);
    }

    private void ComeUp(Body body)
    {
        if (Terrain.Active is not { } land) return;
        var depth = land.HeightAt(Node.Position) - Node.Position.Y;
        if (depth < Sunken) return;
        Node.Position += new Vector3(0, depth + Freed, 0);
        body.Velocity = default;
    }

    private void SlipOff(Body body, float seconds)
    {
        if (!body.HasGravity) return;
        var (accel, steer) = ParametersController is { } drive ? (drive.accelG, drive.steerG) : default;
        if (Vector3.Distance(Node.Position, _heldAt) > Leeway)
            (_heldAt, _sideAhead, _secondsHeldAhead, _secondsHeldBack) = (Node.Position, 0, 0, 0);
        if (accel > 0 && steer != 0) _sideAhead = MathF.Sign(steer);
        _secondsHeldAhead = Tried(_secondsHeldAhead, accel > 0);
        _secondsHeldBack = Tried(_secondsHeldBack, accel < 0);
        var isWedged = Math.Min(_secondsHeldAhead, _secondsHeldBack) > SecondsOfPatience;
        var isStill = body.Velocity.Length() < Hanging && body.Spin.Length() < Hanging;
        _secondsUntouched += seconds;
        var hangs = isWedged ? accel != 0 && _secondsUntouched < Loose : (accel != 0 || steer != 0) && isStill && IsCaught();
        _secondsHanging = hangs ? _secondsHanging + seconds : 0;
        if (_secondsHanging < (isWedged ? SecondsBetweenSlips : SecondsOfHanging)) return;
        _secondsHanging = 0;
        // Also to the side that it steers to: on a wall, or between a rock and a wreck, it gets on neither ahead nor back.
        // In reverse a tank turns against its keys, and still goes to their side. Who turns round presses the other key then: he goes
        // on to the side that he took ahead, or he would slip to and fro.
        var side = MathF.Sign(accel < 0 && ParametersController is TankTracksController ? -steer : steer);
        if (accel < 0 && side != 0 && _sideAhead != 0) side = _sideAhead;
        body.Velocity += (Node.Forward * MathF.Sign(accel) + Node.Right * side) * Slip + Vector3.UnitY * Hop;

        // Short pushes to and fro don't count.
        float Tried(float before, bool isTrying) => isTrying ? before + seconds : before > SecondsOfPatience ? before : 0;
    }

    /// <summary>Whether something may hold it.</summary>
    private bool IsCaught()
    {
        if (IsAI && Node.Up.Y < Leaning) return true;
        return Terrain.Active is { } land && Node.Position.Y - land.HeightAt(Node.Position) > Propped;
    }
}
