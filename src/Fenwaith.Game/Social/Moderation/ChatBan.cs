namespace Fenwaith.Game;

/// <summary>
/// Whether the player is banned from the chats. There are two kinds of bans. The server imposes and lifts its own. This
/// game imposes timed bans for offensive language and spam, and stores when they began.
/// </summary>
public sealed class ChatBan(Messenger messenger, UserSettings profile, NoticeBoard notices)
{
    private const int MaxOffences = 10, MaxSpamCases = 2;

    private readonly StoredCount _offenceCount = new("avwc"), _spamCount = new("spamCount");
    private readonly StoredChatBan _timedBan = new(profile);

    internal OffensiveWords OffensiveWords { get; } = new();

    /// <summary>False during a ban of either kind. A timed ban that has ended counts until <see cref="Update"/> lifts it.</summary>
    public bool CanUseChat
    {
        get => Preferences.GetInteger(ProfileKeys.CanUseChatKey, 1) == 1;
        private set => Preferences.Set(ProfileKeys.CanUseChatKey, value ? 1 : 0);
    }

    /// <summary>Why the player can't write in chats, or null if they can.</summary>
    public Phrase? Reason
    {
        get
        {
            if (CanUseChat) return null;
            if (_timedBan.Value is not { } ban) return UiText.ChatBannedNow; // banned by the server
            return ban.IsOver ? null : UiText.ChatBannedUntil.Format(ban.End.ToString("dd.MM HH:mm", CultureInfo.InvariantCulture));
        }
    }

    // Offences

    /// <summary>Whether the player may choose this nickname. An offensive one counts as an offence.</summary>
    internal bool TryAcceptNick(string nick) => RegexUtils.IsValidCapitalNick(nick) && TryAcceptLanguage(nick);

    /// <summary>Whether a text is free of offensive language. If it isn't, this counts as an offence.</summary>
    public bool TryAcceptLanguage(string text)
    {
        if (!OffensiveWords.AreIn(text)) return true;
        CountOffence();
        return false;
    }

    public void CountOffence()
    {
        _offenceCount.Value++;
        Log.Info($"Vulgar words:  '{_offenceCount.Value}'");
        if (_offenceCount.Value >= MaxOffences) BeginTimedBan();
    }

    public void CountSpam()
    {
        var newCount = _spamCount.Value + 1;
        if (newCount >= MaxSpamCases) BeginTimedBan();
        else _spamCount.Value = newCount;
    }

    // Timed bans

    private void BeginTimedBan()
    {
        _timedBan.Record = new TimedChatBan(Clock.Local).Format();
        CanUseChat = false;
        Log.Info($"1. BAN TIME: {_timedBan.Record}");
    }

    private void LiftTimedBan()
    {
        CanUseChat = true;
        _spamCount.Value = 0;
        _timedBan.Record = "";
    }

    /// <summary>Lifts a timed ban that has ended. Called in each frame while the player is in the menu.</summary>
    public void Update()
    {
        if (!CanUseChat && _timedBan.Value is { IsOver: true }) LiftTimedBan();
    }

    /// <summary>Checks whether the ban still applies. Called when the player opens the chat panel.</summary>
    public void Refresh()
    {
        if (_timedBan.Exists) RefreshTimedBan();
        else if (!CanUseChat) messenger.Server?.Developers.FetchGameProperties(ServerUpdates.ApplyGameProperties); // may lift the ban
    }

    private void RefreshTimedBan()
    {
        if (_timedBan.Value is not { } ban)
        {
            LiftTimedBan(); // its record can't be read
            return;
        }
        var wasClockSetBack = ban.Start > Clock.Local; // the ban would then last too long, so it begins again
        if (ban.IsOver) LiftTimedBan();
        else if (wasClockSetBack) BeginTimedBan();
    }

    // Bans by the server

    /// <summary>Stores a ban that the server has reported, either at sign-in or by rejecting a message.</summary>
    internal void ApplyServerBan()
    {
        CanUseChat = false;
        notices.InOpenTab.ShowRefusal(UiText.ChatBannedNow);
    }

    /// <summary>Lifts a ban by the server. Called before the server sends the player's state, which contains any current ban.</summary>
    internal void ClearServerBan()
    {
        if (!_timedBan.Exists) CanUseChat = true;
    }
}
