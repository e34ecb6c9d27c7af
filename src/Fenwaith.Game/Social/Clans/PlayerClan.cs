using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The player's clan, as the server last sent it. All changes are made on the server. The other members then receive a remote call and load
/// the clan again, so that everyone sees the same data.
/// </summary>
public sealed class PlayerClan(Messenger messenger, Contacts contacts, PlayerInbox inbox, TrustedPlayers trustedPlayers)
{
    public const int MaxMembers = ClanRoles.MaxMembers;

    /// <summary>Seconds to wait for a reply from the server. Until then, further clicks on the same button are ignored.</summary>
    internal const double ReplyTimeoutSeconds = 3;

    private readonly ChatNotices _notices = ChatNotices.In(ActualChatPanel.Clan);
    private readonly ClanNews _news = new(messenger, inbox);
    private GroupChat _chat = new(contacts);

    /// <summary>The clan as the server last sent it, or null until it has been loaded.</summary>
    private ClanItem? _clan;

    /// <summary>Raised when the server has sent the clan, even if nothing has changed.</summary>
    public event Action? Loaded;

    /// <summary>Raised when the player has left the clan, and before another one is loaded.</summary>
    public event Action? Cleared;

    /// <summary>Name of the clan, or empty until it has been loaded.</summary>
    public string Name => _clan?.Name ?? "";

    /// <summary>Tag of the clan. It is stored on this computer, so it is known before the clan has been loaded.</summary>
    public string Tag { get => UserSettings.Instance.ShortcutClan; private set => UserSettings.Instance.ShortcutClan = value; }
    public bool HasStar => _clan is { HasStar: true };
    public IReadOnlyList<ClanUser> Members => _clan?.Users ?? [];

    /// <summary>Whether the player is in a clan, according to the server's last reply, which may be from an earlier session.</summary>
    public bool IsJoined => Tag != "";
    public bool IsFull => Members.Count >= MaxMembers;

    /// <summary>The player's own entry in the list of members, or null until the clan has been loaded.</summary>
    public ClanUser? OwnMember => trustedPlayers.Clan.GetValueOrDefault(messenger.OwnNick);

    public IEnumerable<ChatMessage> Messages => _chat.Messages;

    public bool HasMember(string nick) => trustedPlayers.Clan.ContainsKey(nick);

    // ---- loading ----

    /// <summary>Loads the clan and its wars from the server.</summary>
    public void Load(Action? onLoaded = null) => messenger.Server?.Clans.FetchOwnClan(reply =>
    {
        Receive(reply);
        onLoaded?.Invoke();
    });

    public void Receive(string reply)
    {
        if (reply == Replies.WrongSender) return; // the account is in use on another device, so the reply contains no clan
        if (ClanItem.Read(reply) is { } clan)
        {
            Update(clan);
            return;
        }
        Clear();
        Tag = "";
    }

    private void Update(ClanItem clan)
    {
        var isSameClan = Name == clan.Name;
        if (!isSameClan) Clear(); // during a battle, the old clan may have been disbanded and another one may have accepted the player
        var hasJoined = Tag != clan.Tag; // the player may have joined while the game was closed
        var previousMembers = Members;
        _clan = clan;
        Tag = clan.Tag;
        trustedPlayers.SetClan(clan.Users);
        if (isSameClan) _news.ReportChanges(previousMembers, Members);
        if (hasJoined) Welcome();
        FetchMessages(); // also loads messages that the player has missed
        Loaded?.Invoke();
    }

    /// <summary>
    /// Tells new members that they are in the clan, because the clan's notification may have been lost. The general has created the clan and
    /// already knows.
    /// </summary>
    private void Welcome()
    {
        UserSettings.Instance.LastOrderInBrigadeLeaderBoard = 0; // the stored rank was that of the previous clan
        if (OwnMember is { IsGeneral: false }) _notices.Report(UiText.YouJoinedClan.Format(Name));
    }

    public void Clear()
    {
        _clan = null;
        _chat = new(contacts);
        _notices.Clear();
        trustedPlayers.SetClan([]);
        Cleared?.Invoke();
    }

    // ---- chat ----

    /// <returns>Whether the message was sent.</returns>
    public bool SendMessage(string text)
    {
        if (_clan != null) return _chat.Send(text.Trim(), _notices, message => messenger.Server?.Chat.SendToClan(message));
        _notices.ShowRefusal(UiText.ClanNotLoaded);
        return false;
    }

    public void AddMessage(ChatMessage message) => _chat.Add(message);

    public void FetchMessages() => messenger.Server?.Chat.FetchClan(_chat.LastMessageId, messages => _chat.AddMessages(messages));
}
