using Fenwaith.Net;

namespace Fenwaith.Game;

// Bots stay in the battle when their host leaves. While the host is disconnected, the room's master client drives them.
public sealed partial class TankNetwork
{
    /// <summary>Seconds to wait for a disconnected driver before the master client takes over.</summary>
    private const float TakeOverDelaySeconds = 3;

    private double _ownershipRequestTime;

    private static void ShareOrReclaimBot(NetView view)
    {
        if (view.IsLocallyOwned) view.AllowTakeover();
        else view.RequestOwnership(); // after a reconnect, this client takes its bot back
    }

    /// <summary>
    /// Requests ownership of a vehicle without a driver, once, if this is the master client. The driver may have left just before the
    /// vehicle arrived on this client, or while this client was disconnected. The server only hands over bots that are still alive.
    /// </summary>
    private void TakeOverAbandonedVehicle(NetView view)
    {
        if (view.Owner != null || !GameNetwork.IsMaster) _ownershipRequestTime = Clock.Now + TakeOverDelaySeconds;
        else if (Clock.Now >= _ownershipRequestTime)
        {
            _ownershipRequestTime = double.PositiveInfinity;
            view.RequestOwnership();
        }
    }

    /// <summary>Called when this client has taken over the vehicle or handed it to another client.</summary>
    private void ChangeDriver(NetView view)
    {
        _isLocal = view.IsLocallyOwned;
        _motion.ResetVelocity(); // the velocity is unknown until the new driver sends an update
        ApplyRoomHitPoints();
        if (tankController is not { isMine: false, IsDestroyed: false } vehicle || vehicle.IsAI == _isLocal) return;
        if (ReadRecord(view) is not { } record) return;
        var (hitPoints, launcher) = (vehicle.CurrentHP, vehicle.GetSecondaryWeapon());
        var rocketCount = launcher?.Capacity ?? 0;
        vehicle.aiController?.StopPlayer();
        Equip(vehicle, record, isMine: false, isAI: _isLocal);
        vehicle.CurrentHP = hitPoints;
        launcher?.Capacity = rocketCount;
        if (_isLocal && GameManager.Instance is { IsGameStarted: true }) vehicle.aiController?.StartPlayer();
    }

    /// <summary>
    /// Corrects the hit points of all vehicles when a bot gets a new driver. The previous driver may have applied hits by the bot that no
    /// longer count.
    /// </summary>
    private void ApplyRoomHitPoints()
    {
        foreach (var vehicle in Battle?.GetAllTankControllers() ?? [])
        {
            var roomHitPoints = RoomPropsManager.Instance?.GetHPTankFromRoomProp(vehicle.PlayerId) ?? 0;
            if (roomHitPoints <= 0 || vehicle.IsDestroyed) continue;
            if (roomHitPoints < vehicle.CurrentHP || !_isLocal) vehicle.CurrentHP = roomHitPoints;
        }
    }
}
