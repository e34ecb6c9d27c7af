using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Responds when friends, members of the clan, the teammate or partners in a private chat enter or leave the lobby room.
/// </summary>
/// <param name="lobby">The component that runs the delayed checks.</param>
internal sealed class LobbyPresence(ChatManager lobby)
{
    /// <summary>How long to wait before asking the server what a player is doing who has left. It only knows after a moment.</summary>
    private const double StatusDelaySeconds = 2;

    /// <summary>Players who have left the lobby room, and haven't been looked up yet.</summary>
    private readonly HashSet<string> _departedPlayers = [];

    public void OnPlayerJoined(Player player)
    {
        UserRelations.leftUsers.Remove(player.Name.Trim());
        _departedPlayers.Remove(player.Name); // the player is back, so there is no need to check why they left
        if (player.Name == TrustedPlayers.TeammateNick)
        {
            if (lobby.IsPlatoonActual) PlatoonController.SendReadyState(); // the teammate couldn't receive it in another room
            else PlatoonController.AwaitReturningTeammate(); // after a restart, the teammate's game may no longer know of the platoon
        }
        // While disconnected, the other player may have written private messages without being able to announce them.
        if (PrivateUserCollection.Find(player.Name) is { Left: false }) RequestController.FetchPrivateMessages(player.Name);
    }

    public void OnPlayerLeft(Player player)
    {
        if (lobby.IsPlatoonActual) return; // both players are leaving the lobby room for their battle
        if (player.Name == TrustedPlayers.TeammateNick)
        {
            RequestController.Limiter.Run(LimitedRequest.DepartedTeammate,
                () => ChatManager.Instance?.Begin(HandleDepartedPlayers([player.Name])));
        }
        else if (NicknameTracker.IsKnown(player.Name))
        {
            _departedPlayers.Add(player.Name); // many players may leave at the same time, so one request checks several of them
            RequestController.Limiter.Run(LimitedRequest.DepartedPlayers,
                static () => ChatManager.Instance?.Presence.CheckDepartedPlayers());
        }
        // The player has gone offline or started a battle.
        if (UserRelations.Friends.Contains(player.Name)) UpdateBusyList(LimitedRequest.BusyFriends, PlayerListKind.Friends);
        if (TrustedPlayers.Clan.ContainsKey(player.Name)) UpdateBusyList(LimitedRequest.BusyClanMembers, PlayerListKind.ClanMembers);
    }

    public void CheckDepartedPlayers()
    {
        if (_departedPlayers.Count > 0) lobby.Begin(HandleDepartedPlayers([.. _departedPlayers]));
        _departedPlayers.Clear();
    }

    /// <summary>
    /// Handles players who have left the lobby room. First asks the server for new nicknames, because a player who changes theirs leaves
    /// the room and returns under the new one.
    /// </summary>
    private static IEnumerator<Wait> HandleDepartedPlayers(string[] nicks)
    {
        if (NicknameTracker.Refresh(nicks) is { } request) yield return Wait.ForOperation(request);
        foreach (var nick in nicks) PlatoonController.OnTeammateDisconnected(nick);
    }

    private void UpdateBusyList(LimitedRequest request, PlayerListKind list) => lobby.RunAfter(StatusDelaySeconds, () =>
        RequestController.Limiter.Run(request, () => BackEndManager.Instance?.Players.FetchBusyPlayers(list)));
}
