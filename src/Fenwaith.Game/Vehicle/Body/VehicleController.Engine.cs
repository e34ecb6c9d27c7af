namespace Fenwaith.Game;

// Engine sound and stability. The sound is mixed from two loops, one for an idle and one for a busy engine. A virtual keel lowers the
// centre of mass while the vehicle may turn over.
public partial class VehicleController
{
    private const float pitchBoost = 0.5f, OwnThrottlePitch = 0.3f, TurningVolume = 0.9f, FadeIn = 5, FadeOut = 0.3f;

    /// <summary>Speed below which the engine's idle loop plays, in (km/h)².</summary>
    private const float MaxIdleSpeedSquare = 1;

    /// <summary>Speed at which the engine's busy loop starts to play, in (km/h)².</summary>
    private const float MinBusySpeedSquare = 0.25f;

    private const float KeelShare = 0.3f;

    private float engineIdlePitch, engineBusyPitch, engineBusyVolume, _keelLoad;
    private Vector3 _centreOfMass;

    public Speaker? engineIdle { get; set; }
    public Speaker? engineBusy { get; set; }

    /// <summary>Tilt in degrees above which the keel lowers the centre of mass.</summary>
    public float keelActivationRotation { get; set; } = 30;

    /// <summary>Reverse speed above which the keel lowers the centre of mass, in (km/h)².</summary>
    public float keelActivationSpeedSquare { get; set; } = 5;

    /// <summary>
    /// Depth of the fully lowered virtual keel below the hull, in metres. The centre of mass moves down by a fixed fraction of it.
    /// </summary>
    public float KeelDepth { get; set; } = 0.5f;

    public virtual void UpdateEngineAudioAccordingToSpeed(float deltaTime, float sqrCurrentSpeed, float accelG, float steerG)
    {
        if (engineIdle is not { } idle || engineBusy is not { } busy) return;
        if (IsDestroyed || IsCulled)
        {
            idle.IsMuted = true;
            busy.IsMuted = true;
            return;
        }
        var boost = Math.Clamp(pitchBoost * sqrCurrentSpeed / Math.Max(maxSpeed * maxSpeed, 1), 0, 1);
        idle.IsMuted = sqrCurrentSpeed >= MaxIdleSpeedSquare;
        if (!idle.IsMuted) idle.Pitch = engineIdlePitch + boost;
        if (sqrCurrentSpeed >= MinBusySpeedSquare)
        {
            busy.IsMuted = false;
            busy.Pitch = engineBusyPitch + boost + (isMine && accelG != 0 ? OwnThrottlePitch : 0);
            busy.Volume = Math.Min(busy.Volume + FadeIn * deltaTime, engineBusyVolume);
        }
        else if (steerG == 0) busy.Volume = Math.Max(busy.Volume - FadeOut * deltaTime, 0);
        else
        {
            idle.IsMuted = true;
            busy.IsMuted = false;
            busy.Pitch = engineBusyPitch;
            busy.Volume = engineBusyVolume * TurningVolume;
        }
    }

    private void SetupEngineSound()
    {
        engineIdlePitch = engineIdle?.Pitch ?? 1;
        if (engineBusy == null) return;
        engineBusyPitch = engineBusy.Pitch;
        engineBusyVolume = engineBusy.Volume;
        engineBusy.Volume = 0;
    }

    private void ApplyAntiTurnOverIfNeeded(float deltaTime, float angleX, float angleZ)
    {
        var isTilted = angleX > keelActivationRotation || angleZ > keelActivationRotation;
        var isNeeded = isTilted || (isMovingBackward() && CurrentSpeedSquare > keelActivationSpeedSquare);
        var load = Math.Clamp(_keelLoad + (isNeeded ? deltaTime : -deltaTime), 0, 1);
        if (load == _keelLoad || rigidbody == null) return;
        if (_keelLoad == 0) _centreOfMass = rigidbody.CentreOfMass;
        _keelLoad = load;
        rigidbody.CentreOfMass = _centreOfMass - new Vector3(0, KeelDepth * KeelShare * load, 0);
    }
}
