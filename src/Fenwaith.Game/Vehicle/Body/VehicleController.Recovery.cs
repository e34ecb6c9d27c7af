namespace Fenwaith.Game;

// Helps vehicles out of trouble: one that lies on its side or roof rolls back onto its wheels, one that was pushed into the ground is
// lifted out, and one that is stuck gets a push.
public partial class VehicleController
{
    /// <summary>A vehicle has fallen over if the Y component of its up axis is below this value.</summary>
    private const float FallenThreshold = 0.72f;

    /// <summary>A vehicle that had fallen over is upright again once the Y component of its up axis is above this value.</summary>
    private const float UprightThreshold = 0.8f;
    private const float GraceSeconds = 1.5f;

    /// <summary>Speed at which a vehicle rolls back onto its wheels, in radians per second.</summary>
    private const float RightingSpeed = 1.8f;

    /// <summary>Acceleration of a vehicle that rolls back onto its wheels, in radians per second squared.</summary>
    private const float RightingAcceleration = 30;

    /// <summary>
    /// Depth below the terrain at which a vehicle is lifted out, in metres. A vehicle that deep must have been pushed through the ground.
    /// </summary>
    private const float MinSunkenDepth = 1;

    /// <summary>Height above the terrain to which a sunken vehicle is lifted, in metres.</summary>
    private const float LiftHeight = 0.5f;

    /// <summary>A vehicle that is higher above the ground than this may be stuck on an object. In metres.</summary>
    private const float StuckHeight = 1;

    /// <summary>
    /// A vehicle that tries to drive but stays slower than this may be stuck. In metres per second, and in radians per second for turning.
    /// </summary>
    private const float StuckSpeed = 0.15f;
    private const float SecondsBeforePush = 3, SecondsBetweenPushes = 1;

    /// <summary>
    /// A vehicle that makes no progress isn't pushed if its hull has touched nothing for this many seconds, because the slope is simply too
    /// steep for it.
    /// </summary>
    private const float FreeHullSeconds = 0.5f;

    /// <summary>
    /// A bot that leans so far that the Y component of its up axis is below this may be stuck, and gets a push. Players don't get this
    /// help, because it would let them hop up slopes.
    /// </summary>
    private const float MinUprightness = 0.9f;

    /// <summary>A vehicle that tries to drive but stays within this radius counts as stuck, even if it jitters. In metres.</summary>
    private const float StuckRadius = 1;

    /// <summary>Speed of the push that frees a stuck vehicle, in the direction of its controls. In metres per second.</summary>
    private const float PushSpeed = 3;

    /// <summary>Upward speed of the push that frees a stuck vehicle, in metres per second.</summary>
    private const float PushUpSpeed = 2;

    private float _secondsFallen, _secondsStuck;

    /// <summary>Position at which the vehicle last made progress.</summary>
    private Vector3 _stuckPosition;
    /// <summary>
    /// Side to which the vehicle last steered while driving forwards: -1 for left, 1 for right. 0 if it hasn't steered since it last made
    /// progress.
    /// </summary>
    private int _lastForwardSteer;

    /// <summary>Seconds for which the vehicle has tried to drive forwards without making progress.</summary>
    private float _secondsStuckForwards;

    /// <summary>Seconds for which the vehicle has tried to drive backwards without making progress.</summary>
    private float _secondsStuckBackwards;

    /// <summary>Seconds since the hull last touched something. Wheels don't count.</summary>
    private float _secondsSinceContact;

    public override void OnTouched(in Contact contact) => _secondsSinceContact = 0;

    private void RollOntoWheels(float seconds)
    {
        if (rigidbody is not { IsKinematic: false } body || IsDestroyed) return;
        LiftOutOfGround(body);
        PushIfStuck(body, seconds);
        var up = Node.Up;
        var groundNormal = Terrain.Active?.NormalAt(Node.Position) ?? Vector3.UnitY;
        var uprightness = Math.Max(up.Y, Vector3.Dot(up, groundNormal)); // on a steep slope a vehicle leans without having fallen over
        var isFallen = uprightness < FallenThreshold || (_secondsFallen > GraceSeconds && uprightness < UprightThreshold);
        _secondsFallen = isFallen ? _secondsFallen + seconds : 0;
        if (_secondsFallen <= GraceSeconds) return;
        var axis = Vector3.Cross(up, Vector3.UnitY);
        axis = axis.LengthSquared() < 0.01f ? Node.Forward : Vector3.Normalize(axis); // an upside-down vehicle can roll to either side
        body.AngularVelocity += axis
            * Math.Clamp(RightingSpeed - Vector3.Dot(body.AngularVelocity, axis), 0, RightingAcceleration * seconds);
    }

    private void LiftOutOfGround(Body body)
    {
        if (Terrain.Active is not { } terrain) return;
        var depth = terrain.HeightAt(Node.Position) - Node.Position.Y;
        if (depth < MinSunkenDepth) return;
        Node.Position += new Vector3(0, depth + LiftHeight, 0);
        body.Velocity = default;
    }

    private void PushIfStuck(Body body, float seconds)
    {
        if (!body.HasGravity) return;
        var (accel, steer) = ParametersController is { } drive ? (drive.accelG, drive.steerG) : default;
        if (Vector3.Distance(Node.Position, _stuckPosition) > StuckRadius)
            (_stuckPosition, _lastForwardSteer, _secondsStuckForwards, _secondsStuckBackwards) = (Node.Position, 0, 0, 0);
        if (accel > 0 && steer != 0) _lastForwardSteer = MathF.Sign(steer);
        _secondsStuckForwards = UpdateStuckTime(_secondsStuckForwards, accel > 0);
        _secondsStuckBackwards = UpdateStuckTime(_secondsStuckBackwards, accel < 0);
        var isWedged = Math.Min(_secondsStuckForwards, _secondsStuckBackwards) > GraceSeconds;
        var isStandingStill = body.Velocity.Length() < StuckSpeed && body.AngularVelocity.Length() < StuckSpeed;
        _secondsSinceContact += seconds;
        var isStuck = isWedged
            ? accel != 0 && _secondsSinceContact < FreeHullSeconds
            : (accel != 0 || steer != 0) && isStandingStill && MayBeStuck();
        _secondsStuck = isStuck ? _secondsStuck + seconds : 0;
        if (_secondsStuck < (isWedged ? SecondsBetweenPushes : SecondsBeforePush)) return;
        _secondsStuck = 0;
        // Push to the side too, because a vehicle between a rock and a wreck can move neither forwards nor backwards. A tank's steering is
        // inverted in reverse. If the vehicle has also tried to drive forwards, it is pushed to the same side as then, so that the pushes
        // don't cancel each other out.
        var side = MathF.Sign(accel < 0 && ParametersController is TankTracksController ? -steer : steer);
        if (accel < 0 && side != 0 && _lastForwardSteer != 0) side = _lastForwardSteer;
        body.Velocity += (Node.Forward * MathF.Sign(accel) + Node.Right * side) * PushSpeed + Vector3.UnitY * PushUpSpeed;

        // Short moves back and forth don't count: the time restarts when the vehicle stops trying, unless it already exceeds GraceSeconds.
        float UpdateStuckTime(float stuckTime, bool isTrying) => isTrying ? stuckTime + seconds : stuckTime > GraceSeconds ? stuckTime : 0;
    }

    /// <summary>Whether the vehicle may be stuck on something.</summary>
    private bool MayBeStuck()
    {
        if (IsAI && Node.Up.Y < MinUprightness) return true;
        return Terrain.Active is { } terrain && Node.Position.Y - terrain.HeightAt(Node.Position) > StuckHeight;
    }
}
