using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Keeps track of friends and clan members who leave the lobby room, because they have gone offline or started a battle.</summary>
/// <param name="lobby">The component that runs the delayed requests.</param>
internal sealed class FriendDepartures(
    ChatManager lobby, PlayerActivity activity, Contacts contacts, PlayerClan clan, CallLimiter limiter)
{
    /// <summary>How long to wait before asking the server what a player is doing who has left. It only knows after a moment.</summary>
    private const double StatusDelaySeconds = 2;

    public void OnPlayerJoined(Player player) => activity.LeftFriends.Remove(player.Name.Trim());

    public void OnPlayerLeft(Player player)
    {
        if (contacts.IsFriend(player.Name)) UpdateBusyList(LimitedRequest.BusyFriends, PlayerListKind.Friends);
        if (clan.HasMember(player.Name)) UpdateBusyList(LimitedRequest.BusyClanMembers, PlayerListKind.ClanMembers);
    }

    private void UpdateBusyList(LimitedRequest request, PlayerListKind list) =>
        lobby.RunAfter(StatusDelaySeconds, () => limiter.Run(request, () => activity.FetchBusyPlayers(list)));
}
