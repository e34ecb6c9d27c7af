namespace Fenwaith.Game;

/// <summary>Slows a robot down if it drives into something, but not if it passes or backs away from it. Speeds are in km/h.</summary>
public sealed class WallBrake
{
    /// <summary>Sine of the largest angle at which a robot still slides along a wall.</summary>
    public const float GlancingAngleSine = 0.4f;

    private const float CreepingSpeed = 12; // top speed along a wall. It falls to 0 for a head-on hit
    private const float CornerThreshold = 0.2f; // how directly a robot hits the second wall, up to 1 (head-on)

    private double _lastContactTime;
    private Vector3 _lastWallNormal;

    /// <summary>Calculates the robot's speed after it has touched something.</summary>
    public float LimitSpeed(float speed, Vector3 forward, in Contact contact, bool hasThrottle)
    {
        var direction = forward * MathF.Sign(speed);
        var impactCosine = -Vector3.Dot(direction, contact.Normal);
        if (impactCosine <= GlancingAngleSine) return speed;
        var slideDirection = direction + impactCosine * contact.Normal;
        var hasTouchedOtherWall = _lastContactTime == Clock.Now; // in this physics step
        var isInCorner = hasTouchedOtherWall && Vector3.Dot(slideDirection, _lastWallNormal) < -CornerThreshold;
        _lastContactTime = Clock.Now;
        _lastWallNormal = contact.Normal;
        if (!hasThrottle || isInCorner) return 0;
        // Whole km/h, because the speed on the screen would flicker otherwise.
        var speedLimit = MathF.Floor(CreepingSpeed * Math.Max(1 - impactCosine, 0));
        return Math.Clamp(speed, -speedLimit, speedLimit);
    }
}
