namespace Fenwaith.Game;

/// <summary>Lets the hull of the player's robot follow the turret while the player doesn't steer.</summary>
public sealed class HullFollowing
{
    private const float DeadBand = 1; // degrees off the centre from which the hull follows a free turret

    public bool IsEnabled { get; set; }

    /// <summary>Whether the hull follows the turret with every type of joystick. If not, it only does so with the analog one.</summary>
    public bool IsAlwaysEnabled { get; set; }

    /// <summary>Whether the player is steering. While they aren't, the hull may follow the turret.</summary>
    public bool IsPlayerSteering { get; set; }
    public bool HasFullThrottle { get; set; }

    /// <summary>The direction in which the hull turns: -1 for left, 1 for right, 0 if it doesn't turn.</summary>
    public int Direction { get; set; }

    /// <param name="turretYaw">Angle between the hull and the turret's target, in degrees.</param>
    public void Update(float turretYaw, (float Min, float Max)? yawRange)
    {
        var isTurretFree = yawRange == null;
        if (isTurretFree && !HasFullThrottle)
        {
            Direction = 0;
            return;
        }
        if (IsPlayerSteering || !IsEnabled) return;
        var (minYaw, maxYaw) = yawRange ?? default; // below a free turret, the hull turns all the way
        var deadBand = isTurretFree ? DeadBand : 0;
        var angle = Angles.ToSigned(turretYaw);
        if (angle > maxYaw + deadBand) Direction = 1;
        else if (angle < minYaw - deadBand) Direction = -1;
        else Direction = 0;
    }
}
