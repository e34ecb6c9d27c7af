namespace Fenwaith.Game;

/// <summary>The torques of a tracked drive as curves over the speed, and the sideways grip of its wheels in turns.</summary>
public sealed record TrackMotorSettings
{
    public VAconfig Driving { get; init; } = new();
    public HAconfig TurningOnSpot { get; init; } = new();
    public HAconfig TurningWhileDriving { get; init; } = new();

    /// <summary>Angular acceleration that keeps the hull level in a turn, as a curve over the speed in km/h.</summary>
    public Curve HullDamper { get; init; } = new((0, 0), (80, 20));

    /// <summary>Fraction of the sideways grip that wheels keep in a turn, at the peak of the grip curve.</summary>
    public float PeakGripInTurns { get; init; } = 0.1f;

    /// <summary>Fraction of the sideways grip that wheels keep in a turn, beyond the peak of the grip curve.</summary>
    public float TailGripInTurns { get; init; } = 0.08f;
}

/// <summary>The torques of a wheel while driving, in newton metres, as curves over its speed in km/h.</summary>
public sealed partial class VAconfig
{
    public Curve MotorTorque { get; init; } = new((0, 750), (80, 0));
    public Curve BrakeTorque { get; init; } = new((0, 1000), (80, 1100));
}

/// <summary>The effect of a wheel while turning, as curves over its speed in km/h.</summary>
public sealed partial class HAconfig
{
    /// <summary>Angular acceleration of the hull, if all wheels are on the ground.</summary>
    public Curve HullAcceleration { get; init; } = new((0, 6.5f), (80, 5.5f));
    public Curve BrakeTorque { get; init; } = new((0, 0), (80, 1000));
}
