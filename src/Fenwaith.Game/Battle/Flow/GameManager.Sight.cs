namespace Fenwaith.Game;

// The camera's target, the sniper view and the sights.
public sealed partial class GameManager
{
    /// <summary>What a shot shows at the muzzle, from outside and through the sniper's sight.</summary>
    public Template? gunShotEffectTemplate { get; set; }
    public Template? gunShotEffectSniperTemplate { get; set; }

    /// <summary>None in tests and on a bot host.</summary>
    public PlayerCamera? playerCamera { get; private set; }

    public bool IsActiveSniper => false;

    public void ActivateSniper() => StillToCome.Tell(nameof(GameManager));
    public void DeactivateSniper() => StillToCome.Tell(nameof(GameManager));
    public static Template? GetGunShotEffectTemplate() => Instance?.gunShotEffectTemplate;

    public void SetCameraTargetToTank(VehicleController tankController)
    {
        playerCamera?.SetTarget(tankController.CameraTarget);
        playerCamera?.SetRotationByTank(tankController.Node);
    }

    /// <summary>For spectators.</summary>
    public void SetCameraTargetToTankKeepAngle(VehicleController tankController) => playerCamera?.SetTarget(tankController.CameraTarget);

    public Vector3 ResolveGunSightScreenPointForRaycast() => new(Screen.Width / 2f, Screen.Height / 2f, 0);
    public Vector3 ResolveGunSightIndicatorScreenPointForRaycast() => new(Screen.Width / 2f, Screen.Height / 2f, 0);

    public void HideOTMInTeleport(VehicleController tankController) => StillToCome.Tell(nameof(GameManager));
}
