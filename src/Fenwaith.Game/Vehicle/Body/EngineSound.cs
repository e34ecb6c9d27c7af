namespace Fenwaith.Game;

/// <summary>The sound of a vehicle's engine. It's mixed from two loops, one for an idle and one for a busy engine.</summary>
public sealed class EngineSound(VehicleController vehicle)
{
    /// <summary>How much higher the pitch is at top speed.</summary>
    private const float SpeedPitch = 0.5f;

    /// <summary>How much higher the pitch of the player's own engine is while it accelerates.</summary>
    private const float ThrottlePitch = 0.3f;

    /// <summary>Volume of the busy loop while the vehicle turns on the spot, relative to the volume while driving.</summary>
    private const float TurningVolume = 0.9f;
    private const float FadeInSpeed = 5, FadeOutSpeed = 0.3f;

    /// <summary>Speed below which the engine's idle loop plays, in (km/h)².</summary>
    private const float MaxIdleSpeedSquare = 1;

    /// <summary>Speed at which the engine's busy loop starts to play, in (km/h)².</summary>
    private const float MinBusySpeedSquare = 0.25f;

    private float _idlePitch, _busyPitch, _busyVolume;

    public Speaker? IdleLoop { get; set; }
    public Speaker? BusyLoop { get; set; }

    /// <summary>Stores the pitch and the volume that the vehicle's template has set.</summary>
    public void SetUp()
    {
        _idlePitch = IdleLoop?.Pitch ?? 1;
        if (BusyLoop == null) return;
        _busyPitch = BusyLoop.Pitch;
        _busyVolume = BusyLoop.Volume;
        BusyLoop.Volume = 0;
    }

    public void Start()
    {
        BusyLoop?.Play();
        IdleLoop?.Play();
    }

    /// <param name="squaredSpeed">Speed in (km/h)².</param>
    /// <param name="throttle">Position of the throttle, or 0 if the vehicle doesn't accelerate.</param>
    /// <param name="steering">Position of the steering, or 0 if the vehicle doesn't turn.</param>
    public void Update(float seconds, float squaredSpeed, float throttle, float steering)
    {
        if (IdleLoop is not { } idleLoop || BusyLoop is not { } busyLoop) return;
        if (vehicle.IsDestroyed || vehicle.IsCulled)
        {
            idleLoop.IsMuted = true;
            busyLoop.IsMuted = true;
            return;
        }
        var pitchIncrease = Math.Clamp(SpeedPitch * squaredSpeed / Math.Max(vehicle.Stats.MaxSpeed * vehicle.Stats.MaxSpeed, 1), 0, 1);
        idleLoop.IsMuted = squaredSpeed >= MaxIdleSpeedSquare;
        if (!idleLoop.IsMuted) idleLoop.Pitch = _idlePitch + pitchIncrease;
        if (squaredSpeed >= MinBusySpeedSquare)
        {
            busyLoop.IsMuted = false;
            busyLoop.Pitch = _busyPitch + pitchIncrease + (vehicle.isMine && throttle != 0 ? ThrottlePitch : 0);
            busyLoop.Volume = Math.Min(busyLoop.Volume + FadeInSpeed * seconds, _busyVolume);
        }
        else if (steering == 0) busyLoop.Volume = Math.Max(busyLoop.Volume - FadeOutSpeed * seconds, 0);
        else
        {
            idleLoop.IsMuted = true;
            busyLoop.IsMuted = false;
            busyLoop.Pitch = _busyPitch;
            busyLoop.Volume = _busyVolume * TurningVolume;
        }
    }
}
