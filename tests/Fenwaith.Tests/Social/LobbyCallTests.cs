using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LobbyCallTests
{
    /// <summary>Bob is the player's mate; Gus leads his clan, in which Sam is a soldier.</summary>
    [Theory]
    [InlineData("SendPlatoonDenied", "Ann*%&%*me", "Ann", true)]
    [InlineData("SendPlatoonDenied", "Bob*%&%*me", "Ann", false)] // would end the platoon with Bob
    [InlineData("SendChatMessageForPlatoon", "Bob&me#Private room", "Bob", true)]
    [InlineData("SendChatMessageForPlatoon", "Bob&me#Private room", "Ann", false)]
    [InlineData("SendILeftFromApp", "Bob", "Ann", false)]
    [InlineData("SendDismissClan", "", "Gus", true)]
    [InlineData("SendDismissClan", "", "Sam", false)]
    [InlineData("SendExclusionFromClan", "me*#%#*Owls", "Ann", false)]
    [InlineData("SendRefreshClanUsers", "Ann*#%#*2*%&%*", "Sam", true)]
    [InlineData("SendRefreshClanUsers", "Ann*#%#*2*%&%*", "Ann", false)]
    public void Nobody_speaks_for_somebody_else(string call, string text, string caller, bool isBelieved)
    {
        using var game = GameHost.Start();
        Companions.Mate = "Bob";
        (Companions.Clan["Gus"], Companions.Clan["Sam"]) = (StaticIdentifiers.GeneralID, StaticIdentifiers.SoldierID);
        Assert.Equal(isBelieved, LobbyCalls.Find(call)!.IsBelieved(caller, text));
    }

    [Theory]
    [InlineData("Sam", 1)]
    [InlineData("Gus", 0)]
    public void Lines_of_whom_the_player_has_blocked_are_no_news(string caller, int news)
    {
        using var game = TestGame.Start();
        UserSettings.Instance.BlackListForChat = "Gus" + UserRelations.separate;
        RequestController.Take(LobbyCalls.SendClanChatMessage, "", caller);
        Assert.Equal(news, NotificationController.NewsOf(ActualChatPanel.Clan));
    }
}
