using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Lets the clan's general and commanders declare wars and choose the players who fight in them.</summary>
internal sealed class WarPreparation
{
    private const string AddToTeamCommand = "AddUserToWar", RemoveFromTeamCommand = "DeleteUserFromWar";

    private readonly HashSet<string> _pendingEraRequests = [];
    private double _nextDeclarationTime;

    /// <inheritdoc cref="BrigadeBattlesController.Opponents"/>
    public IReadOnlyList<ClanItem> Opponents { get; private set; } = [];

    /// <inheritdoc cref="BrigadeBattlesController.FindOpponents"/>
    public void FindOpponents(string name, Action? onFound = null)
    {
        if (name == "") BackEndManager.Instance?.Clans.FindOpponents("", SetOpponents);
        else BackEndManager.Instance?.Clans.Find(name, SetOpponents);

        void SetOpponents(IReadOnlyList<ClanItem> clans)
        {
            SetClans(clans);
            onFound?.Invoke();
        }
    }

    public void Reset()
    {
        Opponents = [];
        _nextDeclarationTime = 0;
    }

    public void SetClans(IReadOnlyList<ClanItem> clans) =>
        Opponents = [.. clans.Where(static clan => clan.Tag != ClanManager.ClanShortcutString)];

    /// <inheritdoc cref="BrigadeBattlesController.DeclareBattle"/>
    public void DeclareWar(ClanItem enemyClan, Action<Phrase> onRefused)
    {
        if (Clock.Now < _nextDeclarationTime) return; // ignores a double click
        _nextDeclarationTime = Clock.Now + ClanManager.ReplyTimeoutSeconds;
        BackEndManager.Instance?.ClanWars.Challenge(enemyClan.Tag, reply =>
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

    private void NotifyAboutWar(ClanItem enemyClan, string warTime)
    {
        var timeSuffix = Separator.WarTime + warTime;
        var ownClanText = NoteText.OwnWarDeclaration.FormatText(enemyClan.Name) + timeSuffix;
        var enemyClanText = NoteText.EnemyWarDeclaration.FormatText(ClanManager.ClanNameString) + timeSuffix;
        foreach (var user in ClanManager.Users)
            BackEndManager.Instance?.Clans.NotifyAboutWar(user.UserNick, NoteCodes.WarDeclaration, ownClanText);
        BackEndManager.Instance?.Clans.NotifyCommanders(enemyClan.Name, NoteCodes.WarDeclaration, enemyClanText);
        BrigadeBattlesController.Setup();
        FindOpponents(""); // refreshes the list, because clans that are at war now can't be challenged
    }

    /// <summary>
    /// Tells the members of the next opponent's clan to update their list of wars, because the player's clan has been disbanded.
    /// </summary>
    public static void NotifyOpponent()
    {
        if (BrigadeBattlesController.Wars.FirstOrDefault(static war => war.IsOpen)?.EnemyTag is not { } tag) return;
        BackEndManager.Instance?.Clans.Find(tag, clans =>
        {
            var opponents = clans.FirstOrDefault(clan => clan.Tag == tag)?.Users ?? [];
            foreach (var user in opponents) ChatManager.Instance?.Call(LobbyCalls.SendCheckYourWar, "", user.UserNick);
        });
    }

    /// <inheritdoc cref="BrigadeBattlesController.AddUserToBattle"/>
    public void AddToTeam(string nick)
    {
        if (BrigadeBattlesController.ActualBrigadeWar is not { } war)
            ChatNotices.ShowRefusal(UiText.TeamNotOpenYet, ActualChatPanel.BrigadeBattle);
        else if (BrigadeBattlesController.IsTeamFull) ChatNotices.ShowRefusal(UiText.TeamIsFull, ActualChatPanel.BrigadeBattle);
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
    public void HandleEraReply(string nick, string era)
    {
        if (_pendingEraRequests.Remove(nick)) AddIfEraMatches(nick, era);
    }

    private static void AddIfEraMatches(string nick, string era)
    {
        if (BrigadeBattlesController.ActualBrigadeWar is not { } war) return;
        if (ClanManager.MyUser is not { CanIAddOrRemoveFromBattle: true }) return;
        if (BrigadeBattlesController.WarPlayers.Contains(nick) || BrigadeBattlesController.IsTeamFull) return;
        if (era == $"{EnumEra.ww2}" == (war.Era == "WW2")) ChangeTeam(AddToTeamCommand, LobbyCalls.SendInvidationToBrigadeBattle, nick);
        else
        {
            var reason = nick == ChatManager.OwnName ? UiText.SelectVehicleOfEra : UiText.PlayerHasWrongEra;
            ChatNotices.ShowRefusal(reason, ActualChatPanel.BrigadeBattle);
        }
    }

    public static void RemoveFromTeam(string nick) =>
        ChangeTeam(RemoveFromTeamCommand, LobbyCalls.DeleteuserFromBrigadeBattle, nick);

    private static void ChangeTeam(string command, LobbyCall lobbyCall, string nick) =>
        BackEndManager.Instance?.ClanWars.SaveTeamChange(command, nick + Separator.Clan, id =>
        {
            if (id != "") ChatManager.Instance?.Call(lobbyCall, id);
            BrigadeBattlesController.LoadTeam();
        });
}
