namespace Fenwaith.Game;

/// <summary>Responds when the teammate, partners in a private chat or other known players enter or leave the lobby room.</summary>
/// <param name="lobby">The component that runs the delayed checks.</param>
internal sealed class LobbyPresence(
    LobbyMember lobby, Platoon platoon, PlatoonReunion reunion, PrivateChats privateChats, IncomingPrivateChats incomingChats,
    NicknameTracker nicknameTracker, CallLimiter limiter)
{
    /// <summary>Players who have left the lobby room, and haven't been looked up yet.</summary>
    private readonly HashSet<string> _departedPlayers = [];

    public void OnPlayerJoined(Player player)
    {
        _departedPlayers.Remove(player.Name); // the player is back, so there is no need to check why they left
        if (player.Name == platoon.TeammateNick)
        {
            if (lobby.IsLeavingForBattle) platoon.SendReadyState(); // the teammate couldn't receive it in another room
            else reunion.AwaitTeammate(); // after a restart, the teammate's game may no longer know of the platoon
        }
        // While disconnected, the other player may have written private messages without being able to announce them.
        if (privateChats.Find(player.Name) is { IsActive: true }) incomingChats.FetchMessages(player.Name);
    }

    public void OnPlayerLeft(Player player)
    {
        if (player.Name == platoon.TeammateNick)
        {
            // The limiter may run this later, when the menu has been loaded again.
            limiter.RunNowOrLater(LimitedRequest.DepartedTeammate, () => ChatManager.Instance?.Begin(HandleDepartedPlayers([player.Name])));
        }
        else if (nicknameTracker.IsKnown(player.Name))
        {
            _departedPlayers.Add(player.Name); // many players may leave at the same time, so one request checks several of them
            limiter.RunNowOrLater(LimitedRequest.DepartedPlayers, CheckDepartedPlayers);
        }
    }

    private void CheckDepartedPlayers()
    {
        if (_departedPlayers.Count > 0 && lobby.IsLive) lobby.Begin(HandleDepartedPlayers([.. _departedPlayers]));
        _departedPlayers.Clear();
    }

    /// <summary>Handles players who have left the lobby room, unless they have only changed their nicknames.</summary>
    private IEnumerator<Wait> HandleDepartedPlayers(string[] nicks)
    {
        if (nicknameTracker.Refresh(nicks) is { } request) yield return Wait.ForOperation(request);
        foreach (var nick in nicks) reunion.OnPlayerDisconnected(nick);
    }
}
