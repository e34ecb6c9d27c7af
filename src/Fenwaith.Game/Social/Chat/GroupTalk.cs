namespace Fenwaith.Game;

/// <summary>What several players say to each other. The server has all lines; the newest of them are here.</summary>
internal sealed class GroupTalk
{
    private readonly List<ChatMessage> _messages = [];

    /// <summary>The server, at least once.</summary>
    public bool HasAnswered { get; private set; }

    /// <summary>The newest line that the server has given out; 0 before the first one.</summary>
    public int Last { get; private set; }

    /// <summary>The oldest first, without those of blocked players.</summary>
    public IEnumerable<ChatMessage> Messages => _messages.Where(static message => UserRelations.CheckBlacklist(message.Login));

    public void Add(ChatMessage message)
    {
        _messages.Add(message);
        Shorten();
    }

    /// <returns>What is new: two answers may hold the same line.</returns>
    public List<ChatLine> Take(IReadOnlyList<ChatLine> answer)
    {
        // What the player has said here is newer than the first one, unless that has it too.
        var place = Last == 0 ? 0 : _messages.Count;
        var fresh = answer.Where(line => line.Id > Last).ToList();
        foreach (var line in fresh)
        {
            // What the server has not confirmed before its first answer isn't in there: the same words are of an earlier day.
            var own = _messages.FindIndex(said =>
                said.IsSaidHere && (HasAnswered || !said.IsAwaited) && said.Login == line.Nick && said.Content == line.Text);
            if (own < 0)
            {
                // Lines are shown by their time, so one that stands before the player's own is as old as that.
                var at = place < _messages.Count ? _messages[place].At : Clock.Now;
                _messages.Insert(place++, new(line.Nick, line.Text) { At = at });
            }
            else
            {
                (_messages[own].IsSaidHere, _messages[own].IsAwaited) = (false, false);
                place = Math.Max(place, own + 1);
            }
        }
        HasAnswered = true;
        Shorten();
        if (fresh.Count > 0) Last = fresh[^1].Id;
        return fresh;
    }

    /// <summary>The oldest lines go, but first those of blocked players: what they write pushes out nothing of others.</summary>
    private void Shorten()
    {
        var surplus = Math.Max(0, _messages.Count - StaticIdentifiers.MaxMessages);
        _messages.RemoveAll(message => surplus > 0 && !UserRelations.CheckBlacklist(message.Login) && surplus-- > 0);
        _messages.RemoveRange(0, surplus);
    }
}
