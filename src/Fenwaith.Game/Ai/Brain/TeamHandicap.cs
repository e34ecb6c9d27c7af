namespace Fenwaith.Game;

/// <summary>
/// Handicap for battles in which both teams have players, but not equally many. Bots on the stronger team fight worse, and bots on the
/// weaker team fight better. Without the handicap, the team with one more player would win three battles out of four.
/// </summary>
internal sealed class TeamHandicap(TeamCensus census)
{
    /// <summary>Number of leagues between the worst and the best bots.</summary>
    private const float LeagueRange = (float)BotLeague.League3;

    /// <summary>
    /// Bots no longer go easy on a team's players when the team's handicap is this many leagues above <see cref="LeagueRange"/>.
    /// </summary>
    private const float LeniencyFadeRange = 7.5f;

    /// <summary>
    /// If the larger team has the weaker players, its bots are better by at most this many leagues. That way, a skilled player on the
    /// smaller team keeps an advantage.
    /// </summary>
    private const float MaxBotAdvantage = 1;

    /// <summary>League of the weakest player in the battle. It determines how well the bots fight.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    /// <summary>Skill level of a team's bots. A fraction means a level between two leagues.</summary>
    public float GetLeague(bool isTeamA)
    {
        var handicap = Math.Clamp(GetHandicap(isTeamA), -LeagueRange, LeagueRange);
        var leagueGap = Math.Abs(handicap);
        var lowerLeague = Math.Clamp((float)League - leagueGap / 2, 0, LeagueRange - leagueGap);
        return handicap > 0 ? lowerLeague : lowerLeague + leagueGap;
    }

    /// <summary>
    /// How much bots go easy on a team's players, from 0 (not at all) to 1. Drops when the handicap is too large for the bots' skill alone
    /// to make up for it.
    /// </summary>
    public float GetTeamLeniency(bool isTeamA) => Math.Clamp(1 - (GetHandicap(isTeamA) - LeagueRange) / LeniencyFadeRange, 0, 1);

    /// <summary>
    /// Number of leagues by which a team's bots have to be worse than the other team's. Negative if they have to be better.
    /// </summary>
    /// <example>
    /// Team A has one more player, its players usually destroy 2 enemies more, there are 8 bots, and HandicapPerKill is 9. Then the bots of
    /// team A are 2 * 9 / 8 = 2.25 leagues worse than those of team B.
    /// </example>
    private float GetHandicap(bool isTeamA)
    {
        if (!census.HasOpposingPlayers || census.TeamAPlayerCount == census.TeamBPlayerCount) return 0;
        var isTeamALarger = census.TeamAPlayerCount > census.TeamBPlayerCount;
        var skillLead = isTeamALarger ? census.TeamASkillLead : -census.TeamASkillLead;
        var handicap = skillLead * ExpertSystem.GetParameters(ParameterType.HandicapPerKill, League) / Math.Max(census.BotCount, 1);
        return Math.Max(handicap, -MaxBotAdvantage) * (isTeamA == isTeamALarger ? 1 : -1);
    }

    /// <summary>Determines the skill of all players, and the league. The league is the same on all clients.</summary>
    public void RatePlayers(VehicleController[] players, StartingList? startingList)
    {
        if (players.Length > 0) League = players.Min(GetLeague);
        foreach (var player in players) census.SetSkill(player.PlayerId, GetSkill(player.PlayerId, startingList));
    }

    public static BotLeague GetLeague(VehicleController player) => (BotLeague)Tanks.GetLeague(player.TankId);

    /// <summary>How many more enemies the player usually destroys than a bot would in their place.</summary>
    private float GetSkill(int playerId, StartingList? startingList)
    {
        var skill = startingList?.Has(playerId) == true
            ? ParticipantRecord.Parse(startingList[playerId]).Skill
            : ParticipantRecord.DefaultSkill;
        return skill / 10f - ExpertSystem.GetParameters(ParameterType.AverageKills, League);
    }
}
