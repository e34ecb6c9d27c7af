namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles without an <see cref="AssistedAimingController"/>. It turns the player's camera towards an enemy near the
/// crosshair, and the gun follows the camera.
/// </summary>
public sealed class CameraAimAssist(VehicleController ownVehicle)
{
    private const float TurnSpeed = 25;

    /// <summary>
    /// Turns the camera towards the selected enemy until the enemy is destroyed or hidden. After the player has turned the camera away, aim
    /// assist pauses for a moment.
    /// </summary>
    public void TurnToSelectedEnemy(in CrosshairView view)
    {
        var camera = view.Camera;
        var isLost = camera.Targets.AutoAimEnemy is not { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (camera.Targets.IsAutoAimActive && isLost) camera.Targets.ReleaseAutoAim();
        if (!camera.Targets.IsAutoAimActive && !TrySelectEnemy(view)) return;
        var rotation = view.GetCameraRotationTo(camera.Targets.AutoAimEnemy!, TurnSpeed);
        camera.Turn(rotation.X, rotation.Y);
    }

    /// <summary>Only turns the camera up and down. The player turns it sideways.</summary>
    public void TurnVertically(in CrosshairView view)
    {
        var camera = view.Camera;
        if (FindEnemyInReach(view) is not { } enemy)
        {
            camera.Targets.ReleaseAutoAim();
            camera.Targets.AssistedEnemy = null;
            return;
        }
        camera.Targets.AssistedEnemy = enemy;
        camera.Targets.IsAutoAimActive = true;
        camera.TurnVertically(view.GetCameraRotationTo(enemy, TurnSpeed).Y);
    }

    private bool TrySelectEnemy(in CrosshairView view)
    {
        var camera = view.Camera;
        if (camera.Targets.AutoAimEnemy is { } previousEnemy)
        {
            if (view.GetAngleTo(previousEnemy) <= ownVehicle.PlayerAim.Assist.MaxAngle) return false;
            camera.Targets.AutoAimEnemy = null;
        }
        if (FindEnemyInReach(view) is not { } enemy) return false;
        camera.Targets.AutoAimEnemy = enemy;
        camera.Targets.IsAutoAimActive = true;
        return true;
    }

    private VehicleController? FindEnemyInReach(in CrosshairView view)
    {
        var enemy = view.FindNearestEnemy(out var angle);
        return angle > ownVehicle.PlayerAim.Assist.MaxAngle ? null : enemy;
    }
}
