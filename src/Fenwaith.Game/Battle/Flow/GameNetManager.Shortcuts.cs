namespace Fenwaith.Game;

// Members that only pass calls on. New code calls the class that does the work.
public sealed partial class GameNetManager
{
    private BattleStartTime? StartTime => _battle?.StartTime;
    public double GameStartTime => StartTime?.Seconds ?? 0;
    public bool IsGameStartCountDownActivated => StartTime is { IsKnown: true };
    public void SetGameStartTime(double gameStartTime) => StartTime?.Set(gameStartTime);
    public float GetStartCountDown() => StartTime?.SecondsLeft ?? 0;
    public bool ShouldBeGameStarted() => StartTime is { HasCome: true };
    public float GetGameTimeElapsed() => StartTime?.ElapsedSeconds ?? 0;
    public bool IsReconnecting => _battle is { Phase.IsReconnecting: true };
    public void ReconnectGame() => _battle?.Reconnection.Connect();
    public void CallRPC_SendChatCommand(int commandId) => TankNetwork.SendChatCommand(_network, commandId);

    /// <summary>Whether any players are left to fight this bot host's bots. Always true on a player's client.</summary>
    public bool IsAnyHumanPlayerInGame => IsReconnectingAvailable || _network.Room is { OtherPlayers.Count: > 0 };

    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) VehicleSpawner.Spawn(_network, player, startPos.Position, startPos.Rotation);
    }
}
