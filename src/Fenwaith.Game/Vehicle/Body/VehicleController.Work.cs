namespace Fenwaith.Game;

// What it does in each frame and physics step. Half of it waits for the next one.
public partial class VehicleController
{
    private bool isOddFrame = true;

    /// <summary>Degrees from -180 to 180, nose down positive.</summary>
    public float LocClampedAngleX { get; private set; }

    /// <summary>How far it is tilted, in degrees from 0 to 180.</summary>
    public float xLocAngleAbsClamped { get; private set; }
    public float zLocAngleAbsClamped { get; private set; }

    public override void Frame()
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

    partial void UpdateTurretRotation(float deltaTime);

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
        ApplyAntiTurnOverIfNeeded(seconds, xLocAngleAbsClamped, zLocAngleAbsClamped);
        RightItself(seconds);
    }
}
