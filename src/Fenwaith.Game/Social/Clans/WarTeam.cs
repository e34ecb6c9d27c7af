namespace Fenwaith.Game;

/// <summary>The players who fight in the clan's next war, and their chat. The server stores the team for all members.</summary>
public sealed class WarTeam(Messenger messenger, Contacts contacts, PlayerClan clan, WarSchedule wars, ChatNotices notices)
{
    public const int MaxPlayers = 6;

    private readonly GroupChat _chat = new(messenger, contacts, notices, message => messenger.Server?.Chat.SendToWarTeam(message));
    private int _lastRequestId;
    private bool _isLoaded;

    /// <summary>Nicks of the players in the team, in the order in which they were chosen.</summary>
    public IReadOnlyList<string> Players { get; private set; } = [];

    /// <summary>Whether this player is in the team.</summary>
    public bool IsFighter => Players.Contains(messenger.OwnNick);

    /// <summary>Number of players in the team, excluding those who have left the clan.</summary>
    public int FighterCount => Players.Count(clan.HasMember);
    public bool IsFull => FighterCount >= MaxPlayers;

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Loads the server's time, the clan's wars and the team for the next one.</summary>
    public void LoadAll()
    {
        wars.LoadServerTime();
        Load(); // also loads the wars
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

    /// <param name="teamChange">The last change, or <see cref="Replies.NoMessage"/> if no war needs a team.</param>
    public void Receive(string teamChange)
    {
        var hasWar = teamChange != Replies.NoMessage;
        string[] players = hasWar ? ParseTeam(teamChange) : [];
        SetPlayers(players, hasWar);
        if (IsFighter) FetchMessages(); // loads messages that the team wrote before the player joined it
        wars.Load(); // the server sends the name of the room only to players in the team
    }

    /// <param name="teamChange">The player who was added or removed, followed by the whole team.</param>
    /// <returns>The nicks of the players in the team.</returns>
    private static string[] ParseTeam(string teamChange)
    {
        var team = Records.Split(teamChange, Separator.Clan)[^1];
        return [.. Records.SplitRecords(team).Select(static player => Records.Split(player, Separator.Field)[0].Trim())];
    }

    /// <summary>Replaces the team, and reports who has joined it and whether this player has been removed.</summary>
    private void SetPlayers(string[] players, bool hasWar)
    {
        // Players who have changed their nickname aren't new.
        var previousPlayers = Players.Select(Nicknames.GetCurrentNick).ToArray();
        var wasFighter = IsFighter;
        Players = players;
        if (_isLoaded) ReportNewPlayers(players.Except(previousPlayers));
        if (hasWar && wasFighter && !IsFighter) notices.ShowNews(UiText.YouWereRemovedFromTeam);
        _isLoaded = true;
    }

    private void ReportNewPlayers(IEnumerable<string> nicks)
    {
        foreach (var nick in nicks)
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
        var isFirstReply = _chat.LastMessageId == 0; // the player may have read these messages before they started the game
        foreach (var message in _chat.Receive(messages))
            if (!isFirstReply && !contacts.IsBlocked(message.Nick)) notices.AddUnread();
    }
}
