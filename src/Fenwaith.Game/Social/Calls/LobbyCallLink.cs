using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends and receives lobby calls between players in the lobby room.</summary>
internal sealed class LobbyCallLink
{
    /// <summary>Id of the network view that transmits these calls. It has to be the same on all clients.</summary>
    private const int LobbyViewId = 1;

    /// <summary>Rate limit for incoming calls. Nobody who plays normally reaches it.</summary>
    private const double MaxCallsPerSecond = 5;

    private readonly ChatManager _lobby;
    private readonly LobbyCallHandler _handler;
    private readonly Func<TrustedPlayers> _getTrustedPlayers;
    private readonly ChatBan _ban;
    private readonly NetView _netView;
    private int _receivedCallCount;

    public LobbyCallLink(
        ChatManager lobby, RoomClient client, LobbyCallHandler handler, Func<TrustedPlayers> getTrustedPlayers, ChatBan ban)
    {
        _lobby = lobby;
        _handler = handler;
        _getTrustedPlayers = getTrustedPlayers;
        _ban = ban;
        _netView = client.AddSceneView(LobbyViewId);
        _netView.AddBehaviour(this);
    }

    /// <inheritdoc cref="ChatManager.Call"/>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick)
    {
        if (_lobby.IsOffline || lobbyCall.RequiresChatAccess && !_ban.CanUseChat) return;
        if (lobbyCall.Target == CallTarget.Everybody)
        {
            _netView.CallOthers(nameof(Hear), lobbyCall.Name, text);
            return;
        }
        foreach (var nick in lobbyCall.GetReceivers(text, receiverNick, _getTrustedPlayers()))
            if (LobbyRoom.Find(nick) is { } player) _netView.CallPlayer(player, nameof(Hear), lobbyCall.Name, text);
    }

    /// <summary>Receives all lobby calls from other players, so that there is a single place where the caller is checked.</summary>
    [RemoteCall(MaxCallsPerSecond = MaxCallsPerSecond)]
    private void Hear(string name, string text, CallInfo info)
    {
        if (!_lobby.IsLive || _lobby.IsOffline) return;
        if (info.Sender?.Name is not { } caller || LobbyCalls.Find(name) is not { } call) return;
        Log.Info($"RPC used count: {++_receivedCallCount}; Message: {name} from {caller}");
        if (!call.IsAllowed(caller, text, _getTrustedPlayers())) Log.Info($"{caller} may not call {name}.");
        else _handler.Handle(call, text, caller);
    }
}
