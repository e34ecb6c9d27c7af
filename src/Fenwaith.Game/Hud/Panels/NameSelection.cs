namespace Fenwaith.Game;

/// <summary>Selects the vehicle whose name is shown: the one that the player is looking at. Only one name is shown at a time.</summary>
internal sealed class NameSelection
{
    /// <summary>
    /// To replace the name that's shown, another vehicle has to be nearer to the crosshair by this fraction of the screen's height for
    /// one second. If it's much nearer, the name changes sooner.
    /// </summary>
    private const float NameSwitchLead = 0.04f;

    /// <summary>
    /// Limits how quickly a new name appears while enemies have no labels. Otherwise, a teammate's name would flash up each time the
    /// crosshair slips off an enemy.
    /// </summary>
    private const float MaxNameSwitchLead = 0.1f;

    /// <summary>
    /// No new name appears while the camera is turning quickly. Otherwise, every vehicle that it passes would show its name for a
    /// moment. This is the angle to the camera's recent average direction, as a fraction of the field of view.
    /// </summary>
    private const float TurnThreshold = 0.18f;

    /// <summary>
    /// A new name only appears within this distance of the screen's centre, as a fraction of the screen's width. Farther out, the
    /// minimap would cover the name or the edge of the screen would cut it off.
    /// </summary>
    private const float MaxNameOffset = 0.36f;

    /// <summary>
    /// The current name disappears beyond this distance from the screen's centre, as a fraction of the screen's width.
    /// </summary>
    private const float MaxKeptNameOffset = 0.4f;

    /// <summary>How quickly the average of the camera's recent directions follows the current one.</summary>
    private const float DirectionFollowSpeed = 10;

    /// <summary>
    /// After the player has destroyed a vehicle, no new name appears for this many seconds, so that the last damage number stays
    /// readable.
    /// </summary>
    private const float NameDelayAfterKill = 1;

    /// <summary>How far the selection has moved on to another vehicle. It changes at <see cref="NameSwitchLead"/>.</summary>
    private float _switchProgress;
    private double _nextNameTime;

    /// <summary>The average of the camera's recent directions.</summary>
    private Vector3 _averageDirection = Vector3.UnitZ;

    /// <summary>The vehicle whose name is shown. Null if there is none.</summary>
    public VehicleController? Vehicle { get; private set; }

    /// <summary>Shows no new name for a moment, because the player has destroyed a vehicle.</summary>
    public void DelayNextName() => _nextNameTime = Clock.Now + NameDelayAfterKill;

    /// <param name="crosshair">Position of the crosshair on the screen, in pixels.</param>
    /// <param name="target">The vehicle that the player is aiming at. Its name is always shown.</param>
    /// <param name="hasOnlyFriends">Whether only teammates have labels.</param>
    public void Update(Camera camera, Vector2 crosshair, TankItem[] labels, VehicleController? target, bool hasOnlyFriends)
    {
        var isCameraTurning = IsCameraTurning(camera);
        if (target != null) Select(target);
        else if (FindNearest(camera, crosshair, labels, out var lead) is not { } nearestVehicle) Select(null);
        else if (nearestVehicle == Vehicle) _switchProgress = 0;
        else
        {
            if (lead == null) Vehicle = null; // otherwise the name would stay under the minimap until another name is shown
            if (isCameraTurning || Clock.Now < _nextNameTime) return;
            var maxLead = hasOnlyFriends ? MaxNameSwitchLead : float.MaxValue;
            _switchProgress += MathF.Min(lead ?? maxLead, maxLead) * Clock.Delta;
            if (_switchProgress > NameSwitchLead) Select(nearestVehicle);
        }
    }

    private void Select(VehicleController? vehicle) => (Vehicle, _switchProgress) = (vehicle, 0);

    private bool IsCameraTurning(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, Smoothing.GetFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }

    /// <summary>Finds the vehicle nearest to the crosshair. Ignores vehicles without a label, which couldn't show the name.</summary>
    /// <param name="lead">
    /// How much nearer to the crosshair the found vehicle is than the one whose name is shown, as a fraction of the screen's height.
    /// Null if no name is shown, or if it has to disappear.
    /// </param>
    private VehicleController? FindNearest(Camera camera, Vector2 crosshair, TankItem[] labels, out float? lead)
    {
        VehicleController? nearestVehicle = null;
        var minDistance = float.MaxValue;
        float? namedDistance = null;
        foreach (var label in labels)
        {
            var isNameShown = label.tankController == Vehicle;
            if (!label.IsVisible || !IsNearCentre(label, isNameShown ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var screenPosition = camera.ToScreen(label.tankController.LockPosition);
            var distance = Vector2.Distance(new(screenPosition.X, screenPosition.Y), crosshair) / Screen.Height;
            if (isNameShown) namedDistance = distance;
            if (distance < minDistance) (nearestVehicle, minDistance) = (label.tankController, distance);
        }
        lead = namedDistance - minDistance;
        return nearestVehicle;
    }

    private static bool IsNearCentre(TankItem label, float maxOffset) => MathF.Abs(label.X / Screen.Width - 0.5f) <= maxOffset;
}
