namespace Fenwaith.Game;

/// <summary>
/// Decides how well the bots of each team fight. A team with more players would win three of four battles, so its bots get worse and those
/// of the other team better. A bot's skill is its league: 0 for novices, 1 for <see cref="BotLeague.League1"/> and so on. A team's
/// handicap is the number of leagues by which its bots have to be worse than the other team's, or negative if they have to be better.
/// </summary>
internal sealed class TeamHandicap(TeamCensus census)
{
    private const float MaxSkill = (float)BotLeague.League3;

    /// <summary>A larger but weaker team's bots are better by at most this many leagues, so that skilled opponents keep an edge.</summary>
    private const float MaxBotAdvantage = 1;

    /// <summary>A handicap that exceeds <see cref="MaxSkill"/> by this much makes bots stop going easy on the team's players.</summary>
    private const float LeniencyFadeRange = 7.5f;

    /// <summary>League of the weakest player in the battle. It determines how well the bots fight on average.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    private bool IsTeamALarger => census.TeamAPlayerCount > census.TeamBPlayerCount;

    /// <summary>Skill of a team's bots. A fraction means a skill between two leagues.</summary>
    public float GetBotSkill(bool isTeamA)
    {
        var handicap = Math.Clamp(GetHandicap(isTeamA), -MaxSkill, MaxSkill);
        var skillDifference = Math.Abs(handicap); // between the bots of the two teams

        // With a difference of 1, bots of league 2 get the skills 1.5 and 2.5, and those of league 3, the best one, 2 and 3.
        var lowerSkill = Math.Clamp((float)League - skillDifference / 2, 0, MaxSkill - skillDifference);
        return handicap > 0 ? lowerSkill : lowerSkill + skillDifference;
    }

    /// <summary>How much bots go easy on a team's players, from 0 to 1.</summary>
    public float GetTeamLeniency(bool isTeamA)
    {
        var excessHandicap = GetHandicap(isTeamA) - MaxSkill; // beyond the largest difference between the teams' bots
        return Math.Clamp(1 - excessHandicap / LeniencyFadeRange, 0, 1);
    }

    private float GetHandicap(bool isTeamA)
    {
        var isLargerTeam = isTeamA == IsTeamALarger; // doesn't matter for teams of equal size, whose handicap is 0
        return isLargerTeam ? GetLargerTeamHandicap() : -GetLargerTeamHandicap();
    }

    /// <summary>Returns the handicap of the team with more players. 0 if both have equally many, or one has none.</summary>
    /// <example>
    /// The larger team's players usually destroy 2 enemies more, there are 8 bots, and HandicapPerKill is 9. Then its bots are
    /// 2 * 9 / 8 = 2.25 leagues worse than those of the smaller team.
    /// </example>
    private float GetLargerTeamHandicap()
    {
        if (!census.HasOpposingPlayers || census.TeamAPlayerCount == census.TeamBPlayerCount) return 0;
        var killLead = IsTeamALarger ? census.TeamAKillLead : -census.TeamAKillLead;
        var handicapPerKill = ExpertSystem.GetAbility(ParameterType.HandicapPerKill, League);
        var handicap = killLead * handicapPerKill / Math.Max(census.BotCount, 1);
        return Math.Max(handicap, -MaxBotAdvantage);
    }

    /// <summary>Called whenever the list of vehicles changes.</summary>
    public void UpdateLeague(VehicleController[] players)
    {
        if (players.Length > 0) League = players.Min(GetPlayerLeague);
    }

    public static BotLeague GetPlayerLeague(VehicleController player) => (BotLeague)Tanks.GetLeague(player.TankId);
}
