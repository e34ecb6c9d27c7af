namespace Fenwaith.Game;

/// <summary>A chat between several players. The server stores all messages, and this client only the newest.</summary>
internal sealed class GroupChat
{
    private readonly List<ChatMessage> _messages = [];

    /// <summary>Whether the server has answered at least once.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Id of the newest message from the server; 0 before the first one.</summary>
    public int LastId { get; private set; }

    /// <summary>Oldest first, without messages from blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    public void Add(ChatMessage message)
    {
        _messages.Add(message);
        RemoveOldest();
    }

    /// <returns>The messages that are new. Two replies may contain the same ones.</returns>
    public List<ChatLine> AddMessages(IReadOnlyList<ChatLine> answer)
    {
        // Until the first message arrives from the server, there are only messages that the player has just written. Those from the server
        // are older, so they go first, unless they follow the player's own in the reply.
        var place = LastId == 0 ? 0 : _messages.Count;
        var fresh = answer.Where(line => line.Id > LastId).ToList();
        foreach (var line in fresh)
        {
            // The first answer can't contain a message that is still unconfirmed: one with the same text is from an earlier day.
            var own = _messages.FindIndex(said =>
                said.IsEchoPending && (IsLoaded || !said.IsUnconfirmed) && said.Login == line.Nick && said.Content == line.Text);
            if (own < 0)
            {
                // Messages are sorted by time, so one that is inserted before the player's own gets the same time.
                var at = place < _messages.Count ? _messages[place].ReceivedAt : Clock.Now;
                _messages.Insert(place++, new(line.Nick, line.Text) { ReceivedAt = at });
            }
            else
            {
                (_messages[own].IsEchoPending, _messages[own].IsUnconfirmed) = (false, false);
                place = Math.Max(place, own + 1);
            }
        }
        IsLoaded = true;
        RemoveOldest();
        if (fresh.Count > 0) LastId = fresh[^1].Id;
        return fresh;
    }

    /// <summary>Removes the oldest messages, starting with those from blocked players, so that these don't push out others.</summary>
    private void RemoveOldest()
    {
        var surplus = Math.Max(0, _messages.Count - StaticIdentifiers.MaxMessages);
        _messages.RemoveAll(message => surplus > 0 && !UserRelations.CheckBlacklist(message.Login) && surplus-- > 0);
        _messages.RemoveRange(0, surplus);
    }
}
