namespace Fenwaith.Game;

// Selects the vehicle whose name is shown. There is only one at a time: the vehicle that the player is looking at.
public sealed partial class OtmManager
{
    /// <summary>
    /// Threshold for showing the name of another vehicle. That vehicle has to be nearer to the crosshair by this fraction of the screen's
    /// height for one second, or by twice as much for half a second. Otherwise the name would jump back and forth in a crowd.
    /// </summary>
    private const float NameSwitchLead = 0.04f;

    /// <summary>
    /// Largest difference in distance to the crosshair that counts while enemies have no labels, as a fraction of the screen's height.
    /// Without this limit, a teammate's name would flash up each time the crosshair slips off an enemy.
    /// </summary>
    private const float MaxLeadWhenHidden = 0.1f;

    /// <summary>
    /// The camera counts as turning if it points away from its recent average direction by more than this fraction of the screen's height.
    /// Meanwhile no new name is shown, because every vehicle that the camera passes would get one for a moment.
    /// </summary>
    private const float Swing = 0.18f;

    /// <summary>
    /// A new name only appears within this distance of the screen's centre, as a fraction of the screen's width. Farther out, the minimap
    /// would cover the name or the edge of the screen would cut it off.
    /// </summary>
    private const float MaxNameOffset = 0.36f;

    /// <summary>The current name disappears beyond this distance from the screen's centre, as a fraction of the screen's width.</summary>
    private const float MaxKeptNameOffset = 0.4f;

    /// <summary>How quickly the average of the camera's recent directions follows the current one.</summary>
    private const float LookPace = 10;

    /// <summary>
    /// After the player has destroyed a vehicle, no new name appears for this many seconds, so that the last damage number stays readable.
    /// </summary>
    private const float SecondsOfLastNumber = 1;

    private VehicleController? _named;
    private float _lead;
    private double _nextNameAt;
    private Vector3 _averageDirection = Vector3.UnitZ;

    private void UpdateNamedVehicle(Camera camera)
    {
        var isSwinging = IsCameraTurning(camera);
        if (playerCamera?.TankToHealtProgressbar.OrNull() is { } aimedAt) SetNamedVehicle(aimedAt);
        else if (FindNearestToCrosshair(camera, out var lead) is not { } nearest) SetNamedVehicle(null);
        else if (nearest == _named) _lead = 0;
        else
        {
            if (lead == null) _named = null; // otherwise the name would stay under the minimap until another vehicle gets it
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

    /// <summary>Finds the vehicle nearest to the crosshair. Ignores vehicles without a label, which couldn't show the name.</summary>
    /// <param name="lead">
    /// How much nearer to the crosshair that vehicle is than the one whose name is shown, as a fraction of the screen's height. Null if the
    /// current name has to disappear.
    /// </param>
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
