using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Spawns this client's vehicles, agrees with the other clients on the start time, and reconnects after a lost connection.
/// </summary>
public sealed partial class GameNetManager : Component, IRegistered, IRoomListener
{
    private GameManager? gameManager;

    /// <summary>The network manager of the current battle. Null outside battles.</summary>
    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>Whether any players are left to fight this bot host's bots. Always true on a player's client.</summary>
    public bool IsAnyHumanPlayerInGame => !MenuAiManager.IsActiveAI || GameNetwork.Client.Room is { OtherPlayers.Count: > 0 };

    public override void OnStarted()
    {
        IsReconnectingAvailable = !MenuAiManager.IsActiveAI;
        gameManager = GameManager.Instance;
        if (GameNetwork.IsOfflineGame) return;
        if (GameNetwork.Client.Room == null)
        {
            gameManager?.HandleDisconnection();
            return;
        }
        ReadStartTime(GameNetwork.Client.Room.Properties);
        if (GameConfig.Player.ID != 0 && !SpawnOwnVehicle()) return;
        Begin(SpawnBots());
        Begin(SpawnAbandonedBots());
    }

    public override void OnLateFrame() => GameNetwork.Client.SendStates();

    private bool SpawnOwnVehicle()
    {
        var player = GameConfig.Player;
        if (ResolveStartPos(player.IsTeamA, player.OrderInTeam) is not { } startPosition) return false;
        gameManager?.playerCamera?.SetPositionByStartPos(startPosition);
        CreateNetTank(player, startPosition);
        return true;
    }

    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) GameNetwork.InstantiateTank(player, startPos.Position, startPos.Rotation);
    }

    private Node? ResolveStartPos(bool isTeamA, int orderInTeam)
    {
        if (StartPositions.Instance is { } startPositions)
        {
            startPositions.Setup(GameNetwork.GetRoomMapStartPositionsGroup());
            if (startPositions.GetPositionForPlayer(isTeamA, orderInTeam) is { } startPosition) return startPosition;
            FWDebug.LogWarning($"Trying resolve SPARE start position for {isTeamA}, {orderInTeam}");
            if (startPositions.GetSparePositionForPlayer(isTeamA) is { } sparePosition) return sparePosition;
        }
        FWDebug.LogError($"Cannot resolve start position for {isTeamA}, {orderInTeam}");
        gameManager?.HandleFatalError();
        return null;
    }

    public void CallRPC_SendChatCommand(int commandId) => CallOthers(nameof(TankNetwork.RPC_SendChatCommand), commandId);

    /// <summary>
    /// The network object used to send calls to other clients: the player's vehicle or, if there is none, any object that this client owns.
    /// </summary>
    private static NetView? CallerView => GameNetwork.IsOfflineGame
        ? null
        : TankNetwork.MyNetworkView ?? GameNetwork.Client.Objects.FirstOrDefault(static view => view.IsLocallyOwned);

    private static void CallOthers(string method, Value argument) => CallerView?.CallOthers(method, argument);
}
