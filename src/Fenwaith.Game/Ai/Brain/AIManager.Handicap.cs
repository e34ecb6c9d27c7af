namespace Fenwaith.Game;

// Handicap for teams of unequal size: when players fight each other, bots fight worse beside the stronger players, and better beside the
// others. Without it, the team with one more player would win three battles out of four.
public sealed partial class AIManager
{
    /// <summary>Number of leagues between the worst and the best bots.</summary>
    private const float LeagueRange = (float)BotLeague.League3;

    /// <summary>
    /// Bots stop going easy on the players of the stronger team altogether when the handicap exceeds <see cref="LeagueRange"/> by this many
    /// leagues.
    /// </summary>
    private const float LeniencyFadeRange = 7.5f;

    /// <summary>
    /// If a team has more players, but weaker ones, its bots are better than the other team's by at most this many leagues. That way, a
    /// veteran on the other team keeps part of their advantage.
    /// </summary>
    private const float MaxBotAdvantage = 1;

    private readonly Dictionary<int, float> _playerSkills = [];
    private readonly HashSet<int> _deserterIds = [];
    private (int TeamA, int TeamB) _playerCounts;

    /// <summary>How many more enemies the players of team A usually destroy in a battle than those of team B.</summary>
    private float _teamASkillLead;

    /// <summary>Whether players fight each other, and not only bots.</summary>
    private bool HasOpposingPlayers => _playerCounts is { TeamA: > 0, TeamB: > 0 };

    /// <summary>
    /// Whether players have fought each other in this battle. Stays true when they leave, or when this player loses the connection.
    /// </summary>
    internal bool HadOpposingPlayers { get; private set; }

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
    private float GetTeamLeniency(bool isTeamA) => Math.Clamp(1 - (GetHandicap(isTeamA) - LeagueRange) / LeniencyFadeRange, 0, 1);

    /// <summary>
    /// How many leagues worse a team's bots have to be than the other team's. 0 if players fight only bots, or if both teams have equally
    /// many players.
    /// </summary>
    private float GetHandicap(bool isTeamA)
    {
        if (!HasOpposingPlayers || _playerCounts.TeamA == _playerCounts.TeamB) return 0;
        var isTeamALarger = _playerCounts.TeamA > _playerCounts.TeamB;
        var botCount = Math.Max(_tankCtrls.Count - _playerCounts.TeamA - _playerCounts.TeamB, 1);
        var handicap = (isTeamALarger ? _teamASkillLead : -_teamASkillLead)
            * ExpertSystem.GetParameters(ParameterType.HandicapPerKill, League) / botCount;
        return Math.Max(handicap, -MaxBotAdvantage) * (isTeamA == isTeamALarger ? 1 : -1);
    }

    /// <summary>
    /// Counts the players of each team and adds up their skill. Excludes deserters, who left while their vehicle could still fight.
    /// </summary>
    private void CountPlayers()
    {
        (_playerCounts, _teamASkillLead) = (default, 0);
        foreach (var vehicle in _tankCtrls)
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

    /// <summary>How many more enemies the player usually destroys than a bot would in their place.</summary>
    private float GetSkill(VehicleController player)
    {
        var playerRecord = GameConfig.startingList is { } startingList && startingList.Has(player.PlayerId)
            ? startingList[player.PlayerId]
            : "";
        return GameNetwork.DepackSkillFromNetPlayerName(playerRecord) / 10f
            - ExpertSystem.GetParameters(ParameterType.AverageKills, League);
    }
}
