using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class LeaderBoardTests
{
    /// <summary>
    /// Each case lists the server's successive responses, followed by the rank and the change of rank that the leaderboard shows in the
    /// end.
    /// </summary>
    [Theory]
    [InlineData("500", "500", "")] // there is no earlier rank to compare with
    [InlineData("120 95", "95", "+ 25")]
    [InlineData("95 120", "120", "-")]
    [InlineData("95 95", "95", "")]
    [InlineData("95 NOTNICK", "95", "")]
    public void Leaderboard_shows_how_the_players_rank_has_changed(string responses, string rank, string rankChange)
    {
        using var game = GameHost.Start();
        var leaderboard = new LeaderBoardController
        {
            Profile = UserSettings.Instance, MyOrder = new(), PlusText = new(), ArrowUp = new("Up"), ArrowDown = new("Down"),
        };
        _ = new Node("Plus") { leaderboard.PlusText };
        foreach (var response in responses.Split(' ')) leaderboard.SetArrows(response);
        Assert.Equal(rank, leaderboard.MyOrder.Text);
        var shownChange = leaderboard.ArrowDown.IsOn ? "-" : "";
        if (leaderboard.ArrowUp.IsOn) shownChange = leaderboard.PlusText.Text;
        Assert.Equal(rankChange, shownChange);
    }
}
