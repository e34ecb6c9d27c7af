using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Responds when friends, members of the clan, the teammate or partners in a private chat enter or leave the lobby room.
/// </summary>
/// <param name="lobby">The component that runs the delayed checks.</param>
internal sealed class LobbyPresence(ChatManager lobby, Platoon platoon, PlatoonReunion reunion)
{
    /// <summary>How long to wait before asking the server what a player is doing who has left. It only knows after a moment.</summary>
    private const double StatusDelaySeconds = 2;

    private static readonly CallLimiter _limiter = Social.CallLimiter;

    /// <summary>Players who have left the lobby room, and haven't been looked up yet.</summary>
    private readonly HashSet<string> _departedPlayers = [];

    public void OnPlayerJoined(Player player)
    {
        Social.PlayerActivity.LeftFriends.Remove(player.Name.Trim());
        _departedPlayers.Remove(player.Name); // the player is back, so there is no need to check why they left
        if (player.Name == platoon.TeammateNick)
        {
            if (lobby.IsPlatoonActual) platoon.SendReadyState(); // the teammate couldn't receive it in another room
            else reunion.AwaitTeammate(); // after a restart, the teammate's game may no longer know of the platoon
        }
        // While disconnected, the other player may have written private messages without being able to announce them.
        if (Social.PrivateChats.Find(player.Name) is { Left: false }) Social.PrivateChats.FetchMessages(player.Name);
    }

    public void OnPlayerLeft(Player player)
    {
        if (lobby.IsPlatoonActual) return; // both players are leaving the lobby room for their battle
        if (player.Name == platoon.TeammateNick)
        {
            // The limiter may run this later, when the menu has been loaded again.
            _limiter.Run(LimitedRequest.DepartedTeammate, () => ChatManager.Instance?.Begin(HandleDepartedPlayers([player.Name])));
        }
        else if (NicknameTracker.IsKnown(player.Name))
        {
            _departedPlayers.Add(player.Name); // many players may leave at the same time, so one request checks several of them
            _limiter.Run(LimitedRequest.DepartedPlayers, CheckDepartedPlayers);
        }
        // The player has gone offline or started a battle.
        if (Social.Contacts.IsFriend(player.Name)) UpdateBusyList(LimitedRequest.BusyFriends, PlayerListKind.Friends);
        if (Social.Clan.HasMember(player.Name)) UpdateBusyList(LimitedRequest.BusyClanMembers, PlayerListKind.ClanMembers);
    }

    private void CheckDepartedPlayers()
    {
        if (_departedPlayers.Count > 0 && lobby.IsLive) lobby.Begin(HandleDepartedPlayers([.. _departedPlayers]));
        _departedPlayers.Clear();
    }

    /// <summary>
    /// Handles players who have left the lobby room. First asks the server for new nicknames, because a player who changes theirs leaves
    /// the room and returns under the new one.
    /// </summary>
    private IEnumerator<Wait> HandleDepartedPlayers(string[] nicks)
    {
        if (NicknameTracker.Refresh(nicks) is { } request) yield return Wait.ForOperation(request);
        foreach (var nick in nicks) reunion.OnPlayerDisconnected(nick);
    }

    private void UpdateBusyList(LimitedRequest request, PlayerListKind list) => lobby.RunAfter(StatusDelaySeconds, () =>
        _limiter.Run(request, () => BackEndManager.Instance?.Players.FetchBusyPlayers(list)));
}
