namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class AIController
{
    /// <summary>Deviation of the next shot in metres, which is decided at random for each shot.</summary>
    public float ScatteringOfShotting => Vision.Accuracy.ChooseShotDeviation();

    public AIGoal? goal => Pursuit.Goal;
    public AIState? ActiveState => Pursuit.ActiveState;
    public void SetGoal(AIGoal? goal) => Pursuit.SetGoal(goal);
    public void GoToState<T>() where T : AIState, new() => Pursuit.GoToState<T>();
    public VehicleController? VisibleTank => Vision.Target;
    public Vector3 pathTo => Driver.Destination;
    public bool IsSituationTrue(AISituation situation) => Situation.Is(situation);
    public void SetCommand(AIAction action) => _actions.Perform(action);
    public void DoCommand(AICommand command) => Commands.Begin(command);
    public T? GetActiveCommand<T>() where T : AICommand => Commands.Find<T>();
    public void HitMe(VehicleController shooter) => Vision.OnHit(shooter);
    public bool CheckVisibility(VehicleController enemyVehicle, out Vector3 visiblePoint) =>
        new LineOfSight(this).CanSeeRandomPoint(enemyVehicle, out visiblePoint);

    public void AddProximity(VehicleController vehicle) => NearbyVehicles.Add(vehicle);
    public void ClearProximity() => NearbyVehicles.Clear();
    public bool InProximity(VehicleController vehicle) => NearbyVehicles.Contains(vehicle);
    public int GetProximityCount() => NearbyVehicles.Count;
    public VehicleController GetProximity(int index) => NearbyVehicles[index];
}
