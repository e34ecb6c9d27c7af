namespace Fenwaith.Game;

/// <summary>
/// A team's base. Enemies capture it together by staying in it: their progress adds up. A <see cref="CapturedPointController"/> counts the
/// progress of each vehicle, which loses some of it when it is hit, and all of it when it leaves.
/// </summary>
public sealed partial class CtbBase : CtfPortal
{
    private const float CaptureSeconds = 70;

    /// <summary>The base counts as captured if less than this fraction of it is left, because rounding errors add up.</summary>
    private const float RoundingTolerance = 0.001f;
    private const float MarkerHeight = 11;

    private readonly NetworkSession _network = GameNetwork.Session;
    private readonly List<CapturedPointController> _captures = [];

    /// <summary>Whether the vehicles in the base haven't been checked yet. They keep the progress that they made before.</summary>
    private bool _isFirstCheck = true;

    /// <summary>The fraction of the base that isn't captured yet: 1 when nobody is capturing it, 0 when it is captured.</summary>
    public float RemainingFraction
    {
        get
        {
            var remaining = 1f;
            foreach (var capture in _captures) remaining -= capture.Progress;
            return remaining < RoundingTolerance ? 0 : remaining;
        }
    }

    public bool IsUnderAttack => _captures.Count > 0;
    public override float CaptureProgress => 1 - RemainingFraction;
    public override Vector3 MarkerPosition => Node.Position + new Vector3(0, MarkerHeight, 0);

    /// <summary>Whether the base is captured, and a vehicle driven by this client is in it.</summary>
    internal bool IsCapturedByLocalVehicle =>
        RemainingFraction <= 0 && _captures.Exists(static capture => capture.IsReportedHere);

    public bool IsBeingCapturedBy(VehicleController vehicle) => Find(vehicle) != null;

    internal void UpdateCapture(List<VehicleController> vehicles, float seconds)
    {
        foreach (var vehicle in vehicles)
        {
            var capture = Find(vehicle);
            var isCapturing = !vehicle.IsDestroyed && vehicle.Owner.IsTeamA != IsTeamA && Contains(vehicle);
            if (isCapturing)
            {
                capture ??= BeginCapture(vehicle);
                capture.Advance(seconds / CaptureSeconds);
            }
            else if (capture != null) EndCapture(capture);
        }
        _isFirstCheck = false;
        _captures.RemoveAll(capture => !vehicles.Contains(capture.Vehicle));
    }

    /// <summary>Forgets the progress counted by this client, but not the reported progress, from which the next check starts.</summary>
    internal void DiscardProgress()
    {
        _captures.Clear();
        _isFirstCheck = true;
    }

    private CapturedPointController BeginCapture(VehicleController vehicle)
    {
        Log.Info($"Enter to portal:  '{vehicle.PlayerId}'");
        var roomVehicle = _network.GetVehicle(vehicle.PlayerId);
        var initialPercent = _isFirstCheck ? roomVehicle.CapturedPercent : 0;
        var capture = new CapturedPointController(vehicle, roomVehicle, initialPercent);
        _captures.Add(capture);
        return capture;
    }

    private void EndCapture(CapturedPointController capture)
    {
        Log.Info($"EXIT:  '{capture.Vehicle.PlayerId}'");
        capture.Reset();
        _captures.Remove(capture);
    }

    private CapturedPointController? Find(VehicleController vehicle)
    {
        foreach (var capture in _captures)
            if (capture.Vehicle == vehicle) return capture;
        return null;
    }
}
