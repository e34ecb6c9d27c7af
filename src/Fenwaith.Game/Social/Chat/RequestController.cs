namespace Fenwaith.Game;

/// <summary>What other players want: private talks, platoons, clans and wars.</summary>
public static class RequestController
{
    /// <summary>A call that has come and is believed.</summary>
    internal static void Take(LobbyCall call, string text, string caller) => StillToCome.Tell(nameof(RequestController), call.Name);
}
