using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Handles a remote call.</summary>
/// <param name="caller">The caller's nick. It comes from the room server, so it can be trusted, unlike names in the fields.</param>
internal delegate void CallHandler(string caller, string[] fields);

/// <summary>Passes remote calls from other players in the main menu on to the part of the game that handles them.</summary>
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

    /// <summary>Handles a remote call, after the caller's right to send it has been checked.</summary>
    public void Handle(LobbyCall lobbyCall, string text, string caller)
    {
        // Blocked players get a reply to these calls too. Otherwise, they would keep waiting for a platoon that no longer exists.
        var mustBeHandled = lobbyCall == LobbyCalls.IamActualInPlatoonChat || lobbyCall == LobbyCalls.CheckPlatoon;
        if (lobbyCall.IsPersonal && !mustBeHandled && _contacts.IsBlocked(caller)) return;
        if (_handlers.TryGetValue(lobbyCall, out var handler)) handler(caller, Records.Split(text, lobbyCall.Separator));
    }

    [ContentCheck]
    internal static IEnumerable<string> FindUnhandledCalls() => LobbyCalls.All
        .Where(static call => !Social.CallHandler._handlers.ContainsKey(call))
        .Select(static call => $"No game does anything when it hears {call.Name}: add that to {nameof(Social.CallHandler)}.");
}

internal static class CallFields
{
    /// <summary>Returns a field of a remote call, or an empty text if the caller has left it out.</summary>
    public static string GetField(this string[] fields, int index) => fields.ElementAtOrDefault(index) ?? "";
}
