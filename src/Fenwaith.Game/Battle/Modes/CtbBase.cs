namespace Fenwaith.Game;

/// <summary>
/// A team's base. Enemies capture it gradually while they stay in it. A hit undoes part of a vehicle's progress, and the vehicle loses all
/// progress when it leaves or is destroyed.
/// </summary>
public sealed class CtbBase : CtfPortal
{
    /// <summary>Seconds that a single vehicle needs to capture the base.</summary>
    private const float second_to_capture = 70;

    /// <summary>
    /// If less than this fraction of the base is left, it counts as captured. Adding many small fractions causes rounding errors.
    /// </summary>
    private const float Nothing = 0.001f;
    private const float MarkHeight = 11;

    private readonly List<CapturedPointController> _takers = [];

    /// <summary>
    /// Whether the base has been checked before. Vehicles found in the base at the first check keep the progress that they have reported.
    /// Vehicles that enter later start at 0.
    /// </summary>
    private bool _hasBeenChecked;

    /// <summary>The fraction of the base that isn't captured yet: 1 when nobody is capturing it, 0 when it is captured.</summary>
    public float BaseCapturedValue
    {
        get
        {
            var left = 1f;
            foreach (var taker in _takers) left -= taker.MyCapProgress;
            return left < Nothing ? 0 : left;
        }
    }

    public bool IsUnderAttack => _takers.Count > 0;
    public override float TakingProgress => 1 - BaseCapturedValue;
    public override Vector3 MarkerPosition => Node.Position + new Vector3(0, MarkHeight, 0);

    public bool IsTakenBy(VehicleController vehicle) => Find(vehicle) != null;

    /// <summary>Counts the progress of all vehicles in the base.</summary>
    /// <returns>Whether the base is captured, and a vehicle driven by this client is in it.</returns>
    internal bool UpdateCapture(List<VehicleController> vehicles, float seconds)
    {
        var isDrivenHere = false;
        foreach (var vehicle in vehicles)
        {
            var taker = Find(vehicle);
            if (vehicle.IsDestroyed || vehicle.isTeamA == IsTeamA || !Contains(vehicle))
            {
                if (taker != null) Leave(taker, vehicle);
                continue;
            }
            taker ??= Enter(vehicle);
            taker.CountProgress(vehicle, seconds / second_to_capture);
            isDrivenHere |= vehicle.IsLocal;
        }
        _hasBeenChecked = true;
        _takers.RemoveAll(taker => !vehicles.Exists(vehicle => vehicle.PlayerId == taker.PlayerId));
        return isDrivenHere && BaseCapturedValue <= 0;
    }

    internal void ForgetProgress()
    {
        _takers.Clear();
        _hasBeenChecked = false;
    }

    private CapturedPointController Enter(VehicleController vehicle)
    {
        FWDebug.Log("Enter to portal: ", vehicle.PlayerId);
        var taker = new CapturedPointController(vehicle, _hasBeenChecked ? 0 : RoomPropsManager.GetCapturePoints(vehicle.PlayerId));
        _takers.Add(taker);
        return taker;
    }

    private void Leave(CapturedPointController taker, VehicleController vehicle)
    {
        FWDebug.Log("EXIT: ", vehicle.PlayerId);
        taker.Reset();
        _takers.Remove(taker);
    }

    private CapturedPointController? Find(VehicleController vehicle)
    {
        foreach (var taker in _takers)
            if (taker.PlayerId == vehicle.PlayerId) return taker;
        return null;
    }
}
