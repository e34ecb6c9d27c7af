namespace Fenwaith.Game;

// Per-frame and per-physics-step updates. Some of them only run every other time.
public partial class VehicleController
{
    private bool isOddFrame = true;

    /// <summary>Pitch in degrees from -180 to 180. Positive if the nose points down.</summary>
    public float LocClampedAngleX { get; private set; }

    /// <summary>Absolute pitch, in degrees from 0 to 180.</summary>
    public float xLocAngleAbsClamped { get; private set; }

    /// <summary>Absolute roll, in degrees from 0 to 180.</summary>
    public float zLocAngleAbsClamped { get; private set; }

    public override void OnFrame()
    {
        if (!isSetupReady)
        {
            if (GameManager.IsReady) OnGameManagerReadySetup();
            return;
        }
        isOddFrame = !isOddFrame;
        if (isOddFrame && ParametersController is { } drive)
            UpdateEngineAudioAccordingToSpeed(Clock.Delta, CurrentSpeedSquare, drive.accelG, drive.steerG);
        if (!IsDestroyed && IsLocal) UpdateTurretRotation(Clock.Delta);
        DoActionInDamagedCollider();
    }

    protected override void FixedUpdateOddFrame()
    {
        if (!isSetupReady) return;
        var angles = Node.Angles;
        LocClampedAngleX = MathUtils.ClampAngleWithin180(angles.X);
        xLocAngleAbsClamped = MathUtils.Abs(LocClampedAngleX);
        zLocAngleAbsClamped = MathUtils.AbsClampAngleWithin180(angles.Z);
        if (IsLocal) KeepUpright(2 * Clock.Delta);
    }

    protected virtual void KeepUpright(float seconds)
    {
        _keel.Update(seconds, xLocAngleAbsClamped, zLocAngleAbsClamped);
        _recovery.Update(seconds);
    }
}
