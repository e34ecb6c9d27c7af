namespace Fenwaith.Game;

/// <summary>The effects with which shells ("cartridges") and rockets hit something. There is a pool for each.</summary>
public enum ExplosionEnum
{
    CartridgeHitGround, CartridgeHitSceneObject, CartridgeHitWater,
    CartridgeRobotHitRicochet, CartridgeRobotHitPenetration,
    CartridgeRocketHit,
    CartridgeHitLava,
}

/// <summary>Shows the explosions and hit effects of a battle.</summary>
public sealed partial class ExplosionManager : Component, IRegistered
{
    // Hits of the same type this close together share one effect. Otherwise the two shells of a bot's shot would sound twice.
    private const double SharedEffectSeconds = 0.05;
    private const float SharedEffectMetres = 3;

    private readonly Dictionary<ExplosionEnum, (Vector3 Position, double Time)> _lastHits = [];

    public static ExplosionManager? Instance => Registry<ExplosionManager>.NewestComponent;

    public bool AreEffectsOn { get; set; } = true;

    // Templates of effects for ShowEffect. Vehicles and objects on the map choose theirs.
    public Template? VehicleExplosion { get; set; }
    public Template? HaystackSplinters { get; set; }
    public Template? FenceSplinters { get; set; }
    public Template? SandbagSplinters { get; set; }
    public Template? BoxSplinters { get; set; }
    public Template? PlankSplinters { get; set; }
    public Template? BarrelExplosion { get; set; }

    /// <summary>Shows the effect of a shell's hit. The effect's up axis points away from the surface.</summary>
    public void ShowHitEffect(ExplosionEnum explosionType, in Hit hit) =>
        ShowHitEffect(explosionType, hit.Point, hit.Normal);

    public void ShowHitEffect(ExplosionEnum explosionType, Vector3 position, Vector3 up)
    {
        if (HasSimultaneousHit(explosionType, position)) return;
        _lastHits[explosionType] = (position, Clock.Now);
        if (!AreEffectsOn || PoolManager.Instance.GetPooledExplosion(explosionType) is not { } effect) return;
        effect.Node.Place(position, Rotations.FromTo(Vector3.UnitY, up));
        effect.Node.LocalScale = new(EffectScale.GetForHit(position));
        effect.StartPooled(TemplateUtils.GetParticleDuration(effect.Node));
    }

    private bool HasSimultaneousHit(ExplosionEnum explosionType, Vector3 position)
    {
        if (!_lastHits.TryGetValue(explosionType, out var lastHit)) return false;
        return Clock.Now - lastHit.Time < SharedEffectSeconds && Vector3.Distance(position, lastHit.Position) < SharedEffectMetres;
    }

    /// <summary>Shows an effect from a template. It destroys itself when it has ended.</summary>
    public void ShowEffect(Template? template, Vector3 position)
    {
        if (!AreEffectsOn) return;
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
