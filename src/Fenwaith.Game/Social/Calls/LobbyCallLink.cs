namespace Fenwaith.Game;

/// <summary>Sends and receives lobby calls, which are remote calls between players in the lobby room.</summary>
internal sealed class LobbyCallLink(
    LobbyMember lobby, LobbyCallDispatcher dispatcher, Func<TrustedPlayers> getTrustedPlayers, ChatBan ban)
{
    /// <summary>Id of the network view that transmits these calls. It has to be the same on all clients.</summary>
    private const int LobbyViewId = 1;

    /// <summary>Rate limit for incoming calls. Nobody who plays normally reaches it.</summary>
    private const double MaxCallsPerSecond = 5;

    private NetView? _netView;
    private int _receivedCallCount;

    public void Connect(RoomClient client)
    {
        _netView = client.AddSceneView(LobbyViewId);
        _netView.AddBehaviour(this);
    }

    public void Call(LobbyCall lobbyCall, string text, string receiverNick)
    {
        var isBanned = lobbyCall.RequiresChatAccess && !ban.CanUseChat;
        if (lobby.IsOffline || isBanned) return;
        if (lobbyCall.Target == CallTarget.Everybody)
        {
            _netView?.CallOthers(nameof(Hear), lobbyCall.Name, text);
            return;
        }
        foreach (var nick in lobbyCall.GetReceivers(text, receiverNick, getTrustedPlayers()))
            if (LobbyRoom.Find(nick) is { } player) _netView?.CallPlayer(player, nameof(Hear), lobbyCall.Name, text);
    }

    /// <summary>Receives all lobby calls from other players, so that there is a single place where the caller is checked.</summary>
    [RemoteCall(MaxCallsPerSecond = MaxCallsPerSecond)]
    private void Hear(string name, string text, CallInfo info)
    {
        if (!lobby.IsLive || lobby.IsOffline) return;
        if (info.Sender?.Name is not { } caller || LobbyCalls.Find(name) is not { } call) return;
        Log.Info($"RPC used count: {++_receivedCallCount}; Message: {name} from {caller}");
        if (!call.IsAllowed(caller, text, getTrustedPlayers())) Log.Info($"{caller} may not call {name}.");
        else dispatcher.Dispatch(call, text, caller);
    }
}
