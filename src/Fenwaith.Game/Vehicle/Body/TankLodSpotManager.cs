namespace Fenwaith.Game;

/// <summary>Hides vehicles that are far from the camera, and determines which enemies the player's team has spotted.</summary>
public sealed class TankLodSpotManager : GameBehaviour, IRegistered, IBattleListener
{
    private List<VehicleController> _vehicles = [];

    public static TankLodSpotManager? Instance => Registry<TankLodSpotManager>.NewestComponent;

    /// <summary>View range of the player's own vehicle, in metres. Enemies within this distance of any teammate are spotted.</summary>
    public int DistanceFromCameraToCullTank { get; private set; } = 300;

    /// <summary>Whether to skip culling the player's own vehicle, because the sniper view already hides it.</summary>
    public bool SkipMyTankCulling { get; set; }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Spotting;
    void IBattleListener.OnVehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    private int SquaredViewRange => DistanceFromCameraToCullTank * DistanceFromCameraToCullTank;
    private static Node? Target => GameManager.Instance?.playerCamera?.Target.OrNull();

    /// <summary>Uses the battle's own list of vehicles instead of a copy, so that the list is always up to date.</summary>
    public void RefreshTankList() => _vehicles = GameManager.Instance?.Vehicles.All ?? [];

    public void SetupViewRange(int viewRange)
    {
        DistanceFromCameraToCullTank = viewRange;
        GameManager.Instance?.VehicleLabels?.MaxDistance = viewRange;
    }

    protected override void UpdateOddFrame()
    {
        if (Target is not { } cameraTarget) return;
        foreach (var vehicle in _vehicles)
            if (!vehicle.IsGone && !(SkipMyTankCulling && vehicle.isMine)) vehicle.Visibility.Update(IsOutOfRange(vehicle, cameraTarget));
    }

    protected override void UpdateEvenFrame()
    {
        if (Target == null) return;
        foreach (var vehicle in _vehicles)
            if (!vehicle.IsGone) vehicle.IsSpotted = !vehicle.IsDestroyed && (!vehicle.IsEnemy || IsSeenByTeam(vehicle));
    }

    /// <summary>
    /// Whether the vehicle is out of view range. Never true on a machine that hosts bots, because bots fight all over the map.
    /// </summary>
    private bool IsOutOfRange(VehicleController vehicle, Node cameraTarget) =>
        !BotHostSettings.Current.IsActive && Vector3.DistanceSquared(vehicle.Node.Position, cameraTarget.Position) >= SquaredViewRange;

    private bool IsSeenByTeam(VehicleController enemy)
    {
        foreach (var teammate in _vehicles)
        {
            if (teammate.IsGone || teammate.IsDestroyed || teammate.IsEnemy) continue;
            if (Vector3.DistanceSquared(enemy.Node.Position, teammate.Node.Position) <= SquaredViewRange) return true;
        }
        return false;
    }
}
