using Fenwaith.Net;

namespace Fenwaith.Game;

// Bots outlast the player who brought them: while that one is away, the room's master drives them.
public sealed partial class TankNetwork
{
    /// <summary>Seconds in which a player who has lost the connection may be back.</summary>
    private const float HeirWaits = 3;

    private double _asksAt;

    private static void BringBot(NetView view)
    {
        if (view.IsOwnedHere) view.Bequeath();
        else view.RequestOwnership(); // back from a lost connection, its bots wait for this machine
    }

    /// <summary>
    /// Whoever is the room's master asks once for each vehicle that nobody drives, however it came to that: its driver has left just
    /// before it came here, or while this machine was away. The server gives only bots, and no wrecks.
    /// </summary>
    private void TakeOverWhenLeft(NetView view)
    {
        if (view.Owner != null || !GameNetwork.IsMaster) _asksAt = Clock.Now + HeirWaits;
        else if (Clock.Now >= _asksAt)
        {
            _asksAt = double.PositiveInfinity;
            view.RequestOwnership();
        }
    }

    /// <summary>The vehicle has come to this machine or has left it for another one.</summary>
    private void ChangeDriver(NetView view)
    {
        _isDrivenHere = view.IsOwnedHere;
        _motion.Halt(); // nothing has come yet that tells how it drives on
        TakeRoomsHitPoints();
        if (tankController is not { isMine: false, IsDestroyed: false } vehicle || vehicle.IsAI == _isDrivenHere) return;
        if (ReadRecord(view) is not { } record) return;
        var (hitPoints, launcher) = (vehicle.CurrentHP, vehicle.GetSecondaryWeapon());
        var rockets = launcher?.Capacity ?? 0;
        vehicle.aiController?.StopPlayer();
        Equip(vehicle, record, isMine: false, isAI: _isDrivenHere);
        vehicle.CurrentHP = hitPoints;
        launcher?.Capacity = rockets;
        if (_isDrivenHere && GameManager.Instance is { IsGameStarted: true }) vehicle.aiController?.StartPlayer();
    }

    /// <summary>
    /// What a bot has hit and suffered while it changed hands, only the room knows: until its former driver hears of that, he sees hits that
    /// count for nobody. Others that are still on their way there come back as news of the room.
    /// </summary>
    private void TakeRoomsHitPoints()
    {
        foreach (var vehicle in Battle?.GetAllTankControllers() ?? [])
        {
            var told = RoomPropsManager.Instance?.GetHPTankFromRoomProp(vehicle.PlayerId) ?? 0;
            if (told > 0 && !vehicle.IsDestroyed && (told < vehicle.CurrentHP || !_isDrivenHere)) vehicle.CurrentHP = told;
        }
    }
}
