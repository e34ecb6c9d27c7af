namespace Fenwaith.Game;

/// <summary>Fetches the messages of the player's teammate in the platoon. Each reply contains only one of them.</summary>
internal sealed class TeammateMessages(ServerRequests requests)
{
    private Routine? _fetching;

    /// <summary>The player who may have sent more messages. Null once a reply was empty.</summary>
    private string? _nextSender;

    /// <param name="onMessage">Called for each new message with the sender and the text.</param>
    public void Fetch(string teammate, Action<string, string> onMessage)
    {
        _nextSender = teammate;
        var isFetching = _fetching is { IsFinished: false };
        if (!isFetching) _fetching = requests.Begin(FetchAll(onMessage));
    }

    private IEnumerator<Wait> FetchAll(Action<string, string> onMessage)
    {
        while (_nextSender is { } sender)
        {
            _nextSender = null;
            yield return Wait.ForOperation(requests.Send(Endpoints.GetPlatoonChatMessage, new() { { "fromnick", sender } }, reply =>
            {
                if (reply == "") return;
                _nextSender ??= sender;
                onMessage(sender, reply);
            }));
        }
    }
}
