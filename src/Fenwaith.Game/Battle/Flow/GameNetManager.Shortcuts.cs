namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class GameNetManager
{
    public double GameStartTime => StartTime.Seconds;
    public bool IsGameStartCountDownActivated => StartTime.IsKnown;
    public void SetGameStartTime(double gameStartTime) => StartTime.Set(gameStartTime);
    public float GetStartCountDown() => StartTime.SecondsLeft;
    public bool ShouldBeGameStarted() => StartTime.HasCome;
    public float GetGameTimeElapsed() => StartTime.ElapsedSeconds;
    public void ReconnectGame() => gameManager?.Reconnection.Connect();

    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) VehicleSpawner.Spawn(player, startPos);
    }
}
