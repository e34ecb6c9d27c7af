namespace Fenwaith.Game;

/// <summary>
/// Tells players by a marker and a sound that their shot has hit, ricocheted or destroyed a vehicle, and by a sound that they were hit
/// themselves.
/// </summary>
public sealed class HitMark : Component, IBattleListener
{
    /// <summary>Names of the node's animations.</summary>
    public const string Hit = "Hit", Glance = "Glance", Kill = "Kill";

    /// <summary>Minimum seconds between two sounds of a kind, because guns fire quickly, and bots two shells at a time.</summary>
    private const double SoundEvery = 0.07;

    private double _hitAt = double.NegativeInfinity, _struckAt = double.NegativeInfinity;

    public required Motions Motions { get; init; }
    public required Speaker Speaker { get; init; }
    public required Sound? HitSound { get; init; }
    public required Sound? GlanceSound { get; init; }
    public required Sound? KillSound { get; init; }
    public required Sound? StruckSound { get; init; }

    BattleTurn IBattleListener.Turn => BattleTurn.Screen;

    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        if (harm is { Vehicle.isMine: true, Lost: > 0, Kind: HarmKind.Shot or HarmKind.Magma }) Play(StruckSound, ref _struckAt);
        if (harm is not { Shooter.isMine: true, Vehicle.isMine: false }) return;
        Motions.Play(harm.Lost > 0 ? Hit : Glance);
        Play(harm.Lost > 0 ? HitSound : GlanceSound, ref _hitAt);
    }

    private void Play(Sound? sound, ref double last)
    {
        if (Clock.Now < last + SoundEvery) return;
        last = Clock.Now;
        Speaker.PlayOnce(sound);
    }

    void IBattleListener.KillDecided(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is not { isMine: true }) return;
        Motions.Play(Kill);
        Speaker.PlayOnce(KillSound);
    }
}
