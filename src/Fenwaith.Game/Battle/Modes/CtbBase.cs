namespace Fenwaith.Game;

/// <summary>
/// A side's base. Enemies wear it down for as long as they stay in it. Hits take back some of what they have done, and who leaves or is
/// destroyed gives all of it back.
/// </summary>
public sealed class CtbBase : CtfPortal
{
    /// <summary>For one vehicle alone.</summary>
    private const float second_to_capture = 70;

    /// <summary>What is left below this is no more than the sum of small shares gets wrong.</summary>
    private const float Nothing = 0.001f;
    private const float MarkHeight = 11;

    private readonly List<CapturedPointController> _takers = [];

    /// <summary>Who already stands here at the first look has begun before. Later ones begin anew, whatever they tell.</summary>
    private bool _isWatched;

    /// <summary>1 for a whole base, 0 for a fallen one.</summary>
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
    public override float Taken => 1 - BaseCapturedValue;
    public override Vector3 MarkPlace => Node.Position + new Vector3(0, MarkHeight, 0);

    public bool IsTakenBy(VehicleController vehicle) => Find(vehicle) != null;

    /// <returns>Whether it has fallen to a vehicle that is driven here.</returns>
    internal bool Step(List<VehicleController> vehicles, float seconds)
    {
        var isDrivenHere = false;
        foreach (var vehicle in vehicles)
        {
            var taker = Find(vehicle);
            if (vehicle.IsDestroyed || vehicle.isTeamA == IsTeamA || !Holds(vehicle))
            {
                if (taker != null) Leave(taker, vehicle);
                continue;
            }
            taker ??= Enter(vehicle);
            taker.Look(vehicle, seconds / second_to_capture);
            isDrivenHere |= vehicle.IsLocal;
        }
        _isWatched = true;
        _takers.RemoveAll(taker => !vehicles.Exists(vehicle => vehicle.PlayerId == taker.PlayerId));
        return isDrivenHere && BaseCapturedValue <= 0;
    }

    internal void LookAway()
    {
        _takers.Clear();
        _isWatched = false;
    }

    private CapturedPointController Enter(VehicleController vehicle)
    {
        FWDebug.Log("Enter to portal: ", vehicle.PlayerId);
        var taker = new CapturedPointController(vehicle, _isWatched ? 0 : RoomPropsManager.GetCapturePoints(vehicle.PlayerId));
        _takers.Add(taker);
        return taker;
    }

    private void Leave(CapturedPointController taker, VehicleController vehicle)
    {
        FWDebug.Log("EXIT: ", vehicle.PlayerId);
        taker.GiveBack();
        _takers.Remove(taker);
    }

    private CapturedPointController? Find(VehicleController vehicle)
    {
        foreach (var taker in _takers)
            if (taker.PlayerId == vehicle.PlayerId) return taker;
        return null;
    }
}
