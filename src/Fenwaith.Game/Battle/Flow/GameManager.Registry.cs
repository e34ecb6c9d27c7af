namespace Fenwaith.Game;

// All vehicles of the battle in the order in which they joined. They can be found by root node, player and network id.
public sealed partial class GameManager
{
    private readonly List<VehicleController> _tankControllerList = [];
    private readonly Dictionary<Node, VehicleController> _tankControllerHash = [];
    private readonly Dictionary<Node, TankNetwork> _tankNetworkHash = [];
    private readonly Dictionary<int, Node> _playerId2TransformHash = [], _netId2TransformHash = [];

    public void AddTankToPools(VehicleController? tankController)
    {
        if (tankController == null)
        {
            FWDebug.LogError("tankController == null");
            return;
        }
        var root = tankController.Node;
        _tankControllerHash.TryAdd(root, tankController);
        if (!_tankControllerList.Contains(tankController)) _tankControllerList.Add(tankController);
        _playerId2TransformHash.TryAdd(tankController.PlayerId, root);
        if (root.Get<TankNetwork>() is not { } tankNetwork)
        {
            FWDebug.LogError("tankNetwork == null");
            return;
        }
        _tankNetworkHash[root] = tankNetwork;
        if (!GameNetwork.IsOfflineGame) _netId2TransformHash[tankNetwork.NetId] = root;
    }

    /// <summary>
    /// All vehicles of the battle. Callers must not modify the list. It isn't returned as an interface, because enumerating an interface
    /// every frame would allocate memory.
    /// </summary>
    public List<VehicleController> GetAllTankControllers() => _tankControllerList;

    public VehicleController? GetTankControllerkByTransform(Node? root) =>
        root == null ? null : _tankControllerHash.GetValueOrDefault(root);

    public TankNetwork? GetTankNetworkByTransform(Node root) => _tankNetworkHash.GetValueOrDefault(root);
    public Node? GetTankTransformByNetId(int netId) => FindNode(_netId2TransformHash, netId);
    public Node? GetTankTransformByPlayerId(int playerId) => FindNode(_playerId2TransformHash, playerId);

    public VehicleController? GetTankControllerByPlayerId(int playerId) =>
        GetTankControllerkByTransform(GetTankTransformByPlayerId(playerId));

    public VehicleController? GetTankControllerByNetId(int netId) => GetTankControllerkByTransform(GetTankTransformByNetId(netId));
    public int ResolvePlayerIdByNetId(int netId) => GetTankControllerByNetId(netId)?.PlayerId ?? 0;
    public string GetNickNameByPlayerId(int playerId) => GetTankControllerByPlayerId(playerId)?.NickName ?? "";

    /// <summary>Finds the root node of the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public Node? ResolveTankTransformByChild(Node? child)
    {
        while (child != null && !_tankControllerHash.ContainsKey(child)) child = child.Parent;
        return child;
    }

    /// <summary>Finds the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public VehicleController? GetTankControllerByChild(Node? child) =>
        GetTankControllerkByTransform(ResolveTankTransformByChild(child));

    public bool IsTransformPartOfTank(Node? child) => ResolveTankTransformByChild(child) != null;

    public List<VehicleController> GetLiveTank() => _tankControllerList.FindAll(static vehicle => !vehicle.IsDestroyed);

    public List<VehicleController> GetEnemyLiveTank() =>
        _tankControllerList.FindAll(static vehicle => vehicle.IsEnemy && !vehicle.IsDestroyed);

    /// <summary>The vehicles that a spectator can watch: the player's own vehicle and all living teammates.</summary>
    public List<VehicleController> GetMyTankAndAllLiveFriends() => _tankControllerList.FindAll(static vehicle =>
    {
        if (!vehicle.isMine && (vehicle.IsEnemy || vehicle.IsDestroyed)) return false;
        if (vehicle.CameraTarget != null) return true;
        FWDebug.Log("CamraTarget not found!!!");
        return false;
    });

    public bool AreAIsDestroyed() => _tankControllerList.TrueForAll(static vehicle => !vehicle.IsAI || vehicle.IsDestroyed);

    public void ClearTankPools()
    {
        _tankControllerList.Clear();
        _tankControllerHash.Clear();
        _tankNetworkHash.Clear();
        _playerId2TransformHash.Clear();
        _netId2TransformHash.Clear();
    }

    private static Node? FindNode(Dictionary<int, Node> roots, int id)
    {
        if (roots.TryGetValue(id, out var root)) return root;
        FWDebug.LogWarning("Invalid tankTransformHash key: ", id);
        return null;
    }
}
