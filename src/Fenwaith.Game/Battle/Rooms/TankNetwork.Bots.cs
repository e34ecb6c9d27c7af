using Fenwaith.Net;

namespace Fenwaith.Game;

// Bots outlast the player who brought them: while that one is away, the room's master drives them.
public sealed partial class TankNetwork
{
    /// <summary>Seconds in which a player who has lost the connection may be back.</summary>
    private const float HeirWaits = 3;

    private static void BringBot(NetView view)
    {
        if (view.IsOwnedHere) view.Bequeath();
        else view.RequestOwnership(); // back from a lost connection, its bots wait for this machine
    }

    /// <summary>The server gives only bots away.</summary>
    void IRoomListener.PlayerLeft(Player player) => After(HeirWaits, () =>
    {
        if (GameNetwork.IsMaster && _view is { Owner: null } view) view.RequestOwnership();
    });

    /// <summary>The vehicle has come to this machine or has left it for another one.</summary>
    private void ChangeDriver(NetView view)
    {
        _isDrivenHere = view.IsOwnedHere;
        if (tankController is not { isMine: false, IsDestroyed: false } vehicle || vehicle.IsAI == _isDrivenHere || ReadRecord(view) is not { } record) return;
        var (hitPoints, launcher) = (vehicle.CurrentHP, vehicle.GetSecondaryWeapon());
        var rockets = launcher?.Capacity ?? 0;
        vehicle.aiController?.StopPlayer();
        vehicle.SetupSettings(record.TankId, record.WeaponId, isMine: false, record.CurrentTankSettings, record.CurrentWeaponSettings, record.CurrentRocketSettings, isAI: _isDrivenHere);
        vehicle.CurrentHP = hitPoints;
        launcher?.Capacity = rockets;
        if (_isDrivenHere && GameManager.Instance is { IsGameStarted: true }) vehicle.aiController?.StartPlayer();
    }
}
