using Fenwaith.Net;

namespace Fenwaith.Game;

// What the general and the commanders do: they declare a war and choose its team.
public static partial class BrigadeBattlesController
{
    private const string AddedToTeam = "AddUserToWar", TakenOut = "DeleteUserFromWar";

    private static readonly HashSet<string> _asked = [];
    private static double _declaresAgainAt;

    /// <summary>Whoever has left the clan leaves his place to another.</summary>
    public static int Fighters => WarPlayers.Count(Companions.Clan.ContainsKey);

    /// <summary>Clans that the player may challenge, as he has looked for them.</summary>
    public static IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <summary>By a part of the name, or by the tag. Without one: those that are free for a war and about as strong.</summary>
    /// <param name="answered">Told once the server has looked.</param>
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

    /// <param name="refused">Told why not.</param>
    public static void DeclareBattle(ClanItem enemy, Action<Phrase> refused)
    {
        if (Clock.Now < _declaresAgainAt) return; // a second click on the same button
        _declaresAgainAt = Clock.Now + ClanManager.SecondsToThink;
        BackEndManager.Instance?.AddClanWar(enemy.Tag, reply =>
        {
            _declaresAgainAt = 0;
            if (reply.StartsWith(Answers.WarDate, StringComparison.Ordinal))
            {
                TellOfWar(enemy, reply[Answers.WarDate.Length..].Trim());
                RequestController.PasteSystemMessage(Words.WarIsDeclared, ActualChatPanel.BrigadeBattle, Tidings.Good);
            }
            else RequestController.Refusing(refused)(reply == Answers.SameClans ? Words.OwnClanAttacked : Words.ClanNotReady);
        });
    }

    private static void TellOfWar(ClanItem enemy, string date)
    {
        var time = Separator.WarTime + date;
        var toOwnClan = NoteText.WarOnOthers.With(enemy.Name) + time;
        var toEnemies = NoteText.WarOnUs.With(ClanManager.ClanNameString) + time;
        foreach (var user in ClanManager.Users) BackEndManager.Instance?.TellOfWar(user.UserNick, NoteCodes.WarDeclaration, toOwnClan);
        BackEndManager.Instance?.FindClanAndSendNotifications(enemy.Name, NoteCodes.WarDeclaration, toEnemies);
        Setup();
        FindOpponents(""); // without those who have a war now
    }

    /// <summary>The player's clan is disbanded: whom it was to fight looks at the wars again.</summary>
    internal static void TellOpponent()
    {
        if (Wars.FirstOrDefault(static war => war.IsOpen)?.EnemyTag is not { } tag) return;
        BackEndManager.Instance?.FindClan(tag, clans =>
        {
            var opponents = clans.FirstOrDefault(clan => clan.Tag == tag)?.Users ?? [];
            foreach (var user in opponents) ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", user.UserNick);
        });
    }

    /// <summary>His game is asked first whether he has a vehicle of the war's era; the commander himself needs no answer.</summary>
    public static void AddUserToBattle(string nick)
    {
        if (ActualBrigadeWar is not { } war) RequestController.Refuse(Words.NoWarSoon, ActualChatPanel.BrigadeBattle);
        else if (Fighters >= MaxPlayersInBrigadeWar) RequestController.Refuse(Words.TeamIsFull, ActualChatPanel.BrigadeBattle);
        else if (nick == ChatManager.OwnName) TakeEra(nick, $"{AppManager.era}");
        else if (!ChatManager.UserIsOnline(nick)) RequestController.Refuse(Words.OnlineOnly, ActualChatPanel.BrigadeBattle);
        else
        {
            _asked.Add(nick);
            ChatManager.Instance?.Call(LobbyCalls.SendCheckErasInBrigadeWars, Records.Join(Separator.Field, nick, war.Era));
        }
    }

    /// <summary>All officers hear the answer, and only the one who has asked adds him.</summary>
    internal static void AnswerEra(string nick, string era)
    {
        if (_asked.Remove(nick)) TakeEra(nick, era);
    }

    private static void TakeEra(string nick, string era)
    {
        if (ActualBrigadeWar is not { } war || ClanManager.MyUser is not { CanIAddOrRemoveFromBattle: true }) return;
        if (WarPlayers.Contains(nick) || Fighters >= MaxPlayersInBrigadeWar) return;
        if (era == $"{EnumEra.ww2}" == (war.Era == "WW2")) Change(AddedToTeam, LobbyCalls.SendInvidationToBrigadeBattle, nick);
        else RequestController.Refuse(nick == ChatManager.OwnName ? Words.EraIsOther : Words.HisEraIsOther, ActualChatPanel.BrigadeBattle);
    }

    public static void SendDeleteUserFromBattle(string nick) => Change(TakenOut, LobbyCalls.DeleteuserFromBrigadeBattle, nick);

    private static void Change(string type, LobbyCall call, string nick) =>
        BackEndManager.Instance?.SetRpcMessageToBackend(type, nick + Separator.Clan, id =>
        {
            if (id != "") ChatManager.Instance?.Call(call, id);
            ReadTeam();
        });
}
