namespace Fenwaith.Game;

/// <summary>The types of hit effects. There is a pool for each.</summary>
public enum ExplosionEnum
{
    CartridgeHitGround, CartridgeHitSceneObject, CartridgeHitWater,
    CartridgeRobotHitRicochet, CartridgeRobotHitPenetration,
    CartridgeRocketHit,
    CartridgeHitLava,
}

/// <summary>Creates the explosions and hit effects of a battle.</summary>
public sealed partial class ExplosionManager : Component, IRegistered
{
    /// <summary>
    /// Seconds within which nearby hits of the same type share one effect. Bots fire two shells at a time, so each sound would otherwise
    /// play twice.
    /// </summary>
    private const double SharedEffectSeconds = 0.05;

    /// <summary>Distance within which simultaneous hits of the same type share one effect, in metres.</summary>
    private const float SharedEffectMetres = 3;

    private readonly Dictionary<ExplosionEnum, (Vector3 Position, double Time)> _lastExplosions = [];

    public static ExplosionManager? Instance => Registry<ExplosionManager>.NewestComponent;

    public bool UseEffects { get; set; } = true;
    public Template? VehicleExplosion { get; set; }
    public Template? HaystackSplinters { get; set; }
    public Template? FenceSplinters { get; set; }
    public Template? SandbagSplinters { get; set; }
    public Template? BoxSplinters { get; set; }
    public Template? PlankSplinters { get; set; }
    public Template? BarrelExplosion { get; set; }

    /// <summary>Shows the effect of a shell's hit. The effect's up axis points away from the surface.</summary>
    public void CreatePooledExplosion(ExplosionEnum explosionType, in Hit hit) =>
        CreatePooledExplosion(explosionType, hit.Point, hit.Normal);

    public void CreatePooledExplosion(ExplosionEnum explosionType, Vector3 position, Vector3 up)
    {
        if (HasRecentExplosion(explosionType, position)) return;
        _lastExplosions[explosionType] = (position, Clock.Now);
        if (!UseEffects || PoolManager.Instance.GetPooledExplosion(explosionType) is not { } effect) return;
        effect.Node.Place(position, Rotations.FromTo(Vector3.UnitY, up));
        effect.Node.LocalScale = new(EffectScale.GetForHit(position));
        effect.Explode(TemplateUtils.GetParticleDuration(effect.Node));
    }

    private bool HasRecentExplosion(ExplosionEnum explosionType, Vector3 position)
    {
        if (!_lastExplosions.TryGetValue(explosionType, out var lastExplosion)) return false;
        return Clock.Now - lastExplosion.Time < SharedEffectSeconds
            && Vector3.Distance(position, lastExplosion.Position) < SharedEffectMetres;
    }

    /// <summary>Shows an effect from a template. It destroys itself when it has ended.</summary>
    public void CreateExplosion(Template? template, Vector3 position)
    {
        if (!UseEffects) return;
        if (template == null)
        {
            Log.Error($"The template of an explosion at {position} is not defined.");
            return;
        }
        var seconds = TemplateUtils.GetParticleDuration(template.Sample);
        var effectPosition = position + template.Sample.LocalPosition;
        ObjectFactory.Instance.CreateTempSceneNode(seconds, template, effectPosition, Quaternion.Identity);
    }
}
