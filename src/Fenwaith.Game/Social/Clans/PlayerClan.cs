namespace Fenwaith.Game;

/// <summary>The player's clan and its chat, as the server last sent them.</summary>
/// <remarks>When a member changes the clan, the games of the others are notified and load it again.</remarks>
public sealed class PlayerClan(Messenger messenger, UserSettings profile, Contacts contacts, PlayerInbox inbox, ChatNotices notices)
{
    private readonly ClanNews _news = new(messenger, inbox, notices);
    private readonly GroupChat _chat = new(messenger, contacts, notices, message => messenger.Server?.Chat.SendToClan(message));

    /// <summary>The clan as the server last sent it, or null until it has been loaded.</summary>
    private ClanItem? _clan;

    /// <summary>Raised when the server has sent the player's clan, even if nothing has changed.</summary>
    public event Action? Loaded;

    /// <summary>Raised when the player has no clan any more, and before their first or another clan is loaded.</summary>
    public event Action? Cleared;

    /// <summary>Name of the clan, or empty until it has been loaded.</summary>
    public string Name => _clan?.Name ?? "";

    /// <summary>Tag of the clan. The profile contains it, so it is known before the clan has been loaded.</summary>
    public string Tag => profile.ClanTag;
    public bool HasStar => _clan is { HasStar: true };
    public IReadOnlyList<ClanUser> Members => _clan?.Users ?? [];
    internal IReadOnlyDictionary<string, ClanUser> MembersByNick { get; private set; } = ImmutableDictionary<string, ClanUser>.Empty;

    /// <summary>Whether the player is in a clan, according to the server's last reply, which may be from an earlier session.</summary>
    public bool IsJoined => Tag != "";
    public bool IsFull => Members.Count >= ClanRoles.MaxMembers;

    /// <summary>The player's own entry in the list of members, or null until the clan has been loaded.</summary>
    public ClanUser? OwnMember => MembersByNick.GetValueOrDefault(messenger.OwnNick);

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    public bool HasMember(string nick) => MembersByNick.ContainsKey(nick);

    /// <summary>Loads the clan from the server. <see cref="ClanWars"/> then loads its wars.</summary>
    public void Load(Action? onLoaded = null) => messenger.Server?.Clans.FetchOwnClan(reply =>
    {
        Receive(reply);
        onLoaded?.Invoke();
    });

    /// <param name="reply">The server's reply. Unless it contains a clan, the player isn't in one.</param>
    public void Receive(string reply)
    {
        // If the account is in use on another device, the reply says nothing about the clan.
        if (reply == Replies.WrongSender) return;
        if (ClanItem.Read(reply) is { } clan)
        {
            Update(clan);
            return;
        }
        Clear();
        profile.ClanTag = ""; // Clear keeps the tag
    }

    private void Update(ClanItem clan)
    {
        var isReload = Name == clan.Name;
        if (!isReload) Clear(); // there is no clan yet, or the player has changed clans since the last reply
        var previousMembers = Members;
        SetClan(clan);
        if (isReload) _news.ReportChanges(previousMembers, Members);
        // The profile still has the old tag, even if the player joined the clan while the game was closed.
        if (Tag != clan.Tag) RememberNewClan(clan);
        FetchMessages(); // the player may have missed some while they were away
        Loaded?.Invoke();
    }

    private void SetClan(ClanItem? clan)
    {
        _clan = clan;
        var membersByNick = new Dictionary<string, ClanUser>();
        foreach (var member in Members) membersByNick[member.UserNick] = member;
        MembersByNick = membersByNick;
    }

    /// <summary>Stores the tag. Welcomes all but the founder, in case the clan's notification was lost.</summary>
    private void RememberNewClan(ClanItem clan)
    {
        profile.ClanTag = clan.Tag;
        profile.LastClanRank = 0; // the stored rank was that of the previous clan
        if (OwnMember is { IsGeneral: false }) notices.ShowNews(UiText.YouJoinedClan.Format(Name));
    }

    /// <summary>Forgets the clan and its messages. Only the tag stays in the profile.</summary>
    public void Clear()
    {
        SetClan(null);
        _chat.Clear();
        notices.Clear();
        Cleared?.Invoke();
    }

    public bool SendMessage(string text)
    {
        if (_clan != null) return _chat.TrySend(text.Trim());
        notices.ShowRefusal(UiText.ClanNotLoaded);
        return false;
    }

    public void AddMessage(ChatMessage message) => _chat.Add(message);

    public void FetchMessages() => messenger.Server?.Chat.FetchClan(_chat.LastMessageId, messages => _chat.Receive(messages));
}
