namespace Fenwaith.Game;

/// <summary>Hides vehicles that are far from the camera, and says which enemies the own side has spotted.</summary>
public sealed class TankLodSpotManager : GameBehaviour, IKnown, IBattleListener
{
    private List<VehicleController> _vehicles = [];

    public static TankLodSpotManager? Instance => Known<TankLodSpotManager>.One;

    /// <summary>The view range of the own vehicle, in metres; the own side spots enemies as far.</summary>
    public int DistanceFromCameraToCullTank { get; private set; } = 300;

    /// <summary>While the player looks through the sniper's sight.</summary>
    public bool SkipMyTankCulling { get; set; }

    BattleTurn IBattleListener.Turn => BattleTurn.Spotting;
    void IBattleListener.VehiclesChanged(List<VehicleController> vehicles) => RefreshTankList();

    private int SquareRange => DistanceFromCameraToCullTank * DistanceFromCameraToCullTank;
    private static Node? Target => GameManager.Instance?.playerCamera?.Target.OrNone();

    /// <summary>Takes the battle's own list, so that it never grows old.</summary>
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
            if (!vehicle.IsGone) vehicle.IsSpotted = !vehicle.IsDestroyed && (!vehicle.IsEnemy || IsSeen(vehicle));
    }

    /// <summary>Beyond the player's view. For a bot host nothing is: its bots fight all over the map.</summary>
    private bool IsFar(VehicleController vehicle, Node centre) =>
        !MenuAiManager.IsActiveAI && Vector3.DistanceSquared(vehicle.Node.Position, centre.Position) >= SquareRange;

    private bool IsSeen(VehicleController enemy)
    {
        foreach (var friend in _vehicles)
        {
            if (friend.IsGone || friend.IsDestroyed || friend.IsEnemy) continue;
            if (Vector3.DistanceSquared(enemy.Node.Position, friend.Node.Position) <= SquareRange) return true;
        }
        return false;
    }
}
