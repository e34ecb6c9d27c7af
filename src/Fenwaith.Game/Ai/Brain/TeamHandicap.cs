namespace Fenwaith.Game;

/// <summary>Gives the weaker team better bots if one team has more players, which would otherwise win three of four battles.</summary>
internal sealed class TeamHandicap(TeamCensus census)
{
    private const float MaxSkill = (float)BotLeague.League3; // skill of the best bots. Skill is counted in leagues, from 0 for novices
    private const float LeniencyFadeRange = 7.5f; // range of handicaps, above MaxSkill, over which bots stop going easy on a team's players
    private const float MaxBotAdvantage = 1; // of a larger but weaker team, so that a skilled player on the other keeps an edge

    /// <summary>League of the weakest player in the battle. It determines how well the bots fight on average.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    private bool IsTeamALarger => census.TeamAPlayerCount > census.TeamBPlayerCount;

    /// <summary>Skill of a team's bots. A fraction means a skill between two leagues.</summary>
    public float GetBotSkill(bool isTeamA)
    {
        var handicap = Math.Clamp(GetHandicap(isTeamA), -MaxSkill, MaxSkill);
        var skillGap = Math.Abs(handicap);
        var worseSkill = Math.Clamp((float)League - skillGap / 2, 0, MaxSkill - skillGap);
        var isWorseTeam = handicap > 0;
        return isWorseTeam ? worseSkill : worseSkill + skillGap;
    }

    /// <summary>How much bots go easy on a team's players, from 0 to 1. Less if worse bots can't make up for a large handicap.</summary>
    public float GetTeamLeniency(bool isTeamA) => Math.Clamp(1 - (GetHandicap(isTeamA) - MaxSkill) / LeniencyFadeRange, 0, 1);

    /// <summary>How many leagues worse a team's bots have to be than the other team's. Negative if they have to be better.</summary>
    private float GetHandicap(bool isTeamA) => isTeamA == IsTeamALarger ? GetLargerTeamHandicap() : -GetLargerTeamHandicap();

    /// <summary>Returns the handicap of the team with more players. 0 if both have equally many, or one has none.</summary>
    /// <example>
    /// The larger team's players usually destroy 2 enemies more, there are 8 bots, and HandicapPerKill is 9. Then its bots are
    /// 2 * 9 / 8 = 2.25 leagues worse than those of the smaller team.
    /// </example>
    private float GetLargerTeamHandicap()
    {
        if (!census.HasOpposingPlayers || census.TeamAPlayerCount == census.TeamBPlayerCount) return 0;
        var skillLead = IsTeamALarger ? census.TeamASkillLead : -census.TeamASkillLead;
        var handicap = skillLead * ExpertSystem.GetParameters(ParameterType.HandicapPerKill, League) / Math.Max(census.BotCount, 1);
        return Math.Max(handicap, -MaxBotAdvantage);
    }

    /// <summary>Determines the league and the skill of all players. Called whenever the list of vehicles changes.</summary>
    public void RatePlayers(VehicleController[] players, StartingList? startingList)
    {
        if (players.Length > 0) League = players.Min(GetPlayerLeague);
        foreach (var player in players) census.SetSkill(player.PlayerId, GetPlayerSkill(player.PlayerId, startingList));
    }

    public static BotLeague GetPlayerLeague(VehicleController player) => (BotLeague)Tanks.GetLeague(player.TankId);

    /// <summary>How many more enemies the player usually destroys than a bot would in their place.</summary>
    private float GetPlayerSkill(int playerId, StartingList? startingList)
    {
        var averageKillsTimesTen = startingList?.Has(playerId) == true
            ? ParticipantRecord.Parse(startingList[playerId]).Skill
            : ParticipantRecord.DefaultSkill;
        return averageKillsTimesTen / 10f - ExpertSystem.GetParameters(ParameterType.AverageKills, League);
    }
}
