namespace Fenwaith.Game;

// Shortcuts for the explosions of single objects. New code passes the template itself.
public sealed partial class ExplosionManager
{
    public void CreateTankDeathExplosion(VehicleController vehicle) => CreateExplosion(tankDeathExplo, vehicle.Joints.TurretPosition);
    public void CreateHaystackHitExplosion(Vector3 position) => CreateExplosion(haystackExplo, position);
    public void CreateFenceHitExplosion(Vector3 position) => CreateExplosion(fenceExplo, position);
    public void CreateSandbagsHitExplosion(Vector3 position) => CreateExplosion(sandbagsExplo, position);
    public void CreateBoxHitExplosion(Vector3 position) => CreateExplosion(boxExplo, position);
    public void CreatePlankHitExplosion(Vector3 position) => CreateExplosion(plankExplo, position);
    public void CreateBarrelHitExplosion(Vector3 position) => CreateExplosion(barrelExplo, position);
    public void CreateSmokeEffect(Template? template, Vector3 position) => CreateExplosion(template, position);
}
