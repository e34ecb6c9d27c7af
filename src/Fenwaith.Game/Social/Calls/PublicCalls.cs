namespace Fenwaith.Game;

/// <summary>Handles lobby calls to everybody in the main menu.</summary>
internal sealed class PublicCalls(
    PublicChat chat, PlayerActivity activity, Platoon platoon, OffensiveWords offensiveWords, CallVerifier verifier)
{
    /// <summary>Players whom the server has confirmed as moderators.</summary>
    private readonly HashSet<string> _moderators = [];

    public Dictionary<LobbyCall, CallHandler> CreateHandlers() => new()
    {
        [LobbyCalls.PublicMessageSent] = (_, _) => chat.MayHaveNewMessages = true,
        [LobbyCalls.WordForbidden] = (caller, fields) => AddForbiddenWord(caller, word: fields.GetField(0)),
        [LobbyCalls.GameClosed] = (caller, _) =>
        {
            activity.OnGameClosed(caller);
            platoon.OnPlayerLeft(caller);
        },
    };

    public void Clear() => _moderators.Clear();

    /// <summary>Forbids a word. Only moderators can leave a notification with this code, which confirms their first request.</summary>
    private void AddForbiddenWord(string caller, string word)
    {
        if (_moderators.Contains(caller)) offensiveWords.Add(word);
        else verifier.Verify(caller, NoteCodes.FromServerToPlayer, _ =>
        {
            _moderators.Add(caller);
            offensiveWords.Add(word);
        });
    }
}
