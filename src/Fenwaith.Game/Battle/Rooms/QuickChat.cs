namespace Fenwaith.Game;

/// <summary>The quick chat messages of a battle. A vehicle carries them, which shows who sent them.</summary>
internal sealed class QuickChat
{
    private const double MaxMessagesPerSecond = 2; // above what any player needs

    /// <summary>Sends a message through the player's vehicle or, without one, any object of this client.</summary>
    public static void Send(NetworkSession network, int messageId)
    {
        if (network.IsOffline) return;
        var view = TankNetwork.MyNetworkView
            ?? network.Client.Objects.FirstOrDefault(static view => view.IsLocallyOwned);
        view?.CallOthers(nameof(RPC_SendChatCommand), messageId);
    }

    [RemoteCall(MaxCallsPerSecond = MaxMessagesPerSecond)]
    private void RPC_SendChatCommand(int messageId, CallInfo info)
    {
        if (!GameManager.IsReady || GameManager.Instance is not { } battle) return;
        if (ChatBoardManager.Instance is not { } chatBoard) return;
        var senderId = battle.Vehicles.FindByNetId(info.View.Id)?.PlayerId ?? 0;
        chatBoard.ReceiveChatMessage(senderId, messageId);
    }
}
