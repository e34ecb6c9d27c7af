namespace Fenwaith.Game;

/// <summary>
/// Handicap for battles in which both teams have players, but not equally many. Bots on the stronger team fight worse, and bots on the
/// weaker team fight better. Without the handicap, the team with one more player would win three battles out of four.
/// </summary>
internal sealed class TeamHandicap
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

    private readonly Dictionary<int, float> _playerSkills = [];
    private readonly HashSet<int> _deserterIds = [];
    private (int TeamA, int TeamB) _playerCounts;
    private int _vehicleCount;

    /// <summary>How many more enemies the players of team A usually destroy in a battle than those of team B.</summary>
    private float _teamASkillLead;

    /// <summary>League of the weakest player in the battle. It determines how well the bots fight.</summary>
    public BotLeague League { get; set; } = BotLeague.League1;

    /// <summary>Whether players fight each other, and not only bots.</summary>
    public bool HasOpposingPlayers => _playerCounts is { TeamA: > 0, TeamB: > 0 };

    /// <summary>
    /// Whether players have fought each other in this battle. Stays true when they leave, or when this player loses the connection.
    /// </summary>
    public bool HadOpposingPlayers { get; private set; }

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
    private float GetHandicap(bool isTeamA)
    {
        if (!HasOpposingPlayers || _playerCounts.TeamA == _playerCounts.TeamB) return 0;
        var isTeamALarger = _playerCounts.TeamA > _playerCounts.TeamB;
        var botCount = Math.Max(_vehicleCount - _playerCounts.TeamA - _playerCounts.TeamB, 1);
        var handicap = (isTeamALarger ? _teamASkillLead : -_teamASkillLead)
            * ExpertSystem.GetParameters(ParameterType.HandicapPerKill, League) / botCount;
        return Math.Max(handicap, -MaxBotAdvantage) * (isTeamA == isTeamALarger ? 1 : -1);
    }

    /// <summary>Determines the skill of all players, and the league. The league is the same on all clients.</summary>
    public void RatePlayers(VehicleController[] players)
    {
        if (players.Length > 0) League = players.Min(GetLeague);
        foreach (var player in players) _playerSkills[player.PlayerId] = GetSkill(player);
    }

    public static BotLeague GetLeague(VehicleController player) => (BotLeague)Tanks.GetLeague(player.TankId);

    /// <summary>How many more enemies the player usually destroys than a bot would in their place.</summary>
    private float GetSkill(VehicleController player)
    {
        var skill = GameConfig.startingList is { } startingList && startingList.Has(player.PlayerId)
            ? ParticipantRecord.Parse(startingList[player.PlayerId]).Skill
            : ParticipantRecord.DefaultSkill;
        return skill / 10f - ExpertSystem.GetParameters(ParameterType.AverageKills, League);
    }

    /// <summary>
    /// Counts the players of each team and adds up their skill. Excludes deserters, who left while their vehicle could still fight.
    /// </summary>
    public void CountPlayers(List<VehicleController> vehicles)
    {
        _vehicleCount = vehicles.Count;
        (_playerCounts, _teamASkillLead) = (default, 0);
        foreach (var vehicle in vehicles)
        {
            if (vehicle.IsBot) continue;
            if (vehicle.tankNetwork is not { IsDriverAway: true }) _deserterIds.Remove(vehicle.PlayerId);
            else if (!vehicle.IsDestroyed) _deserterIds.Add(vehicle.PlayerId);
            if (_deserterIds.Contains(vehicle.PlayerId)) continue;
            var skill = _playerSkills.GetValueOrDefault(vehicle.PlayerId);
            _teamASkillLead += vehicle.isTeamA ? skill : -skill;
            if (vehicle.isTeamA) _playerCounts.TeamA++;
            else _playerCounts.TeamB++;
        }
        HadOpposingPlayers |= HasOpposingPlayers;
    }
}
