namespace Fenwaith.Game;

/// <summary>Selects the vehicle whose name is shown: the one that the player is looking at. Only one name is shown at a time.</summary>
internal sealed class NameSelection
{
    // The lead is how much nearer to the crosshair another vehicle is than the one whose name is shown, in screen heights.

    private const float SwitchLeadSum = 0.04f; // the name changes after, for example, one second with a lead of 0.04
    private const float MaxLeadOfFriends = 0.1f; // delays friends' names while enemies have none, or one would flash up beside each enemy
    private const float MaxNameOffset = 0.36f, MaxKeptNameOffset = 0.4f; // from the centre, in screen widths
    private const float NameDelayAfterKill = 1; // seconds without new names, so that the last damage number is readable
    private const float UnlimitedLead = float.PositiveInfinity; // the lead if no name is shown, or if the current one has to disappear

    private readonly CameraTurnDetector _turnDetector = new();
    private float _leadSum; // other vehicles' lead in each frame, multiplied by the duration of the frame and added up
    private double _nextNameTime;
    public VehicleController? Vehicle { get; private set; }

    /// <summary>Shows no new name for a moment, because the player has destroyed a vehicle.</summary>
    public void DelayNextName() => _nextNameTime = Clock.Now + NameDelayAfterKill;

    /// <param name="crosshair">Position of the crosshair on the screen, in pixels.</param>
    /// <param name="target">The vehicle that the player is aiming at. Its name is always shown.</param>
    public void Update(Camera camera, Vector2 crosshair, TankItem[] labels, VehicleController? target, bool areEnemiesUnnamed)
    {
        var isCameraTurning = _turnDetector.Update(camera);
        if (target != null)
        {
            Select(target);
            return;
        }
        var (nearestVehicle, lead) = FindNearest(camera, crosshair, labels);
        if (nearestVehicle == null || nearestVehicle == Vehicle)
        {
            Select(nearestVehicle);
            return;
        }
        var mustHideName = lead == UnlimitedLead; // for example, because the minimap would soon cover it
        if (mustHideName) Vehicle = null;
        if (isCameraTurning || Clock.Now < _nextNameTime) return;
        _leadSum += MathF.Min(lead, areEnemiesUnnamed ? MaxLeadOfFriends : float.MaxValue) * Clock.Delta;
        if (_leadSum > SwitchLeadSum) Select(nearestVehicle);
    }

    private void Select(VehicleController? vehicle)
    {
        Vehicle = vehicle;
        _leadSum = 0;
    }

    /// <summary>Finds the vehicle nearest to the crosshair. Ignores vehicles without a label, which couldn't show the name.</summary>
    /// <returns>The vehicle, and how much nearer it is than the one whose name is shown, as a fraction of the screen's height.</returns>
    private (VehicleController? Vehicle, float Lead) FindNearest(Camera camera, Vector2 crosshair, TankItem[] labels)
    {
        VehicleController? nearestVehicle = null;
        var minDistance = float.MaxValue;
        var namedDistance = UnlimitedLead; // unless the vehicle whose name is shown can keep it
        foreach (var label in labels)
        {
            var isNameShown = label.Vehicle == Vehicle;
            if (!label.IsShown || !IsNearCentre(label, isNameShown ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var screenPosition = camera.ToScreen(label.Vehicle.LockPosition);
            var distance = Vector2.Distance(new(screenPosition.X, screenPosition.Y), crosshair) / Screen.Height;
            if (isNameShown) namedDistance = distance;
            if (distance >= minDistance) continue;
            minDistance = distance;
            nearestVehicle = label.Vehicle;
        }
        return (nearestVehicle, namedDistance - minDistance);
    }

    private static bool IsNearCentre(TankItem label, float maxOffset) => MathF.Abs(label.X / Screen.Width - 0.5f) <= maxOffset;
}

/// <summary>Detects when the camera turns quickly, because each vehicle that it passes would show its name for a moment.</summary>
internal sealed class CameraTurnDetector
{
    private const float TurnThreshold = 0.18f; // largest angle to the camera's recent average direction, as a fraction of the field of view
    private const float DirectionFollowSpeed = 10; // how quickly the average of the camera's recent directions follows the current one

    private Vector3 _averageDirection = Vector3.UnitZ;

    public bool Update(Camera camera)
    {
        var forward = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, forward);
        _averageDirection = Vector3.Lerp(_averageDirection, forward, Smoothing.GetFactor(DirectionFollowSpeed, Clock.Delta));
        return degrees > TurnThreshold * camera.FieldOfView;
    }
}
