namespace Fenwaith.Game;

/// <summary>Adapts the player's view, controls and statistics when their vehicle is destroyed, or is back after a reconnect.</summary>
internal sealed class OwnVehicleFate(GameManager battle)
{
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
