namespace Fenwaith.Game;

/// <summary>Switches between the camera behind the player's vehicle and the view through its gun sight.</summary>
internal sealed class SniperView(GameManager battle)
{
    public bool IsActive => battle.Gui is { GunSights.IsSniperView: true };

    public void Activate()
    {
        if (battle.GetMyTankController() is not { IsDestroyed: false } ownVehicle) return;
        battle.Gui?.GunSights.SwitchToSniperView();
        TankLodSpotManager.Instance?.SkipMyTankCulling = true;
        ownVehicle.Visibility.HideInSniperView();
        ownVehicle.CameraMount.MoveToGuns();
        var gunSight = ownVehicle.PlayerAim.AimPoint;
        if (ExternalServices.MotionController.IsConnected) battle.playerCamera?.ActivateSniperCameraForBlaster(gunSight);
        else battle.playerCamera?.ActivateSniperCamera(gunSight);
    }

    public void Deactivate()
    {
        if (battle.GetMyTankController() is not { } ownVehicle) return;
        TankLodSpotManager.Instance?.SkipMyTankCulling = false;
        ownVehicle.Visibility.ShowAfterSniperView();
        ownVehicle.CameraMount.MoveAboveVehicle();
        battle.Gui?.GunSights.SwitchToNormalView();
        // Also called without a motion controller, because one may have been unplugged since the sniper view was activated.
        battle.playerCamera?.DeactivateSniperCameraForBlaster(ownVehicle.PlayerAim.AimPoint);
    }
}
