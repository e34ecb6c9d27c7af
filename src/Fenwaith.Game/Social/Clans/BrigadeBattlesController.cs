using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// The wars of the player's clan: when the next one begins, who fights in it, and how players join it. The team is stored on the server, so
/// that all members see the same one.
/// </summary>
public static class BrigadeBattlesController
{
    public const int MaxPlayersInBrigadeWar = 6;

    /// <summary>Length of the final countdown to a clan war. It is shown in red, with a sound every few seconds.</summary>
    public const double FinalCountdownSeconds = 270;

    /// <summary>How many seconds before a clan war its team can first be chosen.</summary>
    private const double TeamChoiceSeconds = 3600;
    private const int MaxFinishedWars = 5;

    private static readonly WarPreparation _preparation = new();
    private static readonly WarCountdown _countdown = new();
    private static GroupChat _chat = new();
    private static TimeSpan _serverTimeOffset;
    private static int _lastTeamRequestId;
    private static bool _isTeamLoaded;

    /// <summary>The clan's future wars, earliest first, followed by finished ones, latest first.</summary>
    public static IReadOnlyList<BrigadeWar> Wars { get; private set; } = [];

    /// <summary>Nicks of the players who fight in the next clan war, in the order in which they were chosen.</summary>
    public static IReadOnlyList<string> WarPlayers { get; private set; } = [];

    /// <summary>Whether the player fights in the next clan war.</summary>
    public static bool IsFighter => WarPlayers.Contains(ChatManager.OwnName);

    /// <summary>Number of players in the team for the clan war, excluding players who have left the clan.</summary>
    public static int FighterCount => WarPlayers.Count(TrustedPlayers.Clan.ContainsKey);
    internal static bool IsTeamFull => FighterCount >= MaxPlayersInBrigadeWar;

    /// <summary>The current time according to the server, because this computer's clock may be wrong.</summary>
    public static DateTime ServerTime => Clock.Utc + _serverTimeOffset;

    /// <summary>The clan war that begins within the hour or has just begun, or null if there is none.</summary>
    public static BrigadeWar? ActualBrigadeWar => Wars.FirstOrDefault(static war => war.IsOpen && war.SecondsLeft < TeamChoiceSeconds);

    /// <summary>The clan war that has no result yet. Until it has one, the clan can't start another war.</summary>
    public static BrigadeWar? UndecidedWar => Wars.FirstOrDefault(static war => war.Result == null);

    public static IEnumerable<ChatMessage> Messages => _chat.Messages;

    /// <summary>Loads the server's time, the clan's wars and the team for the next one.</summary>
    internal static void Setup()
    {
        if (BackEndManager.Instance is not { } backEnd) return;
        backEnd.ClanWars.FetchServerTime(static reply =>
        {
            if (BrigadeWar.ParseTime(reply) is { } time) _serverTimeOffset = time - Clock.Utc;
        });
        LoadTeam();
    }

    internal static void Reset()
    {
        Wars = [];
        WarPlayers = [];
        _isTeamLoaded = false;
        _preparation.Reset();
        _countdown.Reset();
        _chat = new();
        ChatNotices.Clear(ActualChatPanel.BrigadeBattle);
        TrustedPlayers.WarTeam.Clear();
    }

    /// <summary>
    /// Loads the team for the next clan war from the server. Only the reply to the latest request is used, because the team changes quickly
    /// while it is being chosen.
    /// </summary>
    internal static void LoadTeam()
    {
        var requestId = ++_lastTeamRequestId;
        BackEndManager.Instance?.ClanWars.FetchTeamChange(teamChange =>
        {
            if (requestId == _lastTeamRequestId) SetTeam(teamChange);
        });
    }

    /// <param name="teamChange">The player who was added or removed, followed by the whole team.</param>
    internal static void SetTeam(string teamChange)
    {
        var (previousPlayers, wasFighter) = (WarPlayers, IsFighter);
        WarPlayers = teamChange == Replies.NoMessage ? [] : ParseNicks(Records.Split(teamChange, Separator.Clan)[^1]);
        TrustedPlayers.WarTeam.Clear();
        TrustedPlayers.WarTeam.UnionWith(WarPlayers);
        if (_isTeamLoaded) ReportNewFighters(WarPlayers.Except(previousPlayers.Select(NicknameTracker.GetCurrentNick)));
        var wasRemoved = wasFighter && !IsFighter && teamChange != Replies.NoMessage; // without a team in the reply, the war is over
        if (wasRemoved) ChatNotices.Report(UiText.YouWereRemovedFromTeam, ActualChatPanel.BrigadeBattle);
        _isTeamLoaded = true;
        if (IsFighter) GetNewClanWarMessages(); // loads messages that the team wrote before the player joined it
        LoadWars(); // the server sends the name of the room only to players in the team
    }

    private static string[] ParseNicks(string teamRecord) =>
        [.. Records.SplitRecords(teamRecord).Select(static fighter => Records.Split(fighter, Separator.Field)[0].Trim())];

    internal static void LoadWars() => BackEndManager.Instance?.ClanWars.FetchWar(SetWars);

