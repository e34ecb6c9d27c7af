namespace Fenwaith.Game;

/// <summary>The player's timed ban from the chats, as their profile stores it.</summary>
internal sealed class StoredChatBan(UserSettings profile)
{
    /// <summary>The last record that was parsed, so that this isn't repeated in each frame.</summary>
    private (string Record, TimedChatBan? Ban) _parsedBan = ("", null);

    /// <summary>The text in the profile. Empty if there is no ban.</summary>
    public string Record { get => profile.ChatUsedBeforeTrolling; set => profile.ChatUsedBeforeTrolling = value; }

    public bool Exists => Record != "";

    /// <summary>The ban. Null if there is none, or if its record can't be read.</summary>
    public TimedChatBan? Value
    {
        get
        {
            if (_parsedBan.Record != Record) _parsedBan = (Record, TimedChatBan.Parse(Record));
            return _parsedBan.Ban;
        }
    }
}
