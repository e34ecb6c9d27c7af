namespace Fenwaith.Game;

// Shortcuts to rocket launchers. New code calls the launcher itself.
public partial class Weapon
{
    public void FireRocketShell(Vector3 target) => (this as RocketWeapon)?.FireRocketAt(target);
    public void AiFireShell(Vector3 target) => (this as RocketWeapon)?.FireSalvoAt(target);
}
