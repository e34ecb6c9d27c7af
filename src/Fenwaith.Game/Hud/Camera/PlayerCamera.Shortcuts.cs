namespace Fenwaith.Game;

// Shortcuts to the parts of the camera.
public sealed partial class PlayerCamera
{
    public bool IsAutoAim { get => Targets.IsAutoAimActive; set => Targets.IsAutoAimActive = value; }
    public VehicleController? SelectedAutoAimTank { get => Targets.AutoAimEnemy; set => Targets.AutoAimEnemy = value; }
    public VehicleController? SelectedAssistedAimTank { get => Targets.AssistedEnemy; set => Targets.AssistedEnemy = value; }
    public VehicleController? NearestTank { get => Targets.NearestEnemy; set => Targets.NearestEnemy = value; }
    public VehicleController? NearestTankToOTM { get => Targets.NearestVehicle; set => Targets.NearestVehicle = value; }
    public VehicleController? TankToHealtProgressbar { get => Targets.OutlinedVehicle; set => Targets.OutlinedVehicle = value; }
    public void RestartAutoaim() => Targets.ReleaseAutoAim();

    public void UpdateCameraPositionByAutoAim(float degreesRight, float degreesUp)
    {
        if (Target.OrNull() != null) _steering.Turn(degreesRight, degreesUp);
    }

    public void UpdateCameraPositionBySemiAim(float degreesUp)
    {
        if (Target.OrNull() != null) _steering.TurnWithVerticalAssist(degreesUp);
    }

    public void ActivateSniperCameraForBlaster(Vector3 aimPoint)
    {
        _steering.SetMotionControllerSniper(isSniper: true);
        ActivateSniperCamera(aimPoint);
    }

    public void DeactivateSniperCameraForBlaster(Vector3 aimPoint)
    {
        _steering.SetMotionControllerSniper(isSniper: false);
        DeactivateSniperCamera(aimPoint);
    }

    public void SetSniperFieldOfView(float zoomLevel) => Lens.SetZoomLevel(zoomLevel);
    public void ZoomIn() => SelectDistance(CameraDistances.GetShorter(_orbit.SelectedDistance));
    public void ZoomOut() => SelectDistance(CameraDistances.GetLonger(_orbit.SelectedDistance));
    public void NextCameraPosition() => SelectDistance(CameraDistances.GetNext(_orbit.SelectedDistance));
    public void ChangeOptimalDistance(float newDistance) => _orbit.SelectDistance(newDistance);
    public void MoveCameraToNextLiveTank() => Spectator.WatchNextVehicle();

    public void PlaySwingCameraHitAnim() => _shake.Start();
    public void ShowHitIndicator(Vector3 shooterPosition) => GameGuiManager.Instance?.OwnHits.DamageIndicator.PointTo(shooterPosition, Node);
    public void ShowRicoIndicator(Vector3 shooterPosition) => GameGuiManager.Instance?.OwnHits.RicochetIndicator.PointTo(shooterPosition, Node);
}
