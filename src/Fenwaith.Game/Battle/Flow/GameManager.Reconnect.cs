namespace Fenwaith.Game;

// What the battle does while its connection is lost.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    /// <summary>Attempts in a row.</summary>
    internal int countReconnect { get; set; }

    public void NetIsLostTryToReconnect()
    {
        if (_net == null) return;
        if (countReconnect > maxReconnect)
        {
            GameQuited = true;
            WindowManager.HideWindowGameReconnect();
            AppManager.LoadMenuScene();
            return;
        }
        countReconnect++;
        FWDebug.Log("NetIsLostTryToReconnect");
        WindowManager.ShowWindowGameReconnect(); // also when the room was found and lost again
        if (_net.IsReconnecting) After(1, _net.ReconnectGame);
        else _net.ReconnectGame();
    }

    /// <summary>The vehicles have gone; the room brings them again.</summary>
    public void RemoveAllJoinedTanks()
    {
        numberOfJoinedTanks = 0;
        ClearTankPools();
        TellOfNewVehicles();
    }

    public void ActivateMyTankAfterReconnecting() => ActivateMyTankMovement();

    /// <summary>To all that keep a list of their own.</summary>
    private void TellOfNewVehicles()
    {
        TankLodSpotManager.Instance?.RefreshTankList();
        HudMiniMap.Instance?.RefreshTankList();
        otmManager?.RefreshTankList();
    }
}
