namespace Fenwaith.Game;

// Selects the vehicle whose name is shown. Only one name is shown at a time: that of the vehicle the player is looking at.
public sealed partial class OtmManager
{
    /// <summary>
    /// To replace the name that's shown, another vehicle has to be nearer to the crosshair by this fraction of the screen's height for one
    /// second. If it's much nearer, the name changes sooner.
    /// </summary>
    private const float NameSwitchLead = 0.04f;

    /// <summary>
    /// Limits how quickly a new name appears while enemies have no labels. Otherwise, a teammate's name would flash up each time the
    /// crosshair slips off an enemy.
    /// </summary>
    private const float MaxNameSwitchLead = 0.1f;

    /// <summary>
    /// No new name appears while the camera is turning quickly. Otherwise, every vehicle that it passes would show its name for a moment.
    /// This is the angle to the camera's recent average direction, as a fraction of the field of view.
    /// </summary>
    private const float TurnThreshold = 0.18f;

    /// <summary>
    /// A new name only appears within this distance of the screen's centre, as a fraction of the screen's width. Farther out, the minimap
    /// would cover the name or the edge of the screen would cut it off.
    /// </summary>
    private const float MaxNameOffset = 0.36f;

    /// <summary>The current name disappears beyond this distance from the screen's centre, as a fraction of the screen's width.</summary>
    private const float MaxKeptNameOffset = 0.4f;

    /// <summary>How quickly the average of the camera's recent directions follows the current one.</summary>
    private const float DirectionFollowSpeed = 10;

    /// <summary>
    /// After the player has destroyed a vehicle, no new name appears for this many seconds, so that the last damage number stays readable.
    /// </summary>
    private const float NameDelayAfterKill = 1;

    private VehicleController? _namedVehicle;
    private float _nameSwitchProgress;
    private double _nextNameTime;
    private Vector3 _averageDirection = Vector3.UnitZ;

    private void UpdateNamedVehicle(Camera camera)
    {
        var isCameraTurning = IsCameraTurning(camera);
        if (playerCamera?.TankToHealtProgressbar.OrNull() is { } targetVehicle) SetNamedVehicle(targetVehicle);
        else if (FindNearestToCrosshair(camera, out var lead) is not { } nearestVehicle) SetNamedVehicle(null);
        else if (nearestVehicle == _namedVehicle) _nameSwitchProgress = 0;
        else
        {
            if (lead == null) _namedVehicle = null; // otherwise the name would stay under the minimap until another name is shown
            if (isCameraTurning || Clock.Now < _nextNameTime) return;
            var maxLead = HidesEnemyLabels ? MaxNameSwitchLead : float.MaxValue;
            _nameSwitchProgress += MathF.Min(lead ?? maxLead, maxLead) * Clock.Delta;
            if (_nameSwitchProgress > NameSwitchLead) SetNamedVehicle(nearestVehicle);
        }
    }

    private void SetNamedVehicle(VehicleController? vehicle) => (_namedVehicle, _nameSwitchProgress) = (vehicle, 0);

    private bool IsCameraTurning(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, MathUtils.GetLerpFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }

    /// <summary>Finds the vehicle nearest to the crosshair. Ignores vehicles without a label, which couldn't show the name.</summary>
    /// <param name="lead">
    /// How much nearer to the crosshair the found vehicle is than the one whose name is shown, as a fraction of the screen's height. Null
    /// if no name is shown, or if it has to disappear.
    /// </param>
    private VehicleController? FindNearestToCrosshair(Camera camera, out float? lead)
    {
        var crosshair = GameManager.Instance?.ResolveGunSightScreenPointForRaycast() ?? default;
        VehicleController? nearestVehicle = null;
        var minDistance = float.MaxValue;
        float? namedDistance = null;
        foreach (var item in tankItemArray)
        {
            if (!item.HasLabel) continue;
            var isNameShown = item.tankController == _namedVehicle;
            if (MathF.Abs(item.LabelX / Screen.Width - 0.5f) > (isNameShown ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var screenPosition = camera.ToScreen(item.tankController.LockPosition);
            var distance = Vector2.Distance(new(screenPosition.X, screenPosition.Y), new(crosshair.X, crosshair.Y)) / Screen.Height;
            if (isNameShown) namedDistance = distance;
            if (distance < minDistance) (nearestVehicle, minDistance) = (item.tankController, distance);
        }
        lead = namedDistance - minDistance;
        return nearestVehicle;
    }
}
