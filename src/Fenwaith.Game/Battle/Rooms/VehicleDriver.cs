using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The client that drives a vehicle, which is its owner in the room. When a bot's driver leaves, another client takes over.
/// </summary>
internal sealed class VehicleDriver(NetView view, VehicleController vehicle, VehicleUpdates updates)
{
    /// <summary>Seconds to wait for a disconnected driver before the master client takes over.</summary>
    private const float TakeOverDelaySeconds = 3;

    private double _ownershipRequestTime;

    /// <summary>Whether this client drives the vehicle.</summary>
    public bool IsLocal { get; private set; } = view.IsLocallyOwned;

    /// <summary>
    /// Lets another client drive the bot if this one leaves. While a bot's host is disconnected, the room's master client drives it.
    /// </summary>
    public void ShareOrReclaimBot()
    {
        if (view.IsLocallyOwned) view.AllowTakeover();
        else view.RequestOwnership(); // after a reconnect, this client takes its bot back
    }

    /// <summary>Starts or stops the bot if this client has taken over the vehicle or handed it to another client.</summary>
    public void Update()
    {
        if (view.IsLocallyOwned == IsLocal) return;
        IsLocal = view.IsLocallyOwned;
        updates.ResetVelocity();
        GameManager.Instance?.Damage.ApplyRoomHitPoints(isNewDriver: IsLocal);
        if (vehicle is { isMine: false, IsDestroyed: false } && vehicle.IsAI != IsLocal) EquipForDriver();
    }

    private void EquipForDriver()
    {
        if (SpawnRecord.Read(view) is not { } record) return;
        var (hitPoints, launcher) = (vehicle.CurrentHP, vehicle.Weapons.SecondaryWeapon);
        var rocketCount = launcher?.Capacity ?? 0;
        vehicle.aiController?.StopBot();
        SpawnRecord.GetLoadout(record).Equip(vehicle, isBot: IsLocal);
        vehicle.CurrentHP = hitPoints;
        launcher?.Capacity = rocketCount;
        if (IsLocal && GameManager.Instance is { IsGameStarted: true }) vehicle.aiController?.StartBot();
    }

    /// <summary>
    /// Requests ownership of a vehicle without a driver, once, if this is the master client. The driver may have left just before the
    /// vehicle arrived on this client, or while this client was disconnected. The server only hands over bots that are still alive.
    /// </summary>
    public void ReplaceIfAway()
    {
        if (view.Owner != null || !GameNetwork.IsMaster) _ownershipRequestTime = Clock.Now + TakeOverDelaySeconds;
        else if (Clock.Now >= _ownershipRequestTime)
        {
            _ownershipRequestTime = double.PositiveInfinity;
            view.RequestOwnership();
        }
    }
}
