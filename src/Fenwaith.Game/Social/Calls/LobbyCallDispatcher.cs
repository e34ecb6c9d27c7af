namespace Fenwaith.Game;

/// <summary>Passes lobby calls from other players in the main menu on to the part of the game that handles them.</summary>
internal sealed class LobbyCallDispatcher
{
    private readonly Contacts _contacts;
    private readonly Dictionary<LobbyCall, CallHandler> _handlers = [];

    public LobbyCallDispatcher(Contacts contacts, params ReadOnlySpan<Dictionary<LobbyCall, CallHandler>> handlerGroups)
    {
        _contacts = contacts;
        foreach (var handlers in handlerGroups)
            foreach (var (lobbyCall, handler) in handlers) _handlers.Add(lobbyCall, handler);
    }

    /// <summary>Handles a lobby call, after the caller's right to send it has been checked.</summary>
    public void Dispatch(LobbyCall lobbyCall, string text, string caller)
    {
        if (lobbyCall.IsIgnoredFromBlocked && _contacts.IsBlocked(caller)) return;
        if (_handlers.TryGetValue(lobbyCall, out var handler)) handler(caller, Records.Split(text, lobbyCall.Separator));
    }

    [ContentCheck]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !Social.Instance.CallDispatcher._handlers.ContainsKey(call))
        .Select(static call => $"There is no handler for the lobby call {call.Name}: add one.");
}

/// <param name="caller">The caller's nick. It comes from the room server, so it can be trusted, unlike names in the fields.</param>
/// <param name="fields">The parts of the call's text. Many calls begin with the caller's nick.</param>
internal delegate void CallHandler(string caller, string[] fields);

internal static class CallFields
{
    /// <summary>Returns a field of a lobby call, or an empty text if the caller has left it out.</summary>
    public static string GetField(this string[] fields, int index) => fields.ElementAtOrDefault(index) ?? "";
}
