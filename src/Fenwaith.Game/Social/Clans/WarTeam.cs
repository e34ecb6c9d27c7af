using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The players who fight in the clan's next war, and their chat. The team is stored on the server, so that all members see the same one.
/// </summary>
public sealed class WarTeam(Messenger messenger, Contacts contacts, PlayerClan clan, WarSchedule wars, TrustedPlayers trustedPlayers)
{
    public const int MaxPlayers = 6;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.BrigadeBattle);
    private GroupChat _chat = new(contacts);
    private int _lastRequestId;
    private bool _isLoaded;

    /// <summary>Nicks of the players who fight in the next clan war, in the order in which they were chosen.</summary>
    public IReadOnlyList<string> Players { get; private set; } = [];

    /// <summary>Whether the player fights in the next clan war.</summary>
    public bool IsFighter => Players.Contains(messenger.OwnNick);

    /// <summary>Number of players in the team, excluding those who have left the clan.</summary>
    public int FighterCount => Players.Count(clan.HasMember);
    public bool IsFull => FighterCount >= MaxPlayers;

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    // ---- loading ----

    /// <summary>Loads the server's time, the clan's wars and the team for the next one.</summary>
    public void LoadAll()
    {
        wars.LoadServerTime();
        Load();
    }

    /// <summary>
    /// Loads the team and then the wars from the server. Only the reply to the latest request is used, because the team changes quickly
    /// while it is being chosen.
    /// </summary>
    public void Load()
    {
        var requestId = ++_lastRequestId;
        messenger.Server?.ClanWars.FetchTeamChange(teamChange =>
        {
            if (requestId == _lastRequestId) Receive(teamChange);
        });
    }

    public void Receive(string teamChange)
    {
        var previousPlayers = Players;
        var wasFighter = IsFighter;
        var team = ParseTeam(teamChange);
        Players = team ?? [];
        trustedPlayers.WarTeam.Clear();
        trustedPlayers.WarTeam.UnionWith(Players);
        if (_isLoaded) ReportNewFighters(Players.Except(previousPlayers.Select(NicknameTracker.GetCurrentNick)));
        var isWarOver = team == null;
        if (wasFighter && !IsFighter && !isWarOver) _notices.Report(UiText.YouWereRemovedFromTeam);
        _isLoaded = true;
        if (IsFighter) FetchMessages(); // loads messages that the team wrote before the player joined it
        wars.Load(); // the server sends the name of the room only to players in the team
    }

    /// <param name="teamChange">The player who was added or removed, followed by the whole team.</param>
    /// <returns>The nicks of the players in the team, or null if there is no war that needs one.</returns>
    private static string[]? ParseTeam(string teamChange)
    {
        if (teamChange == Replies.NoMessage) return null;
        var fighterRecords = Records.SplitRecords(Records.Split(teamChange, Separator.Clan)[^1]);
        return [.. fighterRecords.Select(static fighter => Records.Split(fighter, Separator.Field)[0].Trim())];
    }

    private void ReportNewFighters(IEnumerable<string> fighters)
    {
        foreach (var nick in fighters)
        {
            if (nick == messenger.OwnNick) _notices.Report(UiText.YouWereAddedToTeam, NoticeTone.Good);
            else _notices.Show(UiText.PlayerWasAddedToTeam.Format(nick), NoticeTone.Good);
        }
    }

    public void Clear()
    {
        Players = [];
        _isLoaded = false;
        _chat = new(contacts);
        _notices.Clear();
        trustedPlayers.WarTeam.Clear();
    }

    // ---- chat ----

    /// <returns>Whether the message was sent.</returns>
    public bool SendMessage(string text)
    {
        if (IsFighter) return _chat.Send(text.Trim(), _notices, message => messenger.Server?.Chat.SendToWarTeam(message));
        _notices.ShowRefusal(_isLoaded ? UiText.YouAreNotInTeam : UiText.ClanNotLoaded);
        return false;
    }

    public void FetchMessages() => messenger.Server?.Chat.FetchWarTeam(_chat.LastMessageId, AddMessages);

    private void AddMessages(IReadOnlyList<ServerChatMessage> messages)
    {
        var isFirstReply = _chat.LastMessageId == 0;
        foreach (var message in _chat.AddMessages(messages))
            if (!isFirstReply && !contacts.IsBlocked(message.Nick)) _notices.AddUnread();
    }
}
