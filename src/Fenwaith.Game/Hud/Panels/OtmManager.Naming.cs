namespace Fenwaith.Game;

// Selects the vehicle whose name is shown: one at a time, the one at which the player is looking.
public sealed partial class OtmManager
{
    /// <summary>
    /// Decides how soon another vehicle gets the name: it has to be nearer to the crosshair by this share of the screen's height for a
    /// second, or by twice as much for half a second. Otherwise the name would jump back and forth in a crowd, but a vehicle that's clearly
    /// looked at still gets it soon.
    /// </summary>
    private const float NameSwitchLead = 0.04f;

    /// <summary>
    /// Where enemies have a label only in the crosshair, being nearer by more than this share of the screen's height doesn't speed that up.
    /// Otherwise the name would flash over a teammate each time the crosshair slips off an enemy.
    /// </summary>
    private const float MaxLeadWhenHidden = 0.1f;

    /// <summary>
    /// The camera counts as turning while it points this share of the screen's height away from where it has just been pointing. No vehicle
    /// gets the name then, or each one that it passes would have it for a moment.
    /// </summary>
    private const float Swing = 0.18f;

    /// <summary>
    /// Distances from the centre, as a share of the screen's width, up to which a vehicle can get the name, and up to which it keeps it.
    /// Farther out, the name would be covered by the minimap or cut off by the edge.
    /// </summary>
    private const float MaxNameOffset = 0.36f, MaxKeptNameOffset = 0.4f;

    /// <summary>How quickly the average of the camera's recent directions follows the current one.</summary>
    private const float LookPace = 10;

    /// <summary>Seconds without a new name after the player destroys a vehicle, so that its last damage number stays readable.</summary>
    private const float SecondsOfLastNumber = 1;

    private VehicleController? _named;
    private float _lead;
    private double _nextNameAt;
    private Vector3 _averageDirection = Vector3.UnitZ;

    private void UpdateNamedVehicle(Camera camera)
    {
        var isSwinging = IsCameraTurning(camera);
        if (playerCamera?.TankToHealtProgressbar.OrNull() is { } aimedAt) SetNamedVehicle(aimedAt); // at once
        else if (FindNearestToCrosshair(camera, out var lead) is not { } nearest) SetNamedVehicle(null);
        else if (nearest == _named) _lead = 0;
        else
        {
            if (lead == null) _named = null; // otherwise it would lie under the minimap until another vehicle gets it
            if (isSwinging || Clock.Now < _nextNameAt) return;
            var most = HidesEnemyLabels ? MaxLeadWhenHidden : float.MaxValue;
            _lead += MathF.Min(lead ?? most, most) * Clock.Delta;
            if (_lead > NameSwitchLead) SetNamedVehicle(nearest);
        }
    }

    private void SetNamedVehicle(VehicleController? vehicle) => (_named, _lead) = (vehicle, 0);

    private bool IsCameraTurning(Camera camera)
    {
        var ahead = camera.Node.Forward;
        var degrees = Rotations.DegreesBetween(_averageDirection, ahead);
        _averageDirection = Vector3.Lerp(_averageDirection, ahead, MathUtils.LerpFactor(LookPace, Clock.Delta));
        return degrees > Swing * camera.FieldOfView;
    }

    /// <summary>The vehicle nearest to the crosshair. One without a label doesn't count: it would block the name.</summary>
    /// <param name="lead">How much nearer it is than the vehicle that has the name, in heights of the screen; null if that one can't keep
    /// it.</param>
    private VehicleController? FindNearestToCrosshair(Camera camera, out float? lead)
    {
        var sight = GameManager.Instance?.ResolveGunSightScreenPointForRaycast() ?? default;
        VehicleController? nearest = null;
        var least = float.MaxValue;
        float? ofNamed = null;
        foreach (var item in tankItemArray)
        {
            if (!item.HasLabel) continue;
            var isNamed = item.tankController == _named;
            if (MathF.Abs(item.LabelX / Screen.Width - 0.5f) > (isNamed ? MaxKeptNameOffset : MaxNameOffset)) continue;
            var place = camera.ToScreen(item.tankController.LockPosition);
            var beside = Vector2.Distance(new(place.X, place.Y), new(sight.X, sight.Y)) / Screen.Height;
            if (isNamed) ofNamed = beside;
            if (beside < least) (nearest, least) = (item.tankController, beside);
        }
        lead = ofNamed - least;
        return nearest;
    }
}
