namespace Fenwaith.Game;

/// <summary>Hides vehicles that are far from the camera, and determines which enemies the player's team has spotted.</summary>
public sealed class TankLodSpotManager : GameBehaviour, IRegistered, IBattleListener
{
    private List<VehicleController> _vehicles = [];

    public static TankLodSpotManager? Instance => Registry<TankLodSpotManager>.Newest;

    /// <summary>View range of the player's own vehicle, in metres. Enemies within this distance of any teammate are spotted.</summary>
    public int DistanceFromCameraToCullTank { get; private set; } = 300;

    /// <summary>Whether to skip culling the player's own vehicle, because the sniper view already hides it.</summary>
    public bool SkipMyTankCulling { get; set; }

    ListenerOrder IBattleListener.EventOrder => ListenerOrder.Spotting;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    private int SquareRange => DistanceFromCameraToCullTank * DistanceFromCameraToCullTank;
    private static Node? Target => GameManager.Instance?.playerCamera?.Target.OrNull();

    /// <summary>Uses the battle's own list of vehicles instead of a copy, so that the list is always up to date.</summary>
    public void RefreshTankList() => _vehicles = GameManager.Instance?.GetAllTankControllers() ?? [];

    public void SetupViewRange(int tankViewRange)
    {
        DistanceFromCameraToCullTank = tankViewRange;
        GameManager.Instance?.otmManager?.SetsqrCameraDistanceToCull(tankViewRange);
    }

    protected override void UpdateOddFrame()
    {
        if (Target is not { } centre) return;
        foreach (var vehicle in _vehicles)
            if (!vehicle.IsGone && !(SkipMyTankCulling && vehicle.isMine)) vehicle.Cull(IsFar(vehicle, centre));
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
    private bool IsFar(VehicleController vehicle, Node centre) =>
        !MenuAiManager.IsActiveAI && Vector3.DistanceSquared(vehicle.Node.Position, centre.Position) >= SquareRange;

    private bool IsSeenByTeam(VehicleController enemy)
    {
        foreach (var friend in _vehicles)
        {
            if (friend.IsGone || friend.IsDestroyed || friend.IsEnemy) continue;
            if (Vector3.DistanceSquared(enemy.Node.Position, friend.Node.Position) <= SquareRange) return true;
        }
        return false;
    }
}
