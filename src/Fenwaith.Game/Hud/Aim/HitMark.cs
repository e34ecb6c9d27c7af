namespace Fenwaith.Game;

/// <summary>Tells the player at the aim, by sign and sound, that a shot has hit, glanced off or destroyed.</summary>
public sealed class HitMark : Component, IBattleListener
{
    /// <summary>The motions of its node.</summary>
    public const string Hit = "Hit", Glance = "Glance", Kill = "Kill";

    /// <summary>Seconds between two sounds of a gun that fires quickly.</summary>
    private const double SoundEvery = 0.07;

    private double _heard = double.NegativeInfinity;

    public required Motions Motions { get; init; }
    public required Speaker Speaker { get; init; }
    public required Sound? HitSound { get; init; }
    public required Sound? GlanceSound { get; init; }
    public required Sound? KillSound { get; init; }

    BattleTurn IBattleListener.Turn => BattleTurn.Screen;

    void IBattleListener.VehicleHarmed(in Harm harm)
    {
        if (harm is not { Shooter.isMine: true, Vehicle: { isMine: false, IsDestroyed: false } }) return;
        Motions.Play(harm.Lost > 0 ? Hit : Glance);
        if (Clock.Now < _heard + SoundEvery) return;
        _heard = Clock.Now;
        Speaker.PlayOnce(harm.Lost > 0 ? HitSound : GlanceSound);
    }

    void IBattleListener.VehicleDestroyed(VehicleController vehicle, VehicleController? shooter)
    {
        if (shooter is not { isMine: true }) return;
        Motions.Play(Kill);
        Speaker.PlayOnce(KillSound);
    }
}
