namespace Fenwaith.Game;

/// <summary>
/// A pad that puts whoever comes onto it somewhere else on the map. Each machine moves its own vehicles; the others see them vanish
/// and appear. Its node carries a volume.
/// </summary>
public sealed class Teleport : Component, IKnown
{
    /// <summary>
    /// Metres from the map's border to the nearest place where somebody may arrive. With 150 all would come into the middle of the
    /// fight.
    /// </summary>
    private const float edgeMap = 70;

    /// <summary>Metres around an arriving vehicle that are empty, and those above it: nobody gets under a bridge or into a tree.</summary>
    private const float Room = 4.5f, RoomAbove = 200;

    /// <summary>Metres from the pad, and a drop that no vehicle feels.</summary>
    private const float LeastJump = 60, Drop = 0.5f;
    private const int MostTries = 100;
    private const float SecondsSeen = 10;

    private static readonly int _things = ~(1 << Layers.Number("Terrain"));

    private readonly List<Collider> _near = [];

    /// <summary>Shown on the pad when somebody leaves.</summary>
    public Template? teleporter_transfer { get; set; }

    public override void VolumeEntered(Collider other)
    {
        if (!VehicleController.IsHarmedThrough(other)) return;
        var vehicle = GameManager.Instance?.GetTankControllerByChild(other.Node);
        if (vehicle is not { IsDestroyed: false, IsLocal: true }) return;
        if (Vector3.Distance(vehicle.Node.Position, Node.Position) > LeastJump) return; // it has left: another part of it was here too
        if (FindPlace() is { } place) MoveTankToPosition(place, vehicle);
        else FWDebug.LogWarning($"{Node.Name} at {Node.Position}: no free place was found.");
    }

    /// <summary>Dry, open ground that can be driven to.</summary>
    internal Vector3? FindPlace()
    {
        if (Terrain.Active is not { } land || AIManager.Instance?.Ways is not { } ways) return null;
        for (var i = 0; i < MostTries; i++)
        {
            var x = Dice.Real(edgeMap, land.Width - edgeMap);
            var z = Dice.Real(edgeMap, land.Length - edgeMap);
            var wanted = new Vector3(x, 0, z);
            var place = ways.Ashore(wanted with { Y = land.HeightAt(wanted) });
            if (Vector3.Distance(place, Node.Position) > LeastJump && IsFree(place) && IsReached(ways, place)) return place;
        }
        return null;
    }

    /// <summary>Without a way that stays out of lava nobody would get off there.</summary>
    private bool IsReached(WayFinder ways, Vector3 place)
    {
        var way = ways.Find(Node.Position, place);
        foreach (var corner in way)
            if (ways.IsLava(corner)) return false;
        return way.Count > 1;
    }

    private bool IsFree(Vector3 place)
    {
        _near.Clear();
        Rays.Around(place + Vector3.UnitY * (Room + Drop), Room, _things, _near);
        return _near.Count == 0 && IsOpen(default) && IsOpen(new(1, 0, 1)) && IsOpen(new(-1, 0, -1));

        bool IsOpen(Vector3 aside) => !Rays.First(place + aside + Vector3.UnitY, Vector3.UnitY, RoomAbove, Layers.Usual, out _);
    }

    private void MoveTankToPosition(Vector3 position, VehicleController vehicle)
    {
        PoolManager.Instance.VehicleIsTeleporting(vehicle);
        if (vehicle.rocketLocking is { lockState: LockState.locked } locking) locking.Unlock();
        if (teleporter_transfer is { } template)
            ObjectFactory.Instance.CreateTempSceneNode(SecondsSeen, template, Node.Position, Node.Rotation);
        GameManager.Instance?.HideOTMInTeleport(vehicle);
        vehicle.ParametersController?.MoveToPosition(position + Vector3.UnitY * Drop, Node.Position);
        EffectManager.Instance?.CreateTransportCompleteEffect(position);
        if (vehicle.ParametersController is RobotParameters robot) robot.ResetActiveColliders();
        vehicle.aiController?.ForgetWay();
    }
}