    internal static void SetWars(string reply)
    {
        if (reply == Replies.WrongSender) return; // the account is in use on another device, so the reply contains no wars
        var wars = Records.Read(reply, BrigadeWar.Read);
        if (Wars.FirstOrDefault(static war => war.IsOpen && war.SecondsLeft > 0) is { } nextWar)
        {
            var clanTags = (nextWar.ChallangerTag, nextWar.InvitedTag);
            if (!wars.Exists(war => (war.ChallangerTag, war.InvitedTag) == clanTags)) ReportCancelledWar(nextWar.EnemyTag);
        }
        foreach (var previousWar in Wars.Where(static war => war.IsOngoing))
            if (wars.Find(war => war.ServerWarTime == previousWar.ServerWarTime) is { Result: not null } finishedWar)
                ShowResult(previousWar.EnemyTag, finishedWar);
        var finishedWars = wars.Where(static war => !war.IsOpen).OrderByDescending(static war => war.ServerWarTime).Take(MaxFinishedWars);
        Wars = [.. wars.Where(static war => war.IsOpen).OrderBy(static war => war.ServerWarTime), .. finishedWars];
    }

    /// <param name="enemyTag">Tag of the enemy clan before the war, because the clan may have been disbanded since.</param>
    private static void ShowResult(string enemyTag, BrigadeWar war)
    {
        ChatNotices.Remove(UiText.WarResultsPending);
        var tone = war.HasWon switch { true => NoticeTone.Good, false => NoticeTone.Bad, _ => NoticeTone.Neutral };
        ChatNotices.Report(UiText.WarIsOver.Format(enemyTag, war.Result!), ActualChatPanel.BrigadeBattle, tone);
        LoadTeam(); // each war has its own team
    }

    private static void ReportNewFighters(IEnumerable<string> fighters)
    {
        const ActualChatPanel tab = ActualChatPanel.BrigadeBattle;
        foreach (var nick in fighters)
        {
            if (nick == ChatManager.OwnName) ChatNotices.Report(UiText.YouWereAddedToTeam, tab, NoticeTone.Good);
            else ChatNotices.Show(UiText.PlayerWasAddedToTeam.Format(nick), tab, NoticeTone.Good);
        }
    }

    /// <summary>Tells the player that a war has been cancelled, if the reason is that the enemy clan no longer exists.</summary>
    private static void ReportCancelledWar(string enemyTag) => BackEndManager.Instance?.Clans.Find(enemyTag, clans =>
    {
        if (clans.Any(clan => clan.Tag == enemyTag)) return;
        ChatNotices.Show(UiText.WarCancelled.Format(enemyTag), ActualChatPanel.BrigadeBattle);
    });

    // ---- preparation by the general and the commanders ----

    /// <summary>Clans that the player can challenge, as found by the last search.</summary>
    public static IReadOnlyList<ClanItem> Opponents => _preparation.Opponents;

    internal static void PasteClans(IReadOnlyList<ClanItem> clans) => _preparation.SetClans(clans);

    /// <summary>
    /// Searches for clans by tag or part of the name. If the name is empty, finds clans that are about as strong as the player's and have
    /// no war yet.
    /// </summary>
    /// <param name="onFound">Called when the server has sent the clans.</param>
    public static void FindOpponents(string name, Action? onFound = null) => _preparation.FindOpponents(name, onFound);

    /// <param name="onRefused">Called with the reason if the war can't be declared.</param>
    public static void DeclareBattle(ClanItem enemyClan, Action<Phrase> onRefused) => _preparation.DeclareWar(enemyClan, onRefused);

    /// <summary>Adds a player to the team for the clan war. Another player's game is first asked which era their vehicle is from.</summary>
    public static void AddUserToBattle(string nick) => _preparation.AddToTeam(nick);
    public static void SendDeleteUserFromBattle(string nick) => WarPreparation.RemoveFromTeam(nick);
    internal static void HandleEraReply(string nick, string era) => _preparation.HandleEraReply(nick, era);

    // ---- start of a war ----

    /// <summary>
    /// Seconds until a clan war that begins within the hour, negative once it has begun. Without such a war, the seconds left in a
    /// countdown started by <see cref="SetTime"/>. Null if there is neither.
    /// </summary>
    public static double? TimeToWar => ActualBrigadeWar?.SecondsLeft ?? _countdown.OtherSecondsLeft;

    /// <summary>Immediately checks whether a clan war is about to begin.</summary>
    public static void StartCheckingWar() => Setup();
    public static void SetTime(double seconds) => _countdown.SetTime(seconds);

    internal static void Update() => _countdown.Update();
    internal static void HandleMissedWar() => _countdown.HandleMissedWar();
    internal static void OnReturnFromWar() => _countdown.OnReturnFromWar();

    // ---- chat ----

    /// <returns>Whether the message was sent.</returns>
    public static bool SendMessage(string text)
    {
        text = text.Trim();
        if (!IsFighter)
        {
            ChatNotices.ShowRefusal(_isTeamLoaded ? UiText.YouAreNotInTeam : UiText.ClanNotLoaded, ActualChatPanel.BrigadeBattle);
            return false;
        }
        if (!OutgoingText.CheckCanBeSent(text, ActualChatPanel.BrigadeBattle)) return false;
        var message = ChatMessage.CreateOwnMessage(text);
        _chat.Add(message);
        BackEndManager.Instance?.Chat.SendToWarTeam(message);
        return true;
    }

    internal static void GetNewClanWarMessages() => BackEndManager.Instance?.Chat.FetchWarTeam(_chat.LastMessageId, AddMessages);

    private static void AddMessages(IReadOnlyList<ServerChatMessage> messages)
    {
        var isFirstReply = _chat.LastMessageId == 0;
        foreach (var message in _chat.AddMessages(messages))
            if (!isFirstReply && UserRelations.CheckBlacklist(message.Nick))
                NotificationController.AddUnread(ActualChatPanel.BrigadeBattle);
    }
}
