namespace Fenwaith.Game;

// Engine sound and stability. The sound is mixed from two loops, one for an idle and one for a busy engine. A virtual keel lowers the
// centre of mass while the vehicle may turn over.
public partial class VehicleController
{
    private const float pitchBoost = 0.5f, ThrottlePitch = 0.3f, TurningVolume = 0.9f, FadeInSpeed = 5, FadeOutSpeed = 0.3f;

    /// <summary>Speed below which the engine's idle loop plays, in (km/h)².</summary>
    private const float MaxIdleSpeedSquare = 1;

    /// <summary>Speed at which the engine's busy loop starts to play, in (km/h)².</summary>
    private const float MinBusySpeedSquare = 0.25f;

    private const float KeelDepthFraction = 0.3f;

    private float engineIdlePitch, engineBusyPitch, engineBusyVolume, _keelProgress;
    private Vector3 _originalCentreOfMass;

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

    public virtual void UpdateEngineAudioAccordingToSpeed(float deltaTime, float squaredSpeed, float accelG, float steerG)
    {
        if (engineIdle is not { } idleSpeaker || engineBusy is not { } busySpeaker) return;
        if (IsDestroyed || IsCulled)
        {
            idleSpeaker.IsMuted = true;
            busySpeaker.IsMuted = true;
            return;
        }
        var pitchIncrease = Math.Clamp(pitchBoost * squaredSpeed / Math.Max(maxSpeed * maxSpeed, 1), 0, 1);
        idleSpeaker.IsMuted = squaredSpeed >= MaxIdleSpeedSquare;
        if (!idleSpeaker.IsMuted) idleSpeaker.Pitch = engineIdlePitch + pitchIncrease;
        if (squaredSpeed >= MinBusySpeedSquare)
        {
            busySpeaker.IsMuted = false;
            busySpeaker.Pitch = engineBusyPitch + pitchIncrease + (isMine && accelG != 0 ? ThrottlePitch : 0);
            busySpeaker.Volume = Math.Min(busySpeaker.Volume + FadeInSpeed * deltaTime, engineBusyVolume);
        }
        else if (steerG == 0) busySpeaker.Volume = Math.Max(busySpeaker.Volume - FadeOutSpeed * deltaTime, 0);
        else
        {
            idleSpeaker.IsMuted = true;
            busySpeaker.IsMuted = false;
            busySpeaker.Pitch = engineBusyPitch;
            busySpeaker.Volume = engineBusyVolume * TurningVolume;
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

    private void ApplyAntiTurnOverIfNeeded(float deltaTime, float pitch, float roll)
    {
        var isTilted = pitch > keelActivationRotation || roll > keelActivationRotation;
        var isNeeded = isTilted || (isMovingBackward() && CurrentSpeedSquare > keelActivationSpeedSquare);
        var progress = Math.Clamp(_keelProgress + (isNeeded ? deltaTime : -deltaTime), 0, 1);
        if (progress == _keelProgress || rigidbody == null) return;
        if (_keelProgress == 0) _originalCentreOfMass = rigidbody.CentreOfMass;
        _keelProgress = progress;
        rigidbody.CentreOfMass = _originalCentreOfMass - new Vector3(0, KeelDepth * KeelDepthFraction * progress, 0);
    }
}
