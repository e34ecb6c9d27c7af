namespace Fenwaith.Game;

/// <summary>
/// Aim assist for battles without an <see cref="AssistedAimingController"/>. It turns the player's camera towards an enemy near the
/// crosshair, and the gun follows the camera.
/// </summary>
public static class CameraAimAssist
{
    private const float TurnSpeed = 25;

    /// <summary>Turns the camera to the selected enemy. After the player has turned it away, aim assist pauses for a moment.</summary>
    public static void TurnToSelectedEnemy(in CrosshairView view)
    {
        var targets = view.Camera.Targets;
        var isLost = targets.CameraAssistEnemy is not { IsDestroyed: false, IsCulled: false, IsGone: false };
        if (targets.IsCameraAssisted && isLost) targets.StopCameraAssist();
        if (!targets.IsCameraAssisted && !TrySelectEnemy(view)) return;
        var rotation = view.GetCameraStepTowards(targets.CameraAssistEnemy!, TurnSpeed);
        view.Camera.Turn(rotation.X, rotation.Y);
    }

    /// <summary>Only turns the camera up and down. The player turns it sideways.</summary>
    public static void TurnVertically(in CrosshairView view)
    {
        var targets = view.Camera.Targets;
        targets.AssistedEnemy = FindEnemyInReach(view);
        if (targets.AssistedEnemy == null)
        {
            targets.StopCameraAssist();
            return;
        }
        targets.IsCameraAssisted = true;
        view.Camera.TurnVertically(view.GetCameraStepTowards(targets.AssistedEnemy, TurnSpeed).Y);
    }

    private static bool TrySelectEnemy(in CrosshairView view)
    {
        var targets = view.Camera.Targets;
        var isPausing = view.IsWithinAngle(targets.CameraAssistEnemy, view.MaxAssistAngle);
        if (isPausing) return false;
        targets.CameraAssistEnemy = FindEnemyInReach(view);
        targets.IsCameraAssisted = targets.CameraAssistEnemy != null;
        return targets.IsCameraAssisted;
    }

    private static VehicleController? FindEnemyInReach(in CrosshairView view)
    {
        var enemy = view.FindNearestEnemy(out var angle);
        return angle > view.MaxAssistAngle ? null : enemy;
    }
}
