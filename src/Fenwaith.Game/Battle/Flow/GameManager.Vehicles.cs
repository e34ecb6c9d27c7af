namespace Fenwaith.Game;

// Finds and damages the vehicles of the battle, on behalf of other classes. BattleVehicles and BattleDamage do the work.
public sealed partial class GameManager
{
    /// <summary>Seconds until the debris of a destroyed vehicle is removed.</summary>
    public float defaultTimeToDestroyTempObject { get; set; } = 10;

    /// <summary>Whether hidden vehicles may use a single collider instead of one for each part.</summary>
    public bool IsCanTurnCullOn { get; set; }

    /// <summary>All vehicles of the battle. Callers must not modify the list.</summary>
    public List<VehicleController> GetAllTankControllers() => _vehicles.All;
    public List<VehicleController> GetLiveTank() => _vehicles.All.FindAll(static vehicle => !vehicle.IsDestroyed);

    public List<VehicleController> GetEnemyLiveTank() =>
        _vehicles.All.FindAll(static vehicle => vehicle.IsEnemy && !vehicle.IsDestroyed);

    /// <summary>The vehicles that a spectator can watch: the player's own vehicle and all living teammates.</summary>
    public List<VehicleController> GetMyTankAndAllLiveFriends() => _vehicles.FindWatchable();
    public bool AreAIsDestroyed() => _vehicles.All.TrueForAll(static vehicle => !vehicle.IsAI || vehicle.IsDestroyed);

    public void AddTankToPools(VehicleController? tankController) => _vehicles.Add(tankController);
    public void ClearTankPools() => _vehicles.Clear();

    public VehicleController? GetTankControllerkByTransform(Node? root) => _vehicles.Find(root);
    public TankNetwork? GetTankNetworkByTransform(Node root) => _vehicles.FindNetwork(root);
    public Node? GetTankTransformByNetId(int netId) => _vehicles.FindRootByNetId(netId);
    public Node? GetTankTransformByPlayerId(int playerId) => _vehicles.FindRootByPlayerId(playerId);
    public VehicleController? GetTankControllerByPlayerId(int playerId) => _vehicles.Find(_vehicles.FindRootByPlayerId(playerId));
    public VehicleController? GetTankControllerByNetId(int netId) => _vehicles.Find(_vehicles.FindRootByNetId(netId));
    public int ResolvePlayerIdByNetId(int netId) => GetTankControllerByNetId(netId)?.PlayerId ?? 0;
    public string GetNickNameByPlayerId(int playerId) => GetTankControllerByPlayerId(playerId)?.NickName ?? "";

    /// <summary>Finds the root node of the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public Node? ResolveTankTransformByChild(Node? child) => _vehicles.FindRootOfPart(child);

    /// <summary>Finds the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public VehicleController? FindVehicleByPart(Node? child) => _vehicles.Find(_vehicles.FindRootOfPart(child));
    public bool IsTransformPartOfTank(Node? child) => _vehicles.FindRootOfPart(child) != null;

    public void RefreshAllCullCollider()
    {
        foreach (var vehicle in _vehicles.All) vehicle.Visibility.RefreshCollider();
    }

    /// <summary>Applies a hit by a vehicle that this client simulates, and notifies the other clients.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool LocalTankHitTank(VehicleController localVehicle, VehicleController hitVehicle, int hitDamage, bool isEngineHit) =>
        _damage.HitByLocalVehicle(localVehicle, hitVehicle, hitDamage, isEngineHit);

    /// <summary>Applies a hit. The shooter's client has already determined the damage.</summary>
    /// <returns>Whether the target is destroyed.</returns>
    public bool HitTankByHP(Node targetNode, int hitDamage, Node shooterNode) => _damage.Hit(targetNode, hitDamage, shooterNode);

    public bool HitTankByMagma(VehicleController tankController, int hitDamage) =>
        _damage.HitByHazard(tankController, hitDamage, DamageKind.Magma);

    public bool HitTankByMine(VehicleController tankController, int hitDamage) =>
        _damage.HitByHazard(tankController, hitDamage, DamageKind.Mine);

    public bool TankBurning(VehicleController tankController, int hitDamage) =>
        _damage.HitByHazard(tankController, hitDamage, DamageKind.Fire);

    public void DestroyTank(Node vehicleNode, VehicleController enemyTankController, Node? shooterNode) =>
        enemyTankController.Explode(shooterNode);

    /// <summary>Extinguishes a burning vehicle on all clients.</summary>
    public void StopBurning(VehicleController tankController)
    {
        if (GameNetwork.IsOfflineGame) tankController.EngineFire.Stop();
        else RoomPropsManager.Instance?.StopBurning(tankController);
    }

    /// <summary>Called when a vehicle has just been destroyed, on this client or another one.</summary>
    /// <param name="shooterNode">The vehicle that fired the last shot. For magma, fire and mines, this is the destroyed vehicle itself, and
    /// nobody gets the kill.</param>
    internal void OnVehicleDestroyed(VehicleController vehicle, Node? shooterNode)
    {
        if (_vehicles.Find(vehicle.Node) == null) return; // the vehicle was already a wreck when it arrived on this client
        var shooter = _vehicles.Find(shooterNode);
        if (shooter == vehicle) shooter = null;
        if (vehicle.isMine) OnOwnVehicleDestroyed(vehicle);
        UpdateScoreAndResolveGameResult();
        LeaveWhenHostIsIdle();
        BattleEvents.NotifyVehicleDestroyed(vehicle);
        Begin(_damage.ConfirmKill(vehicle, shooter));
    }

    /// <summary>Starts damaging a vehicle that has entered a hazard such as magma.</summary>
    public void AddVehicleToDamaged(
        VehicleController tankController, int minDamage, int maxDamage, float middleTierFactor, float highTierFactor, float delaySeconds) =>
        tankController.HazardDamage ??= new(tankController)
        {
            MinDamage = minDamage,
            MaxDamage = maxDamage,
            MiddleCoef = middleTierFactor,
            VeteranCoef = highTierFactor,
            DamageDelayInSecond = delaySeconds,
        };

    public void RemoveVehicleFromDamaged(VehicleController tankController) => tankController.HazardDamage = null;
}
