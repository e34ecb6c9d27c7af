namespace Fenwaith.Game;

// All vehicles of the battle in the order in which they joined. They can be found by root node, player and network id.
public sealed partial class GameManager
{
    private readonly List<VehicleController> _allVehicles = [];
    private readonly Dictionary<Node, VehicleController> _vehiclesByNode = [];
    private readonly Dictionary<Node, TankNetwork> _networksByNode = [];
    private readonly Dictionary<int, Node> _nodesByPlayerId = [], _nodesByNetId = [];

    public void AddTankToPools(VehicleController? tankController)
    {
        if (tankController == null)
        {
            FWDebug.LogError("tankController == null");
            return;
        }
        var root = tankController.Node;
        _vehiclesByNode.TryAdd(root, tankController);
        if (!_allVehicles.Contains(tankController)) _allVehicles.Add(tankController);
        _nodesByPlayerId.TryAdd(tankController.PlayerId, root);
        if (root.Get<TankNetwork>() is not { } tankNetwork)
        {
            FWDebug.LogError("tankNetwork == null");
            return;
        }
        _networksByNode[root] = tankNetwork;
        if (!GameNetwork.IsOfflineGame) _nodesByNetId[tankNetwork.NetId] = root;
    }

    /// <summary>
    /// All vehicles of the battle. Callers must not modify the list. It isn't returned as an interface, because enumerating an interface
    /// every frame would allocate memory.
    /// </summary>
    public List<VehicleController> GetAllTankControllers() => _allVehicles;

    public VehicleController? GetTankControllerkByTransform(Node? root) =>
        root == null ? null : _vehiclesByNode.GetValueOrDefault(root);

    public TankNetwork? GetTankNetworkByTransform(Node root) => _networksByNode.GetValueOrDefault(root);
    public Node? GetTankTransformByNetId(int netId) => FindNode(_nodesByNetId, netId);
    public Node? GetTankTransformByPlayerId(int playerId) => FindNode(_nodesByPlayerId, playerId);

    public VehicleController? GetTankControllerByPlayerId(int playerId) =>
        GetTankControllerkByTransform(GetTankTransformByPlayerId(playerId));

    public VehicleController? GetTankControllerByNetId(int netId) => GetTankControllerkByTransform(GetTankTransformByNetId(netId));
    public int ResolvePlayerIdByNetId(int netId) => GetTankControllerByNetId(netId)?.PlayerId ?? 0;
    public string GetNickNameByPlayerId(int playerId) => GetTankControllerByPlayerId(playerId)?.NickName ?? "";

    /// <summary>Finds the root node of the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public Node? ResolveTankTransformByChild(Node? child)
    {
        while (child != null && !_vehiclesByNode.ContainsKey(child)) child = child.Parent;
        return child;
    }

    /// <summary>Finds the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public VehicleController? FindVehicleByPart(Node? child) =>
        GetTankControllerkByTransform(ResolveTankTransformByChild(child));

    public bool IsTransformPartOfTank(Node? child) => ResolveTankTransformByChild(child) != null;

    public List<VehicleController> GetLiveTank() => _allVehicles.FindAll(static vehicle => !vehicle.IsDestroyed);

    public List<VehicleController> GetEnemyLiveTank() =>
        _allVehicles.FindAll(static vehicle => vehicle.IsEnemy && !vehicle.IsDestroyed);

    /// <summary>The vehicles that a spectator can watch: the player's own vehicle and all living teammates.</summary>
    public List<VehicleController> GetMyTankAndAllLiveFriends() => _allVehicles.FindAll(static vehicle =>
    {
        if (!vehicle.isMine && (vehicle.IsEnemy || vehicle.IsDestroyed)) return false;
        if (vehicle.CameraTarget != null) return true;
        FWDebug.Log("CamraTarget not found!!!");
        return false;
    });

    public bool AreAIsDestroyed() => _allVehicles.TrueForAll(static vehicle => !vehicle.IsAI || vehicle.IsDestroyed);

    public void ClearTankPools()
    {
        _allVehicles.Clear();
        _vehiclesByNode.Clear();
        _networksByNode.Clear();
        _nodesByPlayerId.Clear();
        _nodesByNetId.Clear();
    }

    private static Node? FindNode(Dictionary<int, Node> rootNodes, int id)
    {
        if (rootNodes.TryGetValue(id, out var root)) return root;
        FWDebug.LogWarning("Invalid tankTransformHash key: ", id);
        return null;
    }
}
