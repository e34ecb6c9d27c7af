using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Remote calls between players in the menu.</summary>
public sealed partial class ChatManager
{
    /// <summary>Network id of the view that transmits the calls. It has to be the same on all clients.</summary>
    private const int LobbyViewId = 1;

    /// <summary>Rate limit, higher than what a player can reach by hand.</summary>
    private const double MaxCallsPerSecond = 5;

    private NetView? _view;
    private int _receivedCalls;

    private void CreateView()
    {
        _view = Client.AddSceneView(LobbyViewId);
        _view.Add(this);
    }

    /// <summary>
    /// Sends a call to its receivers. Players who aren't in the lobby room miss it, and find the information on the server when they
    /// return.
    /// </summary>
    /// <param name="chosen">The receiver's nick, if neither the call nor its text determines who that is.</param>
    public void Call(LobbyCall call, string text, string chosen = "")
    {
        if (!IsInLobbyRoom || call.RequiresChatAccess && !ChatBanController.CanUseChat) return;
        if (call.Target == CallTarget.Everybody) _view?.Call(nameof(Hear), call.Name, text);
        else
        {
            foreach (var nick in call.GetReceivers(text, chosen))
                if (GetTargetPlayer(nick) is { } player) _view?.CallPlayer(player, nameof(Hear), call.Name, text);
        }
    }

    /// <summary>Sends a call whose first field is the player's own nick.</summary>
    internal static void CallSigned(LobbyCall call, params IEnumerable<string> more) =>
        Instance?.Call(call, Records.Join(call.Separator, [OwnName, .. more]));

    /// <summary>Receives all calls, so that the caller is checked in a single place.</summary>
    [RemoteCall(MaxPerSecond = MaxCallsPerSecond)]
    private void Hear(string name, string text, CallInfo info)
    {
        if (!IsLive || !IsInLobbyRoom) return;
        if (info.Sender?.Name is not { } caller || LobbyCalls.Find(name) is not { } call) return;
        FWDebug.Log($"RPC used count: {++_receivedCalls}; Message: {name} from {caller}");
        if (!call.IsAllowed(caller, text)) FWDebug.Log($"{caller} may not call {name}.");
        else RequestController.HandleCall(call, text, caller);
    }
}
