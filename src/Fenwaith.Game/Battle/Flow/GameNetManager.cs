using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Brings this machine's vehicles into the room, agrees on the start and comes back after a lost connection.</summary>
public sealed partial class GameNetManager : Component
{
    private static GameNetManager? instance;

    static GameNetManager() => GameHost.Fresh += static () => instance = null;

    /// <summary>None outside battles.</summary>
    public static GameNetManager? Instance => instance.OrNone() ?? (instance = Scenes.Find<GameNetManager>("GameManager"));
    public static bool IsReady => instance.OrNone() != null;

    /// <summary>A lost connection is taken up again.</summary>
    public bool IsReconnectingAvailable { get; set; } = true;
    public bool IsReconnecting { get; set; }

    /// <summary>On a bot host: whether it still plays for anybody.</summary>
    public bool IsAnyHumanPlayerInGame => !MenuAiManager.IsActiveAI || GameNetwork.Client.Room is { Others.Count: > 0 };

    public override void Created() => instance = this;

    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) GameNetwork.InstantiateTank(player, startPos.Position, startPos.Rotation);
    }

    public void ReconnectGame() => StillToCome.Tell(nameof(GameNetManager));
    public void LeaveTheGame() => StillToCome.Tell(nameof(GameNetManager));

    public void CallRPC_SendCTBInfo(string message) => CallOthers("RPC_SendCTBInfo", message);
    public void CallRPC_SendChatCommand(int command) => CallOthers("RPC_SendChatCommand", command);

    private static void CallOthers(string method, Value argument) => StillToCome.Tell(nameof(GameNetManager), method);
}
