namespace Fenwaith.Game;

// Turns turret and gun towards a point: the one under the player's crosshair, or the one that a bot has chosen.
public partial class VehicleController
{
    /// <summary>The turret's speed in degrees per second is this value divided by <see cref="WeaponRotationSpeedInSecs"/>.</summary>
    private const float TurretSpeedFactor = 400;
    private const float BotElevationFactor = 100, DeadBand = 1, SniperCameraHeight = 0.8f, HalfTurnDegrees = 180;

    private Vector3 correctDislocatedGun, cameraTargetOrigLocalPosition, cameraTargetForSniperLocalPos;

    /// <summary>Upper limit of the gun's pitch in degrees. Negative is up.</summary>
    public float WeaponElevationAngleUp { get; set; } = -15;
    /// <summary>Lower limit of the gun's pitch in degrees. Negative is up.</summary>
    public float WeaponElevationAngleDown { get; set; } = 5;

    /// <summary>
    /// How far the gun can be lowered before the hull is in the way, in degrees. The first value applies when the turret points straight
    /// ahead, and the others at equal steps to the right. Empty if the hull is never in the way.
    /// </summary>
    public ImmutableArray<float> GunDepressionLimits { get; set; } = [];

    /// <summary>How quickly the gun follows its target. Higher is faster.</summary>
    public int ImpactReticleDampening { get; set; } = 10;

    // A bot's AI sets the following properties.
    public bool ExternalTurretControl { get; set; }
    public bool EnableExternalTurretRotation { get; set; }
    public Vector3 ExternalTargetPoint { get; set; }

    /// <summary>Whether a bot's gun moves up and down to its target instantly.</summary>
    public bool IsAIAutoAim { get; set; }

    public Node? GetJointTurret() => jointTurret;
    public Node? GetJointGunMantlet() => jointGunMantlet;
    public Node? GetJointGunBarrel() => jointGunBarrel;
    public Vector3 GetJointTurretPosition() => jointTurret?.Position ?? Node.Position;

    /// <summary>The turret's rotation, as sent to other players.</summary>
    public virtual Quaternion GetTurretLocalRotation() => jointTurret?.LocalRotation ?? Quaternion.Identity;

    /// <summary>The gun's rotation, as sent to other players.</summary>
    public virtual Quaternion GetGunLocalRotation() => jointGunMantlet?.LocalRotation ?? Quaternion.Identity;

    public void SetCameraTargetToGunPositionY() => MoveCameraTarget(cameraTargetForSniperLocalPos);
    public void SetCameraTargetToOriginalPosition() => MoveCameraTarget(cameraTargetOrigLocalPosition);

    private void MoveCameraTarget(Vector3 localPosition)
    {
        if (CameraTarget != null) CameraTarget.LocalPosition = localPosition;
    }

    partial void UpdateTurretRotation(float deltaTime)
    {
        if (ExternalTurretControl)
        {
            if (!EnableExternalTurretRotation) return;
            RotateTurretAccordingToCamera(deltaTime, ExternalTargetPoint);
            ElevateGunAccordingToHitPoint(IsAIAutoAim ? deltaTime * BotElevationFactor : deltaTime, ExternalTargetPoint);
            return;
        }
        if (isMine) UpdatePlayerAim(deltaTime);
    }

    public void RotateTurretAccordingToCamera(float deltaTime, Vector3 crosshairPoint)
    {
        if (jointTurret == null) return;
        // The muzzle has to point at the target, even if it is mounted beside the turret's axis.
        var muzzle = Vector3.Transform(correctDislocatedGun, jointTurret.LocalRotation);
        var yaw = GetLookAngles(jointTurret, muzzle, crosshairPoint).Y;
        var drive = ParametersController;
        var isHullFollowing = isMine && drive is { IsUserControl: false, FollowUp: true };
        if (WeaponRotationAngleMin != 0 || WeaponRotationAngleMax != 0)
        {
            if (isHullFollowing) TurnHull(drive!, yaw, deadBand: 0);
            yaw = MathUtils.ClampAngle(yaw, WeaponRotationAngleMin, WeaponRotationAngleMax);
        }
        if (drive != null && (WeaponRotationAngleMin == 0 || WeaponRotationAngleMax == 0))
        {
            if (!drive.AccelInUserControl) StopTurningHull(drive);
            else if (isHullFollowing) TurnHull(drive, yaw, DeadBand);
        }
        var maxRotation = IsAimAssisted ? HalfTurnDegrees : deltaTime * TurretSpeedFactor / Math.Max(WeaponRotationSpeedInSecs, 1);
        RotateTowardJointTurret(jointTurret.LocalAngles with { Y = yaw }, maxRotation);
    }

