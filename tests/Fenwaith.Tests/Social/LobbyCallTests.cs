using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LobbyCallTests
{
    /// <summary>Bob is in the player's platoon. Gus is the general of the player's clan, and Sam is a soldier in it.</summary>
    [Theory]
    [InlineData("SendPlatoonDenied", "Ann*%&%*me", "Ann", true)]
    [InlineData("SendPlatoonDenied", "Bob*%&%*me", "Ann", false)] // Ann must not be able to end the player's platoon with Bob
    [InlineData("SendChatMessageForPlatoon", "Bob&me#Private room", "Bob", true)]
    [InlineData("SendChatMessageForPlatoon", "Bob&me#Private room", "Ann", false)]
    [InlineData("SendILeftFromApp", "Bob", "Ann", false)]
    [InlineData("SendDismissClan", "", "Gus", true)]
    [InlineData("SendDismissClan", "", "Sam", false)]
    [InlineData("SendExclusionFromClan", "me*#%#*Owls", "Ann", false)]
    [InlineData("SendRefreshClanUsers", "Ann*#%#*2*%&%*", "Sam", true)]
    [InlineData("SendRefreshClanUsers", "Ann*#%#*2*%&%*", "Ann", false)]
    public void Remote_calls_are_accepted_only_from_authorised_players(string callName, string text, string caller, bool isAccepted)
    {
        using var game = GameHost.Start();
        var clanMembers = new Dictionary<string, ClanUser>
        {
            ["Gus"] = new("Gus", StaticIdentifiers.GeneralID),
            ["Sam"] = new("Sam", StaticIdentifiers.SoldierID),
        };
        var trustedPlayers = new TrustedPlayers(TeammateNick: "Bob", clanMembers, WarTeam: []);
        Assert.Equal(isAccepted, LobbyCalls.Find(callName)!.IsAllowed(caller, text, trustedPlayers));
    }

    [Theory]
    [InlineData("Sam", 1)]
    [InlineData("Gus", 0)]
    public void Messages_of_blocked_players_do_not_count_as_unread(string caller, int unreadCount)
    {
        using var game = TestGame.StartGame();
        UserSettings.Instance.BlackListForChat = "Gus" + UserRelations.separate;
        Social.Instance.CallDispatcher.Dispatch(LobbyCalls.ClanMessageSent, "", caller);
        Assert.Equal(unreadCount, Social.Instance.ChatTabs.GetUnreadCount(ActualChatPanel.Clan));
    }
}
