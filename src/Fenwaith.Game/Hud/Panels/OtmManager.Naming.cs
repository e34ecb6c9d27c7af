namespace Fenwaith.Game;

// Selects the vehicle whose name is shown. There is only one at a time: the one at which the player is looking.
public sealed partial class OtmManager
{
    /// <summary>
    /// Threshold for showing another vehicle's name. That vehicle has to be nearer to the crosshair by this fraction of the screen's height
    /// for one second, or by twice as much for half a second. Otherwise the name would jump back and forth in a crowd.
    /// </summary>
    private const float NameSwitchLead = 0.04f;

    /// <summary>
    /// Maximum lead that counts towards <see cref="NameSwitchLead"/> if enemies only have a label in the crosshair, as a fraction of the
    /// screen's height. Otherwise a teammate's name would flash up each time the crosshair slips off an enemy.
    /// </summary>
    private const float MaxLeadWhenHidden = 0.1f;

    /// <summary>
    /// How far the camera has to point away from its recent average direction to count as turning, as a fraction of the screen's height. No
    /// new name is shown while it's turning, because every vehicle that it passes would get one for a moment.
    /// </summary>
    private const float Swing = 0.18f;

    /// <summary>
    /// Maximum distance from the centre at which a name appears, and at which it stays, as fractions of the screen's width. Farther out,
    /// the minimap would cover the name or the edge would cut it off.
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
        if (playerCamera?.TankToHealtProgressbar.OrNull() is { } aimedAt) SetNamedVehicle(aimedAt); // without delay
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
    /// <param name="lead">How much nearer that vehicle is than the one whose name is shown, as a fraction of the screen's height; null if
    /// the current name can't stay.</param>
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
