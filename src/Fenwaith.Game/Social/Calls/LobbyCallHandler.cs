namespace Fenwaith.Game;

/// <summary>Handles a lobby call.</summary>
/// <param name="caller">The caller's nick. It comes from the room server, so it can be trusted, unlike names in the fields.</param>
/// <param name="fields">The parts of the call's text. Many calls begin with the caller's nick.</param>
internal delegate void CallHandler(string caller, string[] fields);

/// <summary>Passes lobby calls from other players in the main menu on to the part of the game that handles them.</summary>
internal sealed class LobbyCallHandler
{
    private readonly Contacts _contacts;
    private readonly Dictionary<LobbyCall, CallHandler> _handlers = [];

    /// <param name="handlerGroups">The handlers for all types of calls.</param>
    public LobbyCallHandler(Contacts contacts, params ReadOnlySpan<Dictionary<LobbyCall, CallHandler>> handlerGroups)
    {
        _contacts = contacts;
        foreach (var handlers in handlerGroups)
            foreach (var (lobbyCall, handler) in handlers) _handlers.Add(lobbyCall, handler);
    }

    /// <summary>Handles a lobby call, after the caller's right to send it has been checked.</summary>
    public void Handle(LobbyCall lobbyCall, string text, string caller)
    {
        if (lobbyCall.IsIgnoredFromBlocked && _contacts.IsBlocked(caller)) return;
        if (_handlers.TryGetValue(lobbyCall, out var handler)) handler(caller, Records.Split(text, lobbyCall.Separator));
    }

    [ContentCheck]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !Social.Instance.CallHandler._handlers.ContainsKey(call))
        .Select(static call => $"No game does anything when it receives {call.Name}: add a handler.");
}

internal static class CallFields
{
    /// <summary>Returns a field of a lobby call, or an empty text if the caller has left it out.</summary>
    public static string GetField(this string[] fields, int index) => fields.ElementAtOrDefault(index) ?? "";
}

/// <summary>Checks that a lobby call is genuine: the caller must have left a notification on the server.</summary>
internal sealed class CallVerifier(Messenger messenger, CallLimiter limiter)
{
    /// <param name="onVerified">Called with the text of the notification.</param>
    public void Verify(string caller, string notificationCode, Action<string> onVerified) => limiter.RunNowOrSkip(
        LimitedRequest.CreateVerification(notificationCode),
        () => messenger.Server?.Inbox.FetchInvitation(caller, notificationCode, onVerified),
        caller);
}

/// <summary>Sends and receives lobby calls, which are remote calls between players in the lobby room.</summary>
internal sealed class LobbyCallLink(
    LobbyMember lobby, LobbyCallHandler handler, Func<TrustedPlayers> getTrustedPlayers, ChatBan ban)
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

    /// <inheritdoc cref="LobbyMember.Call"/>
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
        else handler.Handle(call, text, caller);
    }
}
