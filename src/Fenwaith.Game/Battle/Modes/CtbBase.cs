namespace Fenwaith.Game;

/// <summary>
/// A team's base. Enemies capture it gradually while they stay in it. A hit undoes part of a vehicle's progress, and the vehicle loses all
/// progress when it leaves or is destroyed.
/// </summary>
public sealed class CtbBase : CtfPortal
{
    /// <summary>Seconds that a single vehicle needs to capture the base.</summary>
    private const float second_to_capture = 70;

    /// <summary>The base counts as captured if less than this fraction of it is left, because rounding errors add up.</summary>
    private const float Nothing = 0.001f;
    private const float MarkerHeight = 11;

    private readonly List<CapturedPointController> _captures = [];

    /// <summary>
    /// Whether the base has been checked for vehicles at least once. Vehicles that the first check finds in the base keep the progress that
    /// they have reported. Vehicles that enter later start at 0.
    /// </summary>
    private bool _hasBeenChecked;

    /// <summary>The fraction of the base that isn't captured yet: 1 when nobody is capturing it, 0 when it is captured.</summary>
    public float BaseCapturedValue
    {
        get
        {
            var remaining = 1f;
            foreach (var capture in _captures) remaining -= capture.MyCapProgress;
            return remaining < Nothing ? 0 : remaining;
        }
    }

    public bool IsUnderAttack => _captures.Count > 0;
    public override float CaptureProgress => 1 - BaseCapturedValue;
    public override Vector3 MarkerPosition => Node.Position + new Vector3(0, MarkerHeight, 0);

    public bool IsBeingCapturedBy(VehicleController vehicle) => Find(vehicle) != null;

    /// <summary>Counts the progress of all vehicles in the base.</summary>
    /// <returns>Whether the base is captured, and a vehicle driven by this client is in it.</returns>
    internal bool UpdateCapture(List<VehicleController> vehicles, float seconds)
    {
        var hasLocalVehicle = false;
        foreach (var vehicle in vehicles)
        {
            var capture = Find(vehicle);
            if (vehicle.IsDestroyed || vehicle.isTeamA == IsTeamA || !Contains(vehicle))
            {
                if (capture != null) RemoveCapture(capture, vehicle);
                continue;
            }
            capture ??= Enter(vehicle);
            capture.CountProgress(vehicle, seconds / second_to_capture);
            hasLocalVehicle |= vehicle.IsLocal;
        }
        _hasBeenChecked = true;
        _captures.RemoveAll(capture => !vehicles.Exists(vehicle => vehicle.PlayerId == capture.PlayerId));
        return hasLocalVehicle && BaseCapturedValue <= 0;
    }

    internal void DiscardProgress()
    {
        _captures.Clear();
        _hasBeenChecked = false;
    }

    private CapturedPointController Enter(VehicleController vehicle)
    {
        Log.Info($"Enter to portal:  '{vehicle.PlayerId}'");
        var capturedPercent = _hasBeenChecked ? 0 : GameNetwork.GetVehicleProperties(vehicle.PlayerId).CapturePoints;
        var capture = new CapturedPointController(vehicle, capturedPercent);
        _captures.Add(capture);
        return capture;
    }

    private void RemoveCapture(CapturedPointController capture, VehicleController vehicle)
    {
        Log.Info($"EXIT:  '{vehicle.PlayerId}'");
        capture.Reset();
        _captures.Remove(capture);
    }

    private CapturedPointController? Find(VehicleController vehicle)
    {
        foreach (var capture in _captures)
            if (capture.PlayerId == vehicle.PlayerId) return capture;
        return null;
    }
}
