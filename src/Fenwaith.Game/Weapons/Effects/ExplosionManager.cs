using System.Runtime.CompilerServices;

namespace Fenwaith.Game;

/// <summary>Creates the explosions and hit effects of a battle.</summary>
public sealed class ExplosionManager : Component, IRegistered
{
    /// <summary>The explosion manager of the current scene, or null if the scene has none.</summary>
    public static ExplosionManager? Instance => Registry<ExplosionManager>.Newest;

    public bool UseEffects { get; set; } = true;
    public Template? tankDeathExplo { get; set; }
    public Template? haystackExplo { get; set; }
    public Template? fenceExplo { get; set; }
    public Template? sandbagsExplo { get; set; }
    public Template? boxExplo { get; set; }
    public Template? plankExplo { get; set; }
    public Template? barrelExplo { get; set; }

    /// <summary>
    /// Seconds within which nearby hits of the same type share one effect. Bots fire two shells at a time, so each sound would otherwise
    /// play twice.
    /// </summary>
    private const double SharedEffectSeconds = 0.05;

    /// <summary>Distance within which simultaneous hits of the same type share one effect, in metres.</summary>
    private const float SharedEffectMetres = 3;

    private readonly Dictionary<ExplosionEnum, (Vector3 At, double Time)> _lastExplosions = [];

    /// <summary>Shows the effect of a shell's hit. The effect's up axis points away from the surface.</summary>
    public void CreatePooledExplosion(ExplosionEnum exploEnum, in Hit hit) =>
        CreatePooledExplosion(exploEnum, hit.Point, hit.Normal);

    public void CreatePooledExplosion(ExplosionEnum exploEnum, Vector3 at, Vector3 up)
    {
        if (HasRecentExplosion(exploEnum, at)) return;
        _lastExplosions[exploEnum] = (at, Clock.Now);
        if (!UseEffects || PoolManager.Instance.GetPooledExplosion(exploEnum) is not { } effect) return;
        effect.Node.Place(at, Rotations.Between(Vector3.UnitY, up));
        effect.Node.LocalScale = new(PlayerCamera.ShotEffectScale(at, isHit: true));
        effect.Setup(TemplateUtils.GetParticleDuration(effect.Node));
    }

    private bool HasRecentExplosion(ExplosionEnum exploEnum, Vector3 at)
    {
        if (!_lastExplosions.TryGetValue(exploEnum, out var last)) return false;
        return Clock.Now - last.Time < SharedEffectSeconds
            && Vector3.Distance(at, last.At) < SharedEffectMetres;
    }

    public void CreateTankDeathExplosion(VehicleController deathTankCtrl) =>
        CreateExplosion(tankDeathExplo, deathTankCtrl.GetJointTurretPosition());

    public void CreateHaystackHitExplosion(Vector3 pos) => CreateExplosion(haystackExplo, pos);
    public void CreateFenceHitExplosion(Vector3 pos) => CreateExplosion(fenceExplo, pos);
    public void CreateSandbagsHitExplosion(Vector3 pos) => CreateExplosion(sandbagsExplo, pos);
    public void CreateBoxHitExplosion(Vector3 pos) => CreateExplosion(boxExplo, pos);
    public void CreatePlankHitExplosion(Vector3 pos) => CreateExplosion(plankExplo, pos);
    public void CreateBarrelHitExplosion(Vector3 pos) => CreateExplosion(barrelExplo, pos);
    public void CreateSmokeEffect(Template? template, Vector3 position) => CreateExplosion(template, position);

    private void CreateExplosion(Template? template, Vector3 position, [CallerMemberName] string what = "")
    {
        if (!UseEffects) return;
        if (template == null)
        {
            FWDebug.LogError($"{what}: its template is not defined.");
            return;
        }
        var seconds = TemplateUtils.GetParticleDuration(template.Sample);
        var place = position + template.Sample.LocalPosition;
        ObjectFactory.Instance.CreateTempSceneNode(seconds, template, place, Quaternion.Identity);
    }
}
