namespace Fenwaith.Game;

/// <summary>
/// All vehicles of a battle in the order in which they joined. They can be found by root node, by player and by network id.
/// </summary>
internal sealed class BattleVehicles
{
    private readonly Dictionary<Node, VehicleController> _vehiclesByRoot = [];
    private readonly Dictionary<Node, TankNetwork> _networksByRoot = [];
    private readonly Dictionary<int, Node> _rootsByPlayerId = [], _rootsByNetId = [];

    /// <summary>
    /// All vehicles. Only this class may modify the list. It isn't returned as an interface, because enumerating an interface every frame
    /// would allocate memory.
    /// </summary>
    public List<VehicleController> All { get; } = [];

    /// <summary>The player's vehicle. Null for a bot host, and until the vehicle has arrived.</summary>
    public VehicleController? Own
    {
        get => field.OrNull() ?? (field = FindOwn());
        set;
    }

    public void Add(VehicleController? vehicle)
    {
        if (vehicle == null)
        {
            Log.Error("tankController == null");
            return;
        }
        var root = vehicle.Node;
        _vehiclesByRoot.TryAdd(root, vehicle);
        if (!All.Contains(vehicle)) All.Add(vehicle);
        _rootsByPlayerId.TryAdd(vehicle.PlayerId, root);
        if (root.Get<TankNetwork>() is not { } tankNetwork)
        {
            Log.Error("tankNetwork == null");
            return;
        }
        _networksByRoot[root] = tankNetwork;
        if (!GameNetwork.IsOfflineGame) _rootsByNetId[tankNetwork.NetId] = root;
    }

    public void Clear()
    {
        All.Clear();
        _vehiclesByRoot.Clear();
        _networksByRoot.Clear();
        _rootsByPlayerId.Clear();
        _rootsByNetId.Clear();
    }

    public bool HasVehicleOf(int playerId) => _rootsByPlayerId.ContainsKey(playerId);
    public VehicleController? Find(Node? root) => root == null ? null : _vehiclesByRoot.GetValueOrDefault(root);
    public TankNetwork? FindNetwork(Node root) => _networksByRoot.GetValueOrDefault(root);
    public Node? FindRootByPlayerId(int playerId) => FindRoot(_rootsByPlayerId, playerId);
    public Node? FindRootByNetId(int netId) => FindRoot(_rootsByNetId, netId);

    /// <summary>Finds the root node of the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public Node? FindRootOfPart(Node? part)
    {
        while (part != null && !_vehiclesByRoot.ContainsKey(part)) part = part.Parent;
        return part;
    }

    /// <summary>
    /// Finds the player's vehicle. One that the player drives takes precedence over one that is marked as theirs but driven by a bot.
    /// </summary>
    public VehicleController? FindOwn()
    {
        VehicleController? bot = null;
        foreach (var vehicle in All)
        {
            if (!vehicle.isMine) continue;
            if (!vehicle.IsAI) return vehicle;
            bot ??= vehicle;
        }
        return bot;
    }

    /// <summary>The vehicles that a spectator can watch: the player's own vehicle and all living teammates.</summary>
    public List<VehicleController> FindWatchable() => All.FindAll(static vehicle =>
    {
        if (!vehicle.isMine && (vehicle.IsEnemy || vehicle.IsDestroyed)) return false;
        if (vehicle.CameraTarget != null) return true;
        Log.Info("CamraTarget not found!!!");
        return false;
    });

    private static Node? FindRoot(Dictionary<int, Node> roots, int id)
    {
        if (roots.TryGetValue(id, out var root)) return root;
        Log.Warn($"Invalid tankTransformHash key:  '{id}'");
        return null;
    }
}