    public void ElevateGunAccordingToHitPoint(float deltaTime, Vector3 crosshairPoint)
    {
        if (jointGunMantlet is not { } mantlet) return;
        var pitch = MathUtils.ClampAngleWithin180(GetLookAngles(mantlet, offset: default, crosshairPoint).X);
        var lowestPitch = GetLowestGunPitch(jointTurret?.LocalAngles.Y ?? 0);
        var targetAngles = mantlet.LocalAngles with { X = Math.Clamp(pitch, WeaponElevationAngleUp, lowestPitch) };
        var fraction = IsAimAssisted ? 1 : MathUtils.GetLerpFactor(ImpactReticleDampening, deltaTime);
        mantlet.LocalRotation = Rotations.Slerp(mantlet.LocalRotation, Rotations.FromAngles(targetAngles), fraction);
    }

    /// <summary>
    /// Whether the gun's pitch limits let it aim at the point once the turret has turned there. On a slope the vehicle's own hull may be in
    /// the way.
    /// </summary>
    public bool CanPointAt(Vector3 point)
    {
        if (jointTurret == null) return true;
        var lookAngles = GetLookAngles(jointTurret, offset: default, point);
        var pitch = MathUtils.ClampAngleWithin180(lookAngles.X);
        return pitch >= WeaponElevationAngleUp && pitch <= GetLowestGunPitch(lookAngles.Y);
    }

    /// <param name="yaw">The turret's direction, in degrees.</param>
    private float GetLowestGunPitch(float yaw)
    {
        if (GunDepressionLimits.IsEmpty) return WeaponElevationAngleDown;
        var exactIndex = (yaw + 360) % 360 / 360 * GunDepressionLimits.Length;
        var (index, nextIndex) = ((int)exactIndex % GunDepressionLimits.Length, ((int)exactIndex + 1) % GunDepressionLimits.Length);
        var clearance = float.Lerp(GunDepressionLimits[index], GunDepressionLimits[nextIndex], exactIndex - MathF.Floor(exactIndex));
        return Math.Min(WeaponElevationAngleDown, clearance);
    }

    /// <param name="stepRotation">Largest rotation in this step, in degrees.</param>
    public virtual void RotateTowardJointTurret(Vector3 cameraRotation, float stepRotation)
    {
        if (jointTurret is not { } turret) return;
        turret.LocalRotation = Rotations.RotateTowards(turret.LocalRotation, Rotations.FromAngles(cameraRotation), stepRotation);
    }

    /// <summary>Calculates the angles at which a joint looks at a point.</summary>
    /// <param name="offset">Vector from the joint to the origin of the line of sight, in the space of the joint's parent.</param>
    private static Vector3 GetLookAngles(Node joint, Vector3 offset, Vector3 point)
    {
        if (AppManager.IsDebugRays) FWDebug.DrawLine(joint.Position, point, _gunRayColor);
        var localPoint = joint.Parent?.ToLocal(point) ?? point;
        return Rotations.ToAngles(Rotations.LookAlong(localPoint - joint.LocalPosition - offset, Vector3.UnitY));
    }

    private void TurnHull(TrackController drive, float yaw, float deadBand)
    {
        var angle = MathUtils.AngleFromTo180(yaw);
        if (angle > WeaponRotationAngleMax + deadBand) drive.RotateRight(angle - WeaponRotationAngleMax);
        else if (angle < WeaponRotationAngleMin - deadBand) drive.RotateLeft(WeaponRotationAngleMin - angle);
        else StopTurningHull(drive);
    }

    private static void StopTurningHull(TrackController drive)
    {
        drive.RotateRight(TrackController.StopTurningAngle);
        drive.RotateLeft(TrackController.StopTurningAngle);
    }

    partial void SetupCorrectionsForGunBarrelDislocationAndSniper()
    {
        if (jointGunBarrel != null && jointTurret != null)
        {
            var sideOffset = Node.ToLocal(jointGunBarrel.Position).X - Node.ToLocal(jointTurret.Position).X;
            correctDislocatedGun = new(sideOffset, 0, 0);
        }
        if (CameraTarget is not { } cameraTarget) return;
        cameraTargetOrigLocalPosition = cameraTarget.LocalPosition;
        // The sniper camera is right above the guns, on the turret's axis, so that the guns can hit what the player sees in any direction.
        var parent = cameraTarget.Parent ?? Node;
        var gunPositions = WeaponHubs
            .Where(static hub => hub.weaponType != WeaponType.rocket && hub.jointPoint != null)
            .Select(hub => parent.ToLocal(hub.jointPoint!.Position))
            .ToArray();
        if (gunPositions.Length == 0) return;
        var centre = (gunPositions.Aggregate(Vector3.Min) + gunPositions.Aggregate(Vector3.Max)) / 2;
        var turretAxis = jointTurret == null ? centre : parent.ToLocal(jointTurret.Position);
        cameraTargetForSniperLocalPos = turretAxis with { Y = centre.Y + SniperCameraHeight };
    }
}
