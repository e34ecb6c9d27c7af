namespace Fenwaith.Game;

// Shortcuts to the weapon that is shown on the screen, and to the player's reticle. New code uses these directly.
public partial class GunLauncher
{
    private static GunSightIndicator? Reticle => GameGuiManager.Instance?.GunSights.Reticle;

    public bool IsReloadingShell() => DisplayedWeapon?.IsReloadingShell() == true;
    public float GetReloadTimeRemaining() => DisplayedWeapon?.GetReloadTimeRemaining() ?? 0;
    public float GetRemainingTimeToContinuousFire() => DisplayedWeapon?.GetRemainingTimeToContinuousFire() ?? 0;
    public float GetReloadTime() => DisplayedWeapon?.GetReloadTime() ?? 0;
    public void FireShellRocket(VehicleController target) => FireAt(target.LockPosition);
    public void UpdateGunSightIndicatorPosition(float deltaTime)
    {
        if (Reticle is { } reticle && Scenes.MainCamera is { } camera)
            tankController?.PlayerAim.UpdateReticle(reticle, camera, deltaTime);
    }

    public void SetBasicColorGunSightIndicator() => Reticle?.IsOnEnemy = false;
    public void SetTargetColorGunSightIndicator() => Reticle?.IsOnEnemy = true;
    public bool IsTargetColor() => Reticle is { IsOnEnemy: true };
}
