using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class TeamBalanceTests
{
    /// <summary>
    /// Each player is given as "strength/platoon", and each bot as "strength/bot". The expected teams are lists of strengths. No two
    /// players have the same strength.
    /// </summary>
    [Theory]
    [InlineData("70 100 80 90", "100 70", "90 80")]
    [InlineData("50 40", "40", "50")] // the weaker player is in team A
    [InlineData("30/7 90 40/7", "30 40", "90")]
    [InlineData("10/1 11/1 20/2 21/2 30/3 31/3", "10 11 31", "20 21 30")] // neither team has room for both players of the last platoon
    [InlineData("10/1 11/1 20/2 21/2 90 80", "10 11 90", "20 21 80")]
    [InlineData("99 10 11 12 13 14", "99 10 11", "14 13 12")] // the strongest player gets the weakest teammates
    [InlineData("10 11 12 13/bot 14/bot", "13 11 10", "14 12")] // humans aren't all put into one team against bots
    [InlineData("10 13 11/bot 12/bot", "12 10", "13 11")] // humans share teams with bots even if that is less balanced
    [InlineData("10 13 11/-1 12/bot", "12 10", "13 11")] // a bot host doesn't count as a third human player
    [InlineData("30/1 31/1 10 11 12/bot 13/bot", "30 31 12", "10 11 13")] // the team with the platoon gets no third human player
    [InlineData("x 20 30/y 40", "40 0", "30 20")] // invalid strengths and platoons in forged records count as zero
    [ExpectsErrors("StringToInt")]
    public void Platoons_stay_together_and_teams_are_balanced(string players, string teamA, string teamB)
    {
        using var game = GameHost.Start();
        string[] records = [.. players.Split(' ').Select(CreateRecord)];
        string[] bots = [.. records.Where(static record => record.Contains("bot", StringComparison.Ordinal))];
        var startingList = new StartingList(records[0], GameNetwork.SortPlayersForTeamMaking(records, bots));
        Assert.Equal(
            (SortStrengths(teamA), SortStrengths(teamB)),
            (GetSortedStrengths(startingList.GetTeamAPlayers()), GetSortedStrengths(startingList.GetTeamBPlayers())));

        static string CreateRecord(string playerDescription, int playerNumber)
        {
            var fields = playerDescription.Split('/');
            var platoon = fields is [_, var platoonId] ? platoonId : "0";
            return $"{fields[0].PadLeft(5, '0')}_{playerNumber}.%$%.N{playerNumber}.%$%.1.%$%.1.%$%.{platoon}.%$%.0";
        }

        static string SortStrengths(string team) => string.Join(' ', team.Split(' ').Select(int.Parse).Order());

        static string GetSortedStrengths(string[] team) =>
            string.Join(' ', team.Select(static record => ParticipantRecord.Parse(record).Strength).Order());
    }
}
