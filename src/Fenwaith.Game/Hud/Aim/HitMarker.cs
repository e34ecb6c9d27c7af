namespace Fenwaith.Game;

/// <summary>Marks the player's hits, ricochets and kills. Also plays a sound when the player is hit.</summary>
public sealed class HitMarker : Component, IBattleListener
{
    /// <summary>Names of the animations for hits with and without damage, and for a destroyed vehicle.</summary>
    public const string Hit = "Hit", Ricochet = "Glance", KillAnimation = "Kill";

    private const double SoundIntervalSeconds = 0.07; // for sounds of the same kind, because some guns fire rapidly

    private double _lastHitSoundTime = double.NegativeInfinity, _lastDamageSoundTime = double.NegativeInfinity;

    public required Animator Motions { get; init; }
    public required Speaker Speaker { get; init; }
    public required Sound? HitSound { get; init; }
    public required Sound? RicochetSound { get; init; }
    public required Sound? KillSound { get; init; }
    public required Sound? DamagedSound { get; init; }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Screen;

    void IBattleListener.OnVehicleDamaged(in DamageInfo damage)
    {
        if (damage is { Vehicle.IsMine: true, LostHP: > 0, Kind: DamageKind.Shot or DamageKind.Magma })
            Play(DamagedSound, ref _lastDamageSoundTime);
        if (damage is not { Shooter.IsMine: true, Vehicle.IsMine: false }) return;
        Motions.Play(damage.LostHP > 0 ? Hit : Ricochet);
        Play(damage.LostHP > 0 ? HitSound : RicochetSound, ref _lastHitSoundTime);
    }

    private void Play(Sound? sound, ref double lastPlayTime)
    {
        if (Clock.Now < lastPlayTime + SoundIntervalSeconds) return;
        lastPlayTime = Clock.Now;
        Speaker.PlayOnce(sound);
    }

    void IBattleListener.OnKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is not { IsMine: true }) return;
        Motions.Play(KillAnimation);
        Speaker.PlayOnce(KillSound);
    }
}
