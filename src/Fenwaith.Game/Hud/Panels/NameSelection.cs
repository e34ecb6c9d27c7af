namespace Fenwaith.Game;

/// <summary>Selects the only vehicle whose name is shown: the one that the player is looking at.</summary>
/// <remarks>
/// To keep names from flickering, another vehicle has to lead for a while before its name is shown. Its lead is how
/// much nearer to the crosshair it is than the named vehicle, as a fraction of the screen's height.
/// </remarks>
internal sealed class NameSelection
{
    private const float SwitchLeadSum = 0.04f; // the name changes after, for example, one second with a lead of 0.04
    private const float UnlimitedLead = float.MaxValue; // the name changes at once

    // Delays friends' names while enemies have none. Otherwise, they would flash up when the player looks at enemies.
    private const float MaxLeadOfFriends = 0.1f;

    // How far from the centre a label can get a name, and how far it can keep it, as fractions of the screen's width
    private const float MaxNameOffset = 0.36f, MaxKeptNameOffset = 0.4f;

    private const float NameDelayAfterKill = 1; // seconds without new names, so that the last damage number is readable

    private readonly CameraTurnDetector _turnDetector = new();
    private float _leadSum; // other vehicles' lead in each frame, multiplied by the duration of the frame and added up
    private double _nextNameTime;

    public VehicleController? NamedVehicle { get; private set; }

    /// <summary>Shows no new name for a moment, because the player has destroyed a vehicle.</summary>
    public void DelayNextName() => _nextNameTime = Clock.Now + NameDelayAfterKill;

    /// <param name="crosshair">Position of the crosshair on the screen, in pixels.</param>
    /// <param name="target">The vehicle that the player is aiming at. Its name is always shown.</param>
    /// <param name="hidesEnemyLabels">Whether enemies have no label, and so no name, until the player aims at them.</param>
    public void Update(Camera camera, Vector2 crosshair, VehicleLabel[] labels, VehicleController? target, bool hidesEnemyLabels)
    {
        var isCameraTurning = _turnDetector.Update(camera);
        if (target != null)
        {
            Select(target);
            return;
        }

        var candidates = FindCandidates(camera, crosshair, labels);
        var isAnotherNearest = candidates.Nearest != null && candidates.Nearest != NamedVehicle;
        if (!isAnotherNearest)
        {
            Select(candidates.Nearest);
            return;
        }

        var canKeepName = candidates.NamedDistance != null;
        if (!canKeepName) NamedVehicle = null; // for example, because the minimap would soon cover the name
        if (isCameraTurning || Clock.Now < _nextNameTime) return;

        var maxLead = hidesEnemyLabels ? MaxLeadOfFriends : UnlimitedLead;
        _leadSum += MathF.Min(candidates.Lead, maxLead) * Clock.Delta;
        if (_leadSum > SwitchLeadSum) Select(candidates.Nearest);
    }

    private void Select(VehicleController? vehicle)
    {
        NamedVehicle = vehicle;
        _leadSum = 0;
    }

    /// <summary>Distances from the crosshair to vehicles, as fractions of the screen's height.</summary>
    /// <param name="NamedDistance">Null if no vehicle has a name, or if the named one can't keep it.</param>
    private readonly record struct Candidates(VehicleController? Nearest, float NearestDistance, float? NamedDistance)
    {
        /// <summary>How much nearer to the crosshair the nearest vehicle is than the named one, if any.</summary>
        public float Lead => NamedDistance is { } namedDistance ? namedDistance - NearestDistance : UnlimitedLead;
    }

    /// <summary>Ignores vehicles without a label, which couldn't show the name.</summary>
    private Candidates FindCandidates(Camera camera, Vector2 crosshair, VehicleLabel[] labels)
    {
        VehicleController? nearestVehicle = null;
        var minDistance = float.MaxValue;
        float? namedDistance = null;
        foreach (var label in labels)
        {
            var isNamed = label.Vehicle == NamedVehicle;
            if (!label.IsShown || !IsNearCentre(label, isNamed ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var screenPosition = camera.ToScreen(label.Vehicle.LockPosition);
            var distance = Vector2.Distance(new(screenPosition.X, screenPosition.Y), crosshair) / Screen.Height;
            if (isNamed) namedDistance = distance;
            if (distance >= minDistance) continue;
            minDistance = distance;
            nearestVehicle = label.Vehicle;
        }
        return new(nearestVehicle, minDistance, namedDistance);
    }

    private static bool IsNearCentre(VehicleLabel label, float maxOffset) =>
        MathF.Abs(label.X / Screen.Width - 0.5f) <= maxOffset;
}
