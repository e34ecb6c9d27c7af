namespace Fenwaith.Game;

/// <summary>All vehicles of a battle, in the order in which they joined.</summary>
public sealed class BattleVehicles
{
    private readonly Dictionary<Node, VehicleController> _vehiclesByRoot = [];

    /// <summary>Only this class modifies the list. It isn't an interface, because enumerating one would allocate memory.</summary>
    public List<VehicleController> All { get; } = [];

    /// <summary>Whether hidden vehicles may use a single collider instead of one for each part, which takes less time.</summary>
    public bool MayUseSimpleColliders { get; set; }

    /// <summary>The player's vehicle. Null until it has arrived, and for a bot host, whose vehicles are all driven by bots.</summary>
    public VehicleController? Own
    {
        // Cached, because it is needed many times per frame. Searched again once the cached vehicle no longer exists.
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
        if (_vehiclesByRoot.TryAdd(vehicle.Node, vehicle)) All.Add(vehicle);
        if (vehicle.Network == null) Log.Error("tankNetwork == null");
    }

    public void Clear()
    {
        All.Clear();
        _vehiclesByRoot.Clear();
    }

    public void AllowSimpleColliders()
    {
        if (MayUseSimpleColliders) return;
        MayUseSimpleColliders = true;
        RefreshColliders();
    }

    public void RefreshColliders()
    {
        foreach (var vehicle in All) vehicle.Visibility.RefreshCollider();
    }

    /// <summary>Finds a vehicle by its root node. Null if the vehicle isn't in the battle.</summary>
    public VehicleController? Find(Node? root) => root == null ? null : _vehiclesByRoot.GetValueOrDefault(root);

    /// <summary>Finds the vehicle to which a node belongs. Null if it belongs to none.</summary>
    public VehicleController? FindByPart(Node? part)
    {
        for (var node = part; node != null; node = node.Parent)
            if (_vehiclesByRoot.TryGetValue(node, out var vehicle)) return vehicle;
        return null;
    }

    public bool HasVehicleOf(int playerId) => TryFindByPlayerId(playerId) != null;

    /// <summary>Finds a player's vehicle. If there is none, it logs a warning.</summary>
    public VehicleController? FindByPlayerId(int playerId)
    {
        var vehicle = TryFindByPlayerId(playerId);
        if (vehicle == null) WarnAboutUnknownId(playerId);
        return vehicle;
    }

    private VehicleController? TryFindByPlayerId(int playerId)
    {
        foreach (var vehicle in All)
            if (vehicle.PlayerId == playerId) return vehicle;
        return null;
    }

    /// <summary>Finds the vehicle with a network id, which is the same on all clients. If there is none, it logs a warning.</summary>
    public VehicleController? FindByNetId(int netId)
    {
        foreach (var vehicle in All)
            if (vehicle.Network?.NetId == netId) return vehicle;
        WarnAboutUnknownId(netId);
        return null;
    }

    public VehicleController? FindOwn() => All.Find(static vehicle => vehicle.IsMine);

    public List<VehicleController> FindLiving() => All.FindAll(static vehicle => !vehicle.IsDestroyed);

    public List<VehicleController> FindLivingEnemies() =>
        All.FindAll(static vehicle => vehicle.IsEnemy && !vehicle.IsDestroyed);

    /// <summary>Finds the vehicles that the camera may follow: the player's own, even as a wreck, and living teammates.</summary>
    public List<VehicleController> FindWatchable() => All.FindAll(static vehicle =>
    {
        var isLivingTeammate = !vehicle.IsEnemy && !vehicle.IsDestroyed;
        if (!vehicle.IsMine && !isLivingTeammate) return false;
        if (vehicle.CameraTarget != null) return true;
        Log.Info("CamraTarget not found!!!");
        return false;
    });

    public bool AreAllBotsDestroyed() => All.TrueForAll(static vehicle => !vehicle.IsLocalBot || vehicle.IsDestroyed);

    private static void WarnAboutUnknownId(int id) => Log.Warn($"Invalid tankTransformHash key:  '{id}'");
}
