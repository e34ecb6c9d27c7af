namespace Fenwaith.Game;

// What the battle does while its connection is lost.
public sealed partial class GameManager
{
    private const int maxReconnect = 10;

    private readonly Dictionary<int, (Vector3 Position, Quaternion Rotation)> _lastPlaces = [];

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

    /// <summary>The vehicles go; the room brings them again.</summary>
    public void RemoveAllJoinedTanks()
    {
        foreach (var tank in _tankControllerList) _lastPlaces[tank.PlayerId] = (tank.Node.Position, tank.Node.Rotation);
        numberOfJoinedTanks = 0;
        ClearTankPools();
        BattleNews.VehiclesChanged(_tankControllerList);
    }

    /// <summary>Puts a vehicle that the room has brought again where it was seen last: the room only knows where it started.</summary>
    public void PutBack(VehicleController tank)
    {
        if (_lastPlaces.TryGetValue(tank.PlayerId, out var place)) tank.Node.Place(place.Position, place.Rotation);
    }

    public void ActivateMyTankAfterReconnecting() => ActivateMyTankMovement();
}
