namespace Fenwaith.Game;

/// <summary>A booster whose effects can also be read directly, without its <see cref="Booster.Kind"/>.</summary>
public sealed class BoosteruUI : Booster
{
    private BoosteruUI(BoosterId id, int tankId) : base(id, tankId) => TankId = tankId;

    public int TankId { get; }

    public static BoosteruUI CreateBooster(BoosterId id, int tankId) => new(id, tankId);

    public float VRcoefToUnlock => Kind.UnlockFraction;
    public float ShellDamageFactor => Kind.DamageFactor;
    public float ArmorFactor => Kind.ArmorFactor;
    public float SpeedFactor => Kind.SpeedFactor;
    public float SniperFieldOfView => Kind.ScopeFieldOfView;
    public int ViewRangeFactor => Kind.ExtraViewRangeMetres;
}
