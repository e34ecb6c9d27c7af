using Fenwaith.Net;

namespace Fenwaith.Game;

// Actions of the clan's general and commanders, who declare wars and choose the players for them.
public static partial class BrigadeBattlesController
{
    private const string AddToTeamCommand = "AddUserToWar", RemoveFromTeamCommand = "DeleteUserFromWar";

    private static readonly HashSet<string> _pendingEraRequests = [];
    private static double _nextDeclarationTime;

    /// <summary>Number of players in the team for the clan war, excluding players who have left the clan.</summary>
    public static int FighterCount => WarPlayers.Count(TrustedPlayers.Clan.ContainsKey);

    /// <summary>Clans that the player can challenge, as found by the last search.</summary>
    public static IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <summary>
    /// Searches for clans by tag or part of the name. If the name is empty, finds clans that are about as strong as the player's and have
    /// no war yet.
    /// </summary>
    /// <param name="onFound">Called when the server has sent the clans.</param>
    public static void FindOpponents(string name, Action? onFound = null)
    {
        if (name == "") BackEndManager.Instance?.FindClanForWar("", SetOpponents);
        else BackEndManager.Instance?.FindClan(name, SetOpponents);

        void SetOpponents(IReadOnlyList<ClanItem> clans)
        {
            PasteClans(clans);
            onFound?.Invoke();
        }
    }

    internal static void PasteClans(IReadOnlyList<ClanItem> clans) =>
        Opponents = [.. clans.Where(static clan => clan.Tag != ClanManager.ClanShortcutString)];

    /// <param name="onRefused">Called with the reason if the war can't be declared.</param>
    public static void DeclareBattle(ClanItem enemyClan, Action<Phrase> onRefused)
    {
        if (Clock.Now < _nextDeclarationTime) return; // ignores a double click
        _nextDeclarationTime = Clock.Now + ClanManager.ReplyTimeoutSeconds;
        BackEndManager.Instance?.AddClanWar(enemyClan.Tag, reply =>
        {
            _nextDeclarationTime = 0;
            if (reply.StartsWith(Replies.WarDate, StringComparison.Ordinal))
            {
                NotifyAboutWar(enemyClan, reply[Replies.WarDate.Length..].Trim());
                ChatNotices.Show(UiText.WarIsDeclared, ActualChatPanel.BrigadeBattle, NoticeTone.Good);
            }
            else ChatNotices.WithRefusalSound(onRefused)(reply == Replies.SameClans ? UiText.CantAttackOwnClan : UiText.ClanNotReady);
        });
    }

    private static void NotifyAboutWar(ClanItem enemyClan, string warTime)
    {
        var timeSuffix = Separator.WarTime + warTime;
        var ownClanText = NoteText.OwnWarDeclaration.FormatText(enemyClan.Name) + timeSuffix;
        var enemyClanText = NoteText.EnemyWarDeclaration.FormatText(ClanManager.ClanNameString) + timeSuffix;
        foreach (var user in ClanManager.Users)
            BackEndManager.Instance?.NotifyAboutWar(user.UserNick, NoteCodes.WarDeclaration, ownClanText);
        BackEndManager.Instance?.FindClanAndSendNotifications(enemyClan.Name, NoteCodes.WarDeclaration, enemyClanText);
        Setup();
        FindOpponents(""); // refreshes the list, because clans that are at war now can't be challenged
    }

    /// <summary>
    /// Tells the members of the next opponent's clan to update their list of wars, because the player's clan has been disbanded.
    /// </summary>
    internal static void NotifyOpponent()
    {
        if (Wars.FirstOrDefault(static war => war.IsOpen)?.EnemyTag is not { } tag) return;
        BackEndManager.Instance?.FindClan(tag, clans =>
        {
            var opponents = clans.FirstOrDefault(clan => clan.Tag == tag)?.Users ?? [];
            foreach (var user in opponents) ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", user.UserNick);
        });
    }

    /// <summary>Adds a player to the team for the clan war. Another player's game is first asked which era their vehicle is from.</summary>
    public static void AddUserToBattle(string nick)
    {
        if (ActualBrigadeWar is not { } war) ChatNotices.ShowRefusal(UiText.TeamNotOpenYet, ActualChatPanel.BrigadeBattle);
        else if (FighterCount >= MaxPlayersInBrigadeWar) ChatNotices.ShowRefusal(UiText.TeamIsFull, ActualChatPanel.BrigadeBattle);
        else if (nick == ChatManager.OwnName) AddIfEraMatches(nick, $"{AppManager.era}");
        else if (!ChatManager.UserIsOnline(nick)) ChatNotices.ShowRefusal(UiText.OnlinePlayersOnly, ActualChatPanel.BrigadeBattle);
        else
        {
            _pendingEraRequests.Add(nick);
            ChatManager.Instance?.Call(LobbyCalls.SendCheckErasInBrigadeWars, Records.Join(Separator.Field, nick, war.Era));
        }
    }

    /// <summary>
    /// Handles a player's reply about the era of their vehicle. All officers receive it, but only the one who has asked adds the player to
    /// the team.
    /// </summary>
    internal static void HandleEraReply(string nick, string era)
    {
        if (_pendingEraRequests.Remove(nick)) AddIfEraMatches(nick, era);
    }

    private static void AddIfEraMatches(string nick, string era)
    {
        if (ActualBrigadeWar is not { } war || ClanManager.MyUser is not { CanIAddOrRemoveFromBattle: true }) return;
        if (WarPlayers.Contains(nick) || FighterCount >= MaxPlayersInBrigadeWar) return;
        if (era == $"{EnumEra.ww2}" == (war.Era == "WW2")) ChangeTeam(AddToTeamCommand, LobbyCalls.SendInvidationToBrigadeBattle, nick);
        else
        {
            var reason = nick == ChatManager.OwnName ? UiText.SelectVehicleOfEra : UiText.PlayerHasWrongEra;
            ChatNotices.ShowRefusal(reason, ActualChatPanel.BrigadeBattle);
        }
    }

    public static void SendDeleteUserFromBattle(string nick) =>
        ChangeTeam(RemoveFromTeamCommand, LobbyCalls.DeleteuserFromBrigadeBattle, nick);

    private static void ChangeTeam(string command, LobbyCall lobbyCall, string nick) =>
        BackEndManager.Instance?.SetRpcMessageToBackend(command, nick + Separator.Clan, id =>
        {
            if (id != "") ChatManager.Instance?.Call(lobbyCall, id);
            LoadTeam();
        });
}
