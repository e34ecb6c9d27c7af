namespace Fenwaith.Game;

/// <summary>The players who fight in the clan's next war, and their chat. The server stores the team for all members.</summary>
public sealed class WarTeam(Messenger messenger, Contacts contacts, PlayerClan clan, WarSchedule wars, ChatNotices notices)
{
    public const int MaxPlayers = 6;

    private readonly GroupChat _chat = new(messenger, contacts, notices, message => messenger.Server?.Chat.SendToWarTeam(message));
    private int _lastRequestId;
    private bool _isLoaded;

    /// <summary>Nicks of the players who fight in the next clan war, in the order in which they were chosen.</summary>
    public IReadOnlyList<string> Players { get; private set; } = [];

    public bool IsFighter => Players.Contains(messenger.OwnNick);

    /// <summary>Number of players in the team, excluding those who have left the clan.</summary>
    public int FighterCount => Players.Count(clan.HasMember);
    public bool IsFull => FighterCount >= MaxPlayers;

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Loads the server's time, the clan's wars and the team for the next one.</summary>
    public void LoadAll()
    {
        wars.LoadServerTime();
        Load();
    }

    /// <summary>Loads the team and then the wars. Only the latest reply is used, because the team changes quickly.</summary>
    public void Load()
    {
        var requestId = ++_lastRequestId;
        messenger.Server?.ClanWars.FetchTeamChange(teamChange =>
        {
            if (requestId == _lastRequestId) Receive(teamChange);
        });
    }

    /// <param name="teamChange">The latest change to the team, or <see cref="Replies.NoMessage"/> if no war needs one.</param>
    public void Receive(string teamChange)
    {
        var previousPlayers = Players;
        var wasFighter = IsFighter;
        var hasWar = teamChange != Replies.NoMessage;
        Players = hasWar ? ParseTeam(teamChange) : [];
        var knownPlayers = previousPlayers.Select(Nicknames.GetCurrentNick); // players who have changed their nickname aren't new
        if (_isLoaded) ReportNewFighters(Players.Except(knownPlayers));
        if (hasWar && wasFighter && !IsFighter) notices.ShowNews(UiText.YouWereRemovedFromTeam);
        _isLoaded = true;
        if (IsFighter) FetchMessages(); // loads messages that the team wrote before the player joined it
        wars.Load(); // the server sends the name of the room only to players in the team
    }

    /// <param name="teamChange">The player who was added or removed, followed by the whole team.</param>
    /// <returns>The nicks of the players in the team.</returns>
    private static string[] ParseTeam(string teamChange)
    {
        var fighterRecords = Records.SplitRecords(Records.Split(teamChange, Separator.Clan)[^1]);
        return [.. fighterRecords.Select(static fighter => Records.Split(fighter, Separator.Field)[0].Trim())];
    }

    private void ReportNewFighters(IEnumerable<string> fighters)
    {
        foreach (var nick in fighters)
        {
            if (nick == messenger.OwnNick) notices.ShowNews(UiText.YouWereAddedToTeam, NoticeTone.Good);
            else notices.Show(UiText.PlayerWasAddedToTeam.Format(nick), NoticeTone.Good);
        }
    }

    public void Clear()
    {
        Players = [];
        _isLoaded = false;
        _chat.Clear();
        notices.Clear();
    }

    public bool SendMessage(string text)
    {
        if (IsFighter) return _chat.TrySend(text.Trim());
        notices.ShowRefusal(_isLoaded ? UiText.YouAreNotInTeam : UiText.ClanNotLoaded);
        return false;
    }

    public void FetchMessages() => messenger.Server?.Chat.FetchWarTeam(_chat.LastMessageId, AddMessages);

    private void AddMessages(IReadOnlyList<ServerChatMessage> messages)
    {
        var isFirstReply = _chat.LastMessageId == 0;
        foreach (var message in _chat.Receive(messages))
            if (!isFirstReply && !contacts.IsBlocked(message.Nick)) notices.AddUnread();
    }
}
