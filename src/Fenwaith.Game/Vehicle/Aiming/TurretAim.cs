namespace Fenwaith.Game;

/// <summary>
/// Turns a vehicle's turret and gun towards a point: the one under the player's crosshair, or the one that a bot has chosen.
/// </summary>
public sealed class TurretAim(VehicleController vehicle)
{
    /// <summary>The turret's speed in degrees per second is this value divided by the approximate duration of a full turn.</summary>
    private const float TurretSpeedFactor = 400;

    private const float HalfTurnDegrees = 180;

    private static readonly Color _debugRayColor = 0xE5483C;

    /// <summary>How far the muzzle is to the side of the turret's axis, in the space of the vehicle.</summary>
    private Vector3 _muzzleOffset;

    /// <summary>Upper limit of the gun's pitch in degrees. Negative is up.</summary>
    public float HighestPitch { get; set; } = -15;

    /// <summary>Lower limit of the gun's pitch in degrees. Negative is up.</summary>
    public float LowestPitch { get; set; } = 5;

    /// <summary>
    /// How far the gun can be lowered before the hull is in the way, in degrees. The first value applies when the turret points straight
    /// ahead, and the others at equal steps to the right. Empty if the hull is never in the way.
    /// </summary>
    public ImmutableArray<float> HullClearance { get; set; } = [];

    /// <summary>How quickly the gun follows its target. Higher is faster.</summary>
    public int GunSpeed { get; set; } = 10;

    /// <summary>Measures the muzzle's position, so that the muzzle points at the target even if it is beside the turret's axis.</summary>
    public void MeasureMuzzleOffset()
    {
        if (vehicle.Joints is not { Turret: { } turret, Barrel: { } barrel }) return;
        var sideOffset = vehicle.Node.ToLocal(barrel.Position).X - vehicle.Node.ToLocal(turret.Position).X;
        _muzzleOffset = new(sideOffset, 0, 0);
    }

    /// <param name="isInstant">Whether the turret points at the target immediately.</param>
    public void RotateTurret(Vector3 target, float seconds, bool isInstant = false)
    {
        if (vehicle.Joints.Turret is not { } turret) return;
        var muzzle = Vector3.Transform(_muzzleOffset, turret.LocalRotation);
        var yaw = GetLookAngles(turret, muzzle, target).Y;
        var yawRange = vehicle.Stats.TurretYawRange;
        vehicle.ParametersController?.HullFollowing?.Update(yaw, yawRange, vehicle.isMine);
        if (yawRange is var (minYaw, maxYaw)) yaw = Angles.Clamp(yaw, minYaw, maxYaw);
        var maxRotation = isInstant ? HalfTurnDegrees : seconds * TurretSpeedFactor / Math.Max(vehicle.Stats.TurretTurnSeconds, 1);
        vehicle.Joints.RotateTurretTowards(turret.LocalAngles with { Y = yaw }, maxRotation);
    }

    /// <param name="isInstant">Whether the gun points at the target immediately.</param>
    public void ElevateGun(Vector3 target, float seconds, bool isInstant = false)
    {
        if (vehicle.Joints.Mantlet is not { } mantlet) return;
        var pitch = Angles.ToSigned(GetLookAngles(mantlet, offset: default, target).X);
        var lowestPitch = GetLowestPitchAt(vehicle.Joints.Turret?.LocalAngles.Y ?? 0);
        var targetAngles = mantlet.LocalAngles with { X = Math.Clamp(pitch, HighestPitch, lowestPitch) };
        var fraction = isInstant ? 1 : Smoothing.GetFactor(GunSpeed, seconds);
        mantlet.LocalRotation = Rotations.Slerp(mantlet.LocalRotation, Rotations.FromAngles(targetAngles), fraction);
    }

    /// <summary>
    /// Whether the gun's pitch limits let it aim at the point once the turret has turned there. On a slope the vehicle's own hull may be in
    /// the way.
    /// </summary>
    public bool CanPointAt(Vector3 point)
    {
        if (vehicle.Joints.Turret is not { } turret) return true;
        var lookAngles = GetLookAngles(turret, offset: default, point);
        var pitch = Angles.ToSigned(lookAngles.X);
        return pitch >= HighestPitch && pitch <= GetLowestPitchAt(lookAngles.Y);
    }

    /// <summary>Interpolates between the measured clearances of the hull.</summary>
    /// <param name="yaw">The turret's direction, in degrees.</param>
    private float GetLowestPitchAt(float yaw)
    {
        if (HullClearance.IsEmpty) return LowestPitch;
        var exactIndex = (yaw + 360) % 360 / 360 * HullClearance.Length;
        var index = (int)exactIndex % HullClearance.Length;
        var nextIndex = ((int)exactIndex + 1) % HullClearance.Length;
        var clearance = float.Lerp(HullClearance[index], HullClearance[nextIndex], exactIndex - MathF.Floor(exactIndex));
        return Math.Min(LowestPitch, clearance);
    }

    /// <summary>Calculates the angles at which a joint looks at a point.</summary>
    /// <param name="offset">Vector from the joint to the origin of the line of sight, in the space of the joint's parent.</param>
    private static Vector3 GetLookAngles(Node joint, Vector3 offset, Vector3 point)
    {
        if (DebugOptions.ShowsRays) DebugLine.Draw(joint.Position, point, _debugRayColor);
        var localPoint = joint.Parent?.ToLocal(point) ?? point;
        return Rotations.ToAngles(Rotations.LookAlong(localPoint - joint.LocalPosition - offset, Vector3.UnitY));
    }
}
