namespace Fenwaith.Game;

/// <summary>Lets the clan's general and commanders choose the players who fight in the next war.</summary>
public sealed class WarTeamSelection(
    Messenger messenger, UserSettings profile, PlayerClan clan, WarSchedule wars, WarTeam team, ChatNotices notices)
{
    private const string AddCommand = "AddUserToWar", RemoveCommand = "DeleteUserFromWar";

    private readonly HashSet<string> _pendingEraRequests = [];

    /// <summary>Adds a player to the team. Another player's game is first asked which era their vehicle is from.</summary>
    public void Add(string nick)
    {
        if (wars.CurrentWar is not { } war) notices.ShowRefusal(UiText.TeamNotOpenYet);
        else if (team.IsFull) notices.ShowRefusal(UiText.TeamIsFull);
        else if (nick == messenger.OwnNick) AddIfEraMatches(nick, $"{profile.Era}");
        else if (!messenger.IsOnline(nick)) notices.ShowRefusal(UiText.OnlinePlayersOnly);
        else
        {
            _pendingEraRequests.Add(nick);
            messenger.Call(LobbyCalls.EraRequested, Records.Join(Separator.Field, nick, war.Era));
        }
    }

    /// <summary>Tells the clan's officers the era of the player's vehicle, which has to match that of the war.</summary>
    internal void SendEra() => messenger.CallWithOwnNick(LobbyCalls.EraReply, $"{profile.Era}");

    /// <summary>Handles a player's reply. All officers receive it, but only the one who has asked adds the player to the team.</summary>
    internal void HandleEraReply(string nick, string era)
    {
        if (_pendingEraRequests.Remove(nick)) AddIfEraMatches(nick, era);
    }

    private void AddIfEraMatches(string nick, string era)
    {
        if (wars.CurrentWar is not { } war || clan.OwnMember is not { CanManageWars: true }) return;
        if (team.Players.Contains(nick) || team.IsFull) return;
        var isModernVehicle = era != $"{EnumEra.ww2}";
        if (isModernVehicle == war.IsModernEra) ChangeTeam(AddCommand, LobbyCalls.FighterAdded, nick);
        else notices.ShowRefusal(nick == messenger.OwnNick ? UiText.SelectVehicleOfEra : UiText.PlayerHasWrongEra);
    }

    public void Remove(string nick) => ChangeTeam(RemoveCommand, LobbyCalls.FighterRemoved, nick);

    private void ChangeTeam(string command, LobbyCall lobbyCall, string nick) =>
        messenger.Server?.ClanWars.SaveTeamChange(command, nick + Separator.Clan, id =>
        {
            if (id != "") messenger.Call(lobbyCall, id);
            team.Load();
        });
}
