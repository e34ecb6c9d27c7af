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
    /// A new name only appears within this distance of the screen's centre, as a fraction of the screen's width. Farther out, the
    /// minimap would cover the name or the edge of the screen would cut it off.
    /// </summary>
    private const float MaxNameOffset = 0.36f;

    /// <summary>
    /// The current name disappears beyond this distance from the screen's centre, as a fraction of the screen's width.
    /// </summary>
    private const float MaxKeptNameOffset = 0.4f;

    /// <summary>
    /// After the player has destroyed a vehicle, no new name appears for this many seconds, so that the last damage number stays
    /// readable.
    /// </summary>
    private const float NameDelayAfterKill = 1;

    private readonly CameraTurnDetector _turnDetector = new();

    /// <summary>How far the selection has moved on to another vehicle. It changes at <see cref="NameSwitchLead"/>.</summary>
    private float _switchProgress;
    private double _nextNameTime;

    /// <summary>The vehicle whose name is shown. Null if there is none.</summary>
    public VehicleController? Vehicle { get; private set; }

    /// <summary>Shows no new name for a moment, because the player has destroyed a vehicle.</summary>
    public void DelayNextName() => _nextNameTime = Clock.Now + NameDelayAfterKill;

    /// <param name="crosshair">Position of the crosshair on the screen, in pixels.</param>
    /// <param name="target">The vehicle that the player is aiming at. Its name is always shown.</param>
    /// <param name="hasOnlyFriends">Whether only teammates have labels.</param>
    public void Update(Camera camera, Vector2 crosshair, TankItem[] labels, VehicleController? target, bool hasOnlyFriends)
    {
        var isCameraTurning = _turnDetector.Update(camera);
        if (target != null)
        {
            Select(target);
            return;
        }
        var nearest = FindNearest(camera, crosshair, labels);
        if (nearest.Vehicle == null || nearest.Vehicle == Vehicle)
        {
            Select(nearest.Vehicle);
            return;
        }
        if (nearest.Lead == null) Vehicle = null; // otherwise the name would stay under the minimap until another name is shown
        if (isCameraTurning || Clock.Now < _nextNameTime) return;
        var maxLead = hasOnlyFriends ? MaxNameSwitchLead : float.MaxValue;
        _switchProgress += MathF.Min(nearest.Lead ?? maxLead, maxLead) * Clock.Delta;
        if (_switchProgress > NameSwitchLead) Select(nearest.Vehicle);
    }

    private void Select(VehicleController? vehicle)
    {
        Vehicle = vehicle;
        _switchProgress = 0;
    }

    /// <summary>Finds the vehicle nearest to the crosshair. Ignores vehicles without a label, which couldn't show the name.</summary>
    private NearestVehicle FindNearest(Camera camera, Vector2 crosshair, TankItem[] labels)
    {
        VehicleController? nearestVehicle = null;
        var minDistance = float.MaxValue;
        float? namedDistance = null;
        foreach (var label in labels)
        {
            var isNameShown = label.Vehicle == Vehicle;
            if (!label.IsVisible || !IsNearCentre(label, isNameShown ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var screenPosition = camera.ToScreen(label.Vehicle.LockPosition);
            var distance = Vector2.Distance(new(screenPosition.X, screenPosition.Y), crosshair) / Screen.Height;
            if (isNameShown) namedDistance = distance;
            if (distance >= minDistance) continue;
            minDistance = distance;
            nearestVehicle = label.Vehicle;
        }
        return new(nearestVehicle, Lead: namedDistance - minDistance);
    }

    private static bool IsNearCentre(TankItem label, float maxOffset) => MathF.Abs(label.X / Screen.Width - 0.5f) <= maxOffset;

    /// <param name="Vehicle">The vehicle nearest to the crosshair. Null if there is none.</param>
    /// <param name="Lead">
    /// How much nearer to the crosshair it is than the vehicle whose name is shown, as a fraction of the screen's height. Null if no name is
    /// shown, or if it has to disappear.
    /// </param>
    private readonly record struct NearestVehicle(VehicleController? Vehicle, float? Lead);
}
