using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Gives the player control of their vehicle, and adapts their view, controls and statistics when it is destroyed or is back after a
/// reconnect.
/// </summary>
internal sealed class OwnVehicleFate(GameManager battle)
{
    /// <summary>Called when the vehicle has been set up on this client.</summary>
    public void OnArrived(NetView view, VehicleController ownVehicle, bool isReconnecting)
    {
        if (isReconnecting)
            battle.Stats.GetPlayerStats(ownVehicle.PlayerId).Damage = GameNetwork.GetVehicleProperties(ownVehicle.PlayerId).DamageDone;
        UserSettings.Instance.RoomName = GameConfig.JoinedRoomName ?? "";
        battle.PlayerControls.Setup(ownVehicle);
        battle.Gui?.ControlPanel.fireBtnCtr.HideUnneededButtons();
        if (!isReconnecting) return;
        if (!view.IsLocallyOwned) view.RequestOwnership();
        battle.Gui?.ShowChatButton();
        battle.Reconnection.Complete();
        if (ownVehicle.IsDestroyed) ShowWreck(ownVehicle);
        else OnReconnected();
    }

    private void ShowWreck(VehicleController ownVehicle)
    {
        OnDestroyed(ownVehicle);
        battle.Gui?.ControlPanel.Chat.HideButtons();
        battle.Gui?.ShowOnKillSPectate();
        battle.playerCamera?.Spectator.ShowWreck(ownVehicle);
    }

    /// <summary>Called again if the vehicle is already a wreck when the player reconnects.</summary>
    public void OnDestroyed(VehicleController ownVehicle)
    {
        var ownStats = battle.Stats.GetPlayerStats(ownVehicle.PlayerId);
        if (ownStats.TimeAlive == 0) ownStats.TimeAlive = battle.GetGameTimeElapsed();
        BattleDamage.Extinguish(ownVehicle);
        if (battle.View.IsSniperActive) battle.View.DeactivateSniper();
        battle.PlayerControls.Disable();
        battle.View.HideCrosshairs(ownVehicle);
    }

    /// <summary>
    /// Called after a reconnect if the vehicle is still alive for everyone else. Fire or a mine may have destroyed it on this client only,
    /// while the connection was lost.
    /// </summary>
    public void OnReconnected()
    {
        if (!battle.IsGameStarted) return;
        battle.Stats.GetMyPlayerStats().TimeAlive = 0;
        battle.Gui?.GunSights.Show();
        battle.PlayerControls.ReleaseVehicle();
    }
}
