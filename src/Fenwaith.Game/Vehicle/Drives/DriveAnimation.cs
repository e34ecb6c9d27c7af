namespace Fenwaith.Game;

/// <summary>
/// What other clients need to animate a drive. Messages have room for two numbers, whose meaning depends on the drive. Each drive converts
/// them to one of the types below.
/// </summary>
public readonly record struct DriveAnimation(float First, float Second)
{
    private const float SmoothingRate = 25; // a remote vehicle's tracks lag behind by one second divided by this

    /// <summary>Returns the animation of the next frame on the way to the one that was received last.</summary>
    public DriveAnimation MoveTowards(DriveAnimation received)
    {
        var fraction = Math.Min(SmoothingRate * Clock.Delta, 1);
        return new(float.Lerp(First, received.First, fraction), float.Lerp(Second, received.Second, fraction));
    }
}

/// <summary>Speeds of the tracks or wheels on both sides of a vehicle, in revolutions per minute.</summary>
public readonly record struct TrackSpeeds(float LeftRpm, float RightRpm)
{
    private const float MaxSentRpm = 327; // highest speed that a network message can hold

    public TrackSpeeds(DriveAnimation animation) : this(animation.First, animation.Second) { }
    public DriveAnimation ToAnimation() => new(LeftRpm, RightRpm);

    /// <summary>Raises received speeds to the speed of the vehicle if they were too high for a message.</summary>
    public TrackSpeeds RestoreLimited(float vehicleRpm)
    {
        var highestRpm = MathF.Max(MathF.Abs(LeftRpm), MathF.Abs(RightRpm));
        if (highestRpm < MaxSentRpm) return this;
        var rpmFactor = MathF.Max(vehicleRpm / highestRpm, 1);
        return new(LeftRpm * rpmFactor, RightRpm * rpmFactor);
    }
}

/// <summary>The movement of a robot on wheels or on a ball: speed in km/h, and steering from -1 (left) to 1 (right).</summary>
public readonly record struct RollingMotion(float Kmh, float Steering)
{
    private const float VisibleThreshold = 0.1f; // not 0, because the values of a remote vehicle fade out gradually

    public RollingMotion(DriveAnimation animation) : this(animation.First, animation.Second) { }
    public bool IsVisible => MathF.Abs(Kmh) + MathF.Abs(Steering) > VisibleThreshold;
    public DriveAnimation ToAnimation() => new(Kmh, Steering);

    /// <summary>To turn on the spot, the tracks run in opposite directions, at up to half the maximum speed.</summary>
    public (float LeftKmh, float RightKmh) GetTrackSpeeds(float maxSpeed)
    {
        var isOnSpot = Kmh == 0;
        var turnKmh = isOnSpot ? Steering * maxSpeed / 2 : 0;
        return (Kmh + turnKmh, Kmh - turnKmh);
    }
}

/// <summary>The walking animation of a robot with legs. One cycle is two steps.</summary>
/// <param name="Direction">1 if the robot walks forwards, -1 if it walks backwards, 0 if it stands.</param>
public readonly record struct WalkingMotion(float CyclesPerSecond, int Direction)
{
    public WalkingMotion(DriveAnimation animation) : this(animation.First, (int)animation.Second) { }
    public DriveAnimation ToAnimation() => new(CyclesPerSecond, Direction);
}
