namespace Fenwaith.Game;

// The stream of states: the owner writes them, and his copies learn from each where he is and how he drives on.
public sealed partial class TankNetwork
{
    /// <summary>So many are sent. Two that are farther apart don't tell how the vehicle moves.</summary>
    private const float StatesASecond = 5, MostStatesApart = 3;

    /// <summary>So many messages apart one leaves out nothing: the last change could have been lost.</summary>
    private const int WholeEvery = 10;

    /// <summary>Km/h in a metre a second.</summary>
    private const float Kmh = 3.6f;

    /// <summary>Metres between two states that nobody drives: it has jumped, and must not be seen flying across the map.</summary>
    private const float Jump = 40;

    /// <summary>The share by which ways are too long or too short at most: states leave with frames, and are counted, not timed.</summary>
    private const float Uneven = 0.55f;

    /// <summary>The share of its turning with which a copy goes on whose driver has let go of the steering, or steers back.</summary>
    private const float TurnsOut = 0.3f;

    /// <summary>Radians a second at which a copy's aim goes on. Aim help turns a turret at once: it shall not be seen swinging far.</summary>
    private const float QuickestSwing = 1.2f;

    private readonly PlaceJudge _judge = new();
    private readonly TankMessage _received = new();
    private readonly byte[] _bytes = new byte[TankMessage.MostBytes];
    private TankMessage _next = new(), lastTankMsg = new();
    private int _sent;

    /// <summary>Number of the last state that was read.</summary>
    private int _noted;

    /// <summary>The newest state that came while the map still loaded. Whoever has left meanwhile sends no other.</summary>
    private byte[]? _early;

    // What the last state told
    private double lastReadMessageTime;
    private Vector3 correctPlayerPos;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;
    private float leftTrackRpm, rightTrackRpm;

    /// <summary>Metres a second, also of what is driven here: shots of others are seen to meet it.</summary>
    private Vector3 _velocity;

    /// <summary>Radians a second to the right, of the vehicle and of its aim.</summary>
    private float _turning, _aimTurning;

    private ReadOnlySpan<byte> WriteState()
    {
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } drive) return default;
        if (Node.Position == default) return default;
        _velocity = HasJumpedTo(Node.Position) ? default : (Node.Position - correctPlayerPos) * StatesASecond;
        (correctPlayerPos, correctPlayerRot) = (Node.Position, Node.Rotation); // from here somebody else may drive on
        var message = _next;
        message.Position = Node.Position;
        message.Rotation = Node.Rotation;
        message.TurretLocalRotation = vehicle.GetTurretLocalRotation();
        message.GunLocalRotation = vehicle.GetGunLocalRotation();
        message.AccelG = drive.accelG;
        message.SteerG = drive.steerG;
        message.CurrentSpeedSquare = vehicle.CurrentSpeedSquare;
        message.IsDestroyed = vehicle.IsDestroyed;
        var hasRpm = drive is PlayerTracksController or DriveParameters or WalkParameters;
        message.LeftTrackRpm = hasRpm ? drive.leftTrackRpm : 0;
        message.RightTrackRpm = hasRpm ? drive.rightTrackRpm : 0;
        var bytes = message.Serialize(lastTankMsg, _bytes, isWhole: _sent++ % WholeEvery == 0);
        (lastTankMsg, _next) = (message, lastTankMsg);
        return bytes;
    }

    private void ReadState(ReadOnlySpan<byte> bytes)
    {
        if (!isReadyToGetNetMsgs)
        {
            _early = bytes.ToArray();
            return;
        }
        if (tankController is not { IsTankDeadAndParalized: false } vehicle || trackController is not { } drive) return;
        if (!_received.Deserialize(bytes) || !_judge.CanBeAt(_received.Position, correctPlayerPos)) return;
        lastReadMessageTime = Clock.Now;
        // By the time at which they have left: a bad line brings several at once.
        var states = _view!.NewestState - _noted;
        _noted = _view.NewestState;
        var hasJumped = HasJumpedTo(_received.Position);
        LearnHowItMoves(vehicle, drive, stepsASecond: states <= MostStatesApart && !hasJumped ? StatesASecond / states : 0);
        // What a message leaves out is as in the one before, also after a silence.
        (correctPlayerPos, correctPlayerRot) = (_received.Position, _received.Rotation);
        (correctPlayerTurretLocalRot, correctPlayerGunLocalRot) = (_received.TurretLocalRotation, _received.GunLocalRotation);
        (leftTrackRpm, rightTrackRpm) = (_received.LeftTrackRpm, _received.RightTrackRpm);
        (drive.accelG, drive.steerG) = (_received.AccelG, _received.SteerG);
        vehicle.CurrentSpeedSquare = _received.CurrentSpeedSquare;
        if (hasJumped || vehicle.IsCulled) Node.Place(correctPlayerPos, correctPlayerRot);
    }

    /// <summary>From the state before, which still stands, to the one that has come.</summary>
    private void LearnHowItMoves(VehicleController vehicle, TrackController drive, float stepsASecond)
    {
        var way = (_received.Position - correctPlayerPos) * stepsASecond;
        _velocity = way * SpeedingUp(way.Length(), vehicle.CurrentSpeed / Kmh, MathF.Sqrt(_received.CurrentSpeedSquare) / Kmh);
        _turning = Turned(correctPlayerRot, _received.Rotation) * stepsASecond;
        if (_received.SteerG == 0 || _received.SteerG * drive.steerG < 0) _turning *= TurnsOut;
        var aim = correctPlayerRot * correctPlayerTurretLocalRot;
        var aimTurning = Turned(aim, _received.Rotation * _received.TurretLocalRotation) * stepsASecond;
        _aimTurning = Math.Clamp(aimTurning, -QuickestSwing, QuickestSwing);
    }

    /// <summary>
    /// Between two states it was as fast as its way is long, and since then it has become faster or slower as its drive tells. Where the
    /// two differ by no more than <see cref="Uneven"/>, the drive is right. Who sets off at once is no faster than that, and who slides or
    /// is pushed goes on as he went.
    /// </summary>
    private static float SpeedingUp(float speed, float toldBefore, float told)
    {
        if (speed == 0 || toldBefore + told == 0) return 1;
        var halfway = (toldBefore + told) / 2;
        if (MathF.Abs(speed - halfway) < Uneven * halfway) return told / speed;
        return MathF.Min(told / halfway, MathF.Max(told / speed, 1));
    }

    private bool HasJumpedTo(Vector3 place) => Vector3.DistanceSquared(place, correctPlayerPos) > Jump * Jump;
}
