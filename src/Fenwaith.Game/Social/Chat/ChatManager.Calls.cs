using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>What players in the menu call to each other.</summary>
public sealed partial class ChatManager
{
    /// <summary>The same in all games.</summary>
    private const int LobbyView = 1;

    /// <summary>Above what anybody does by hand.</summary>
    private const double MostCallsPerSecond = 5;

    private NetView? _view;
    private int _callsTaken;

    private void PlaceView()
    {
        _view = Client.PlaceView(LobbyView);
        _view.Add(this);
    }

    /// <summary>Calls whom the call is for. Who is not in the room misses it, and finds the rest on the server when he comes.</summary>
    /// <param name="chosen">The nick of the one who shall hear it, where neither call nor text say that.</param>
    public void Call(LobbyCall call, string text, string chosen = "")
    {
        if (!IsInLobbyRoom || call.IsTalk && !ChatBanController.CanUseChat) return;
        if (call.To == CallTo.Everybody) _view?.Call(nameof(Hear), call.Name, text);
        else
        {
            foreach (var nick in call.Receivers(text, chosen))
                if (GetTargetPlayer(nick) is { } player) _view?.CallOne(player, nameof(Hear), call.Name, text);
        }
    }

    /// <summary>Calls with the own name before all else.</summary>
    internal static void CallSigned(LobbyCall call, params IEnumerable<string> more) =>
        Instance?.Call(call, Records.Join(call.Separator, [OwnName, .. more]));

    /// <summary>All calls come in here, so that no handler has to ask who the caller really is.</summary>
    [RemoteCall(MostPerSecond = MostCallsPerSecond)]
    private void Hear(string name, string text, CallInfo info)
    {
        if (!IsLive || !IsInLobbyRoom) return;
        if (info.Sender?.Name is not { } caller || LobbyCalls.Find(name) is not { } call) return;
        FWDebug.Log($"RPC used count: {++_callsTaken}; Message: {name} from {caller}");
        if (!call.IsBelieved(caller, text)) FWDebug.Log($"{caller} may not call {name}.");
        else RequestController.Take(call, text, caller);
    }
}
