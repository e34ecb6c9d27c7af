using Fenwaith.Net;

namespace Fenwaith.Game;

// Actions of the clan's general and commanders, who declare wars and choose the players for them.
public static partial class BrigadeBattlesController
{
    private const string AddedToTeam = "AddUserToWar", RemovedFromTeam = "DeleteUserFromWar";

    private static readonly HashSet<string> _askedForEra = [];
    private static double _canDeclareAt;

    /// <summary>Number of players in the team for the clan war, excluding players who have left the clan.</summary>
    public static int FighterCount => WarPlayers.Count(TrustedPlayers.Clan.ContainsKey);

    /// <summary>Clans that the player can challenge, as found by the last search.</summary>
    public static IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <summary>
    /// Searches for clans by tag or part of the name. If the name is empty, finds clans that are about as strong as the player's and have
    /// no war yet.
    /// </summary>
    /// <param name="answered">Called when the server has sent the clans.</param>
    public static void FindOpponents(string name, Action? answered = null)
    {
        if (name == "") BackEndManager.Instance?.FindClanForWar("", Take);
        else BackEndManager.Instance?.FindClan(name, Take);

        void Take(IReadOnlyList<ClanItem> clans)
        {
            PasteClans(clans);
            answered?.Invoke();
        }
    }

    internal static void PasteClans(IReadOnlyList<ClanItem> clans) =>
        Opponents = [.. clans.Where(static clan => clan.Tag != ClanManager.ClanShortcutString)];

    /// <param name="refused">Called with the reason if the war can't be declared.</param>
    public static void DeclareBattle(ClanItem enemy, Action<Phrase> refused)
    {
        if (Clock.Now < _canDeclareAt) return; // ignores a double click
        _canDeclareAt = Clock.Now + ClanManager.ReplyTimeoutSeconds;
        BackEndManager.Instance?.AddClanWar(enemy.Tag, reply =>
        {
            _canDeclareAt = 0;
            if (reply.StartsWith(Answers.WarDate, StringComparison.Ordinal))
            {
                NotifyOfWar(enemy, reply[Answers.WarDate.Length..].Trim());
                RequestController.PasteSystemMessage(Words.WarIsDeclared, ActualChatPanel.BrigadeBattle, NoticeTone.Good);
            }
            else RequestController.WithRefusalSound(refused)(reply == Answers.SameClans ? Words.OwnClanAttacked : Words.ClanNotReady);
        });
    }

    private static void NotifyOfWar(ClanItem enemy, string date)
    {
        var time = Separator.WarTime + date;
        var toOwnClan = NoteText.WarOnOthers.With(enemy.Name) + time;
        var toEnemies = NoteText.WarOnUs.With(ClanManager.ClanNameString) + time;
        foreach (var user in ClanManager.Users) BackEndManager.Instance?.NotifyOfWar(user.UserNick, NoteCodes.WarDeclaration, toOwnClan);
        BackEndManager.Instance?.FindClanAndSendNotifications(enemy.Name, NoteCodes.WarDeclaration, toEnemies);
        Setup();
        FindOpponents(""); // refreshes the list, because clans that now have a war can't be challenged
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

    /// <summary>
    /// Adds a player to the team for the clan war. If it isn't the commander themselves, the player's game is first asked which era their
    /// vehicle is from.
    /// </summary>
    public static void AddUserToBattle(string nick)
    {
        if (ActualBrigadeWar is not { } war) RequestController.Refuse(Words.TeamNotOpenYet, ActualChatPanel.BrigadeBattle);
        else if (FighterCount >= MaxPlayersInBrigadeWar) RequestController.Refuse(Words.TeamIsFull, ActualChatPanel.BrigadeBattle);
        else if (nick == ChatManager.OwnName) AddIfEraMatches(nick, $"{AppManager.era}");
        else if (!ChatManager.UserIsOnline(nick)) RequestController.Refuse(Words.OnlineOnly, ActualChatPanel.BrigadeBattle);
        else
        {
            _askedForEra.Add(nick);
            ChatManager.Instance?.Call(LobbyCalls.SendCheckErasInBrigadeWars, Records.Join(Separator.Field, nick, war.Era));
        }
    }

    /// <summary>
    /// Handles a player's reply about the era of their vehicle. All officers receive it, but only the one who has asked adds the player to
    /// the team.
    /// </summary>
    internal static void HandleEraReply(string nick, string era)
    {
        if (_askedForEra.Remove(nick)) AddIfEraMatches(nick, era);
    }

    private static void AddIfEraMatches(string nick, string era)
    {
        if (ActualBrigadeWar is not { } war || ClanManager.MyUser is not { CanIAddOrRemoveFromBattle: true }) return;
        if (WarPlayers.Contains(nick) || FighterCount >= MaxPlayersInBrigadeWar) return;
        if (era == $"{EnumEra.ww2}" == (war.Era == "WW2")) ChangeTeam(AddedToTeam, LobbyCalls.SendInvidationToBrigadeBattle, nick);
        else
        {
            var reason = nick == ChatManager.OwnName ? Words.WrongOwnEra : Words.WrongMateEra;
            RequestController.Refuse(reason, ActualChatPanel.BrigadeBattle);
        }
    }

    public static void SendDeleteUserFromBattle(string nick) =>
        ChangeTeam(RemovedFromTeam, LobbyCalls.DeleteuserFromBrigadeBattle, nick);

    private static void ChangeTeam(string type, LobbyCall call, string nick) =>
        BackEndManager.Instance?.SetRpcMessageToBackend(type, nick + Separator.Clan, id =>
        {
            if (id != "") ChatManager.Instance?.Call(call, id);
            ReadTeam();
        });
}
