using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Sends and receives remote calls between players in the main menu.</summary>
public sealed partial class ChatManager
{
    /// <summary>Id of the network view that transmits these calls. It has to be the same on all clients.</summary>
    private const int LobbyViewId = 1;

    /// <summary>Rate limit for incoming calls. Nobody who plays normally reaches it.</summary>
    private const double MaxCallsPerSecond = 5;

    private NetView? _netView;
    private int _receivedCallCount;

    private void CreateNetView()
    {
        _netView = Client.AddSceneView(LobbyViewId);
        _netView.AddBehaviour(this);
    }

    /// <summary>
    /// Sends a remote call to its receivers. Players who aren't in the lobby room don't receive it. They get the same information from the
    /// server when they return.
    /// </summary>
    /// <param name="receiverNick">Nick of the receiver, if neither the type of the call nor its text determines who that is.</param>
    public void Call(LobbyCall lobbyCall, string text, string receiverNick = "")
    {
        if (!IsInLobbyRoom || lobbyCall.RequiresChatAccess && !ChatBanController.CanUseChat) return;
        if (lobbyCall.Target == CallTarget.Everybody) _netView?.CallOthers(nameof(Hear), lobbyCall.Name, text);
        else
        {
            foreach (var nick in lobbyCall.GetReceivers(text, receiverNick))
                if (GetTargetPlayer(nick) is { } player) _netView?.CallPlayer(player, nameof(Hear), lobbyCall.Name, text);
        }
    }

    /// <summary>Sends a remote call that has the player's own nick as its first field.</summary>
    internal static void CallWithOwnNick(LobbyCall lobbyCall, params IEnumerable<string> otherFields) =>
        Instance?.Call(lobbyCall, Records.Join(lobbyCall.Separator, [OwnName, .. otherFields]));

    /// <summary>Receives all remote calls from other players, so that there is a single place where the caller is checked.</summary>
    [RemoteCall(MaxCallsPerSecond = MaxCallsPerSecond)]
    private void Hear(string name, string text, CallInfo info)
    {
        if (!IsLive || !IsInLobbyRoom) return;
        if (info.Sender?.Name is not { } caller || LobbyCalls.Find(name) is not { } call) return;
        FWDebug.Log($"RPC used count: {++_receivedCallCount}; Message: {name} from {caller}");
        if (!call.IsAllowed(caller, text)) FWDebug.Log($"{caller} may not call {name}.");
        else RequestController.HandleCall(call, text, caller);
    }
}
