namespace Fenwaith.Game;

/// <summary>The sound of a vehicle's engine. It's mixed from two loops, one for an idle and one for a busy engine.</summary>
public sealed class EngineSound
{
    private const float SpeedPitch = 0.5f; // added to the pitch at top speed
    private const float ThrottlePitch = 0.3f; // added to the pitch of the player's own engine while it accelerates
    private const float TurningVolume = 0.9f; // volume of the busy loop while turning on the spot, compared to driving
    private const float FadeInSpeed = 5, FadeOutSpeed = 0.3f; // change of the busy loop's volume per second
    private const float MinBusyKmh = 0.5f, MaxIdleKmh = 1; // between these speeds, both loops play

    private float _idlePitch, _busyPitch, _busyVolume;

    public Speaker? IdleLoop { get; set; }
    public Speaker? BusyLoop { get; set; }

    /// <summary>Stores the loops' pitch and volume, which updates change.</summary>
    public void StoreTemplateValues()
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

    /// <summary>Mutes the engine until the next update.</summary>
    public void Mute()
    {
        IdleLoop?.IsMuted = true;
        BusyLoop?.IsMuted = true;
    }

    /// <param name="speedSquare">Speed in (km/h)².</param>
    /// <param name="load">Throttle and steering. Both are 0 while the engine is idle.</param>
    /// <param name="isMine">Whether the player hears their own engine, and not that of another vehicle.</param>
    public void Update(float seconds, float speedSquare, float maxSpeed, DriveInput load, bool isMine)
    {
        if (IdleLoop is not { } idleLoop || BusyLoop is not { } busyLoop) return;
        var speedPitch = Math.Clamp(SpeedPitch * speedSquare / Math.Max(maxSpeed * maxSpeed, 1), 0, 1);
        var isDriving = speedSquare >= MinBusyKmh * MinBusyKmh;
        var isTurningOnSpot = !isDriving && load.Steering != 0;

        var isIdle = speedSquare < MaxIdleKmh * MaxIdleKmh;
        if (isIdle) idleLoop.Pitch = _idlePitch + speedPitch;
        idleLoop.IsMuted = !isIdle || isTurningOnSpot;

        if (isDriving)
        {
            busyLoop.IsMuted = false;
            busyLoop.Pitch = _busyPitch + speedPitch + (isMine && load.Throttle != 0 ? ThrottlePitch : 0);
            busyLoop.Volume = Math.Min(busyLoop.Volume + FadeInSpeed * seconds, _busyVolume);
        }
        else if (isTurningOnSpot)
        {
            busyLoop.IsMuted = false;
            busyLoop.Pitch = _busyPitch;
            busyLoop.Volume = _busyVolume * TurningVolume;
        }
        else busyLoop.Volume = Math.Max(busyLoop.Volume - FadeOutSpeed * seconds, 0);
    }
}
