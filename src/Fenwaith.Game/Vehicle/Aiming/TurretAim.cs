namespace Fenwaith.Game;

/// <summary>
/// Turns turret and gun towards a point: the one under the player's crosshair, or the one that a bot has chosen. Angles are in degrees. Yaw
/// is relative to the hull and positive to the right, and pitch is negative above the horizon.
/// </summary>
public sealed class TurretAim(VehicleController vehicle)
{
    private const float DegreesPerTurnTime = 400; // a turret turns this far in its TurretTurnSeconds
    private const float HalfTurnDegrees = 180;

    private static readonly Color _debugRayColor = 0xE5483C;

    private float _muzzleSideOffset; // metres from the turret's axis to the muzzle, positive to the right

    public float MinPitch { get; set; } = -15; // the gun's highest position
    public float MaxPitch { get; set; } = 5; // the gun's lowest position

    /// <summary>
    /// How far the gun can be lowered before the hull is in the way, as the highest pitch at equal steps around the
    /// vehicle. Four values would be those ahead, to the right, behind and to the left.
    /// Empty if the hull is never in the way.
    /// </summary>
    public ImmutableArray<float> HullClearance { get; set; } = [];

    public int GunSpeed { get; set; } = 10; // how quickly the gun follows its target

    /// <summary>Measures the muzzle's position, so that the muzzle points at the target even if it is beside the turret's axis.</summary>
    public void MeasureMuzzleOffset()
    {
        if (vehicle.Joints is { Turret: { } turret, Barrel: { } barrel })
            _muzzleSideOffset = vehicle.Node.ToLocal(barrel.Position).X - vehicle.Node.ToLocal(turret.Position).X;
    }

    /// <summary>Turns the turret towards a point, as far as it can turn in the given time.</summary>
    /// <returns>The target's yaw, even if the turret can't turn that far.</returns>
    public float RotateTurret(Vector3 target, float seconds, bool isInstant = false)
    {
        if (vehicle.Joints.Turret is not { } turret) return 0;
        var muzzleOffset = Vector3.Transform(new Vector3(_muzzleSideOffset, 0, 0), turret.LocalRotation);
        var targetYaw = GetLookAngles(turret, muzzleOffset, target).Yaw;

        var yaw = vehicle.Stats.TurretYawRange is { } range ? Angles.Clamp(targetYaw, range.Min, range.Max) : targetYaw;
        var maxRotation = isInstant ? HalfTurnDegrees : seconds * DegreesPerTurnTime / Math.Max(vehicle.Stats.TurretTurnSeconds, 1);
        vehicle.Joints.RotateTurretTowards(turret.LocalAngles with { Y = yaw }, maxRotation);
        return targetYaw;
    }

    /// <summary>Raises or lowers the gun towards a point, as far as the hull lets it.</summary>
    public void ElevateGun(Vector3 target, float seconds, bool isInstant = false)
    {
        if (vehicle.Joints.Mantlet is not { } mantlet) return;
        var pitch = GetLookAngles(mantlet, offset: default, target).Pitch;
        var maxPitch = GetMaxPitchAt(vehicle.Joints.Turret?.LocalAngles.Y ?? 0);
        var targetAngles = mantlet.LocalAngles with { X = Math.Clamp(pitch, MinPitch, maxPitch) };
        var fraction = isInstant ? 1 : Smoothing.GetFactor(GunSpeed, seconds);
        mantlet.LocalRotation = Rotations.Slerp(mantlet.LocalRotation, Rotations.FromAngles(targetAngles), fraction);
    }

    /// <summary>Whether the gun could be raised or lowered to the point. On a slope, the vehicle's own hull may be in the way.</summary>
    public bool CanPointAt(Vector3 point)
    {
        if (vehicle.Joints.Turret is not { } turret) return true;
        var (pitch, yaw) = GetLookAngles(turret, offset: default, point);
        return pitch >= MinPitch && pitch <= GetMaxPitchAt(yaw);
    }

    /// <summary>Returns the gun's lowest position at a yaw, according to <see cref="HullClearance"/>.</summary>
    private float GetMaxPitchAt(float yaw)
    {
        if (HullClearance.IsEmpty) return MaxPitch;
        var turnFraction = (yaw + 360) % 360 / 360;
        var exactIndex = turnFraction * HullClearance.Length; // between two measurements
        var fractionToNext = exactIndex - MathF.Floor(exactIndex);
        var previous = HullClearance[(int)exactIndex % HullClearance.Length];
        var next = HullClearance[((int)exactIndex + 1) % HullClearance.Length]; // the first one follows the last one
        return Math.Min(MaxPitch, float.Lerp(previous, next, fractionToNext));
    }

    /// <summary>Calculates the angles at which a joint looks at a point.</summary>
    /// <param name="offset">Vector from the joint to the origin of the line of sight, in the space of the joint's parent.</param>
    private static (float Pitch, float Yaw) GetLookAngles(Node joint, Vector3 offset, Vector3 point)
    {
        if (DebugOptions.ShowsRays) DebugLine.Draw(joint.Position, point, _debugRayColor);
        var localPoint = joint.Parent?.ToLocal(point) ?? point;
        var angles = Rotations.ToAngles(Rotations.LookAlong(localPoint - joint.LocalPosition - offset, Vector3.UnitY));
        return (Angles.ToSigned(angles.X), angles.Y);
    }
}

/// <summary>Aims the turret and the gun at a point that a bot has chosen, instead of the one under the player's crosshair.</summary>
public sealed class BotAim(TurretAim turret)
{
    private const float InstantGunFactor = 100; // an instant gun moves as if this many times more time had passed

    public bool IsInControl { get; set; } // instead of the player

    /// <summary>Whether the turret follows the target. If not, a bot's turret stays where it is.</summary>
    public bool IsFollowingTarget { get; set; }
    public Vector3 Target { get; set; }
    public bool IsGunInstant { get; set; } // whether the gun moves up and down to its target instantly

    public void Update(float seconds)
    {
        if (!IsFollowingTarget) return;
        turret.RotateTurret(Target, seconds);
        turret.ElevateGun(Target, IsGunInstant ? seconds * InstantGunFactor : seconds);
    }
}
