namespace Fenwaith.Game;

/// <summary>Adapts the player's view, controls and statistics when their vehicle arrives, is destroyed, or comes back.</summary>
internal sealed class OwnVehicleChanges(
    NetworkSession network, BattlePhase phase, GameStats stats, BattleDamage damage, PlayerControls controls, PlayerView view,
    UserSettings profile)
{
    public void OnArrived(NetView networkView, VehicleController ownVehicle)
    {
        var isReconnecting = phase.IsReconnecting;
        var playerId = ownVehicle.PlayerId;
        if (isReconnecting) stats.GetPlayerStats(playerId).Damage = network.GetVehicle(playerId).DamageDone;
        profile.RoomName = network.Roster.RoomName ?? "";
        controls.Setup(ownVehicle);
        view.Gui?.ControlPanel.WeaponButtons.Fire.HideUnneededButtons();
        if (!isReconnecting) return;
        if (!networkView.IsLocallyOwned) networkView.RequestOwnership();
        view.Gui?.ShowChatButton();
        phase.EndReconnecting();
        if (ownVehicle.IsDestroyed) ShowWreck(ownVehicle);
        else OnReconnected();
    }

    private void ShowWreck(VehicleController ownVehicle)
    {
        OnDestroyed(ownVehicle);
        view.Gui?.ControlPanel.Chat.HideButtonAndList();
        view.Gui?.StartSpectating(ownVehicle);
        view.Camera?.Spectator.ShowWreck(ownVehicle);
    }

    /// <summary>Called again if the vehicle is already a wreck when the player reconnects.</summary>
    public void OnDestroyed(VehicleController ownVehicle)
    {
        var ownStats = stats.GetPlayerStats(ownVehicle.PlayerId);
        if (ownStats.TimeAlive == 0) ownStats.TimeAlive = phase.ElapsedSeconds;
        damage.Extinguish(ownVehicle);
        if (view.IsSniperActive) view.DeactivateSniper();
        controls.Disable();
        view.StopAiming(ownVehicle);
    }

    /// <summary>Called if the vehicle is alive in the room, even if it was destroyed here while the connection was lost.</summary>
    public void OnReconnected()
    {
        if (!phase.HasStarted) return;
        stats.GetMyPlayerStats().TimeAlive = 0;
        view.Gui?.GunSights.Show();
        controls.EnableAndReleaseVehicle();
    }
}
