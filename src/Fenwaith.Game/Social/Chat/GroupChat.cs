namespace Fenwaith.Game;

/// <summary>A chat between several players. The server stores all messages, this client only the newest ones.</summary>
internal sealed class GroupChat
{
    private readonly List<ChatMessage> _messages = [];

    /// <summary>Whether the server has sent the chat's messages at least once.</summary>
    public bool IsLoaded { get; private set; }

    /// <summary>Id of the newest message from the server, or 0 if there is none yet.</summary>
    public int LastId { get; private set; }

    /// <summary>The chat's messages, oldest first. Excludes messages from blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    public void Add(ChatMessage message)
    {
        _messages.Add(message);
        RemoveOldest();
    }

    /// <returns>Only the messages that weren't in the chat yet, because two replies from the server may contain the same ones.</returns>
    public List<ChatLine> AddMessages(IReadOnlyList<ChatLine> answer)
    {
        // Before the first reply from the server, the chat only contains messages that the player has just written. Older messages from the
        // server are inserted before them.
        var place = LastId == 0 ? 0 : _messages.Count;
        var fresh = answer.Where(line => line.Id > LastId).ToList();
        foreach (var line in fresh)
        {
            // The first reply can't contain an unconfirmed message. If one has the same text, it was written earlier.
            var own = _messages.FindIndex(said =>
                said.IsEchoPending && (IsLoaded || !said.IsUnconfirmed)
                && said.Login == line.Nick && said.Content == line.Text);
            if (own < 0)
            {
                // Messages are sorted by time, so a message that is inserted before another one gets the same time.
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

    /// <summary>
    /// Removes the oldest messages if there are too many. Messages from blocked players are removed first, so that they don't displace
    /// others.
    /// </summary>
    private void RemoveOldest()
    {
        var surplus = Math.Max(0, _messages.Count - StaticIdentifiers.MaxMessages);
        _messages.RemoveAll(message => surplus > 0 && !UserRelations.CheckBlacklist(message.Login) && surplus-- > 0);
        _messages.RemoveRange(0, surplus);
    }
}
