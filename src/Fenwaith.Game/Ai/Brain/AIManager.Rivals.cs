namespace Fenwaith.Game;

// Handicap for uneven teams: when players fight each other, bots fight worse beside the stronger players and better beside the others.
// Without it, the side with one more player wins three battles out of four.
public sealed partial class AIManager
{
    /// <summary>Leagues between the worst and the best bots.</summary>
    private const float LeagueRange = (float)BotLeague.League3;

    /// <summary>How far the handicap may exceed the range of leagues before bots stop going easy on the stronger side's players.</summary>
    private const float LeniencyFadeRange = 7.5f;

    /// <summary>
    /// The most leagues by which a larger but weaker side gets better bots. The veteran on the other side keeps part of their advantage.
    /// </summary>
    private const float MaxBotAdvantage = 1;

    private readonly Dictionary<int, float> _skills = [];
    private readonly HashSet<int> _deserters = [];
    private (int A, int B) _playerCounts;

    /// <summary>How many more enemies the players of side A usually destroy than those of side B.</summary>
    private float _teamASkillLead;

    /// <summary>Whether players fight each other, and not only bots.</summary>
    private bool HasOpposingPlayers => _playerCounts is { A: > 0, B: > 0 };

    /// <summary>
    /// Whether players have fought each other in this battle. Stays true when they leave, or when this player loses the connection.
    /// </summary>
    internal bool HadOpposingPlayers { get; private set; }

    /// <summary>Skill level of a side's bots. A fraction means a level between two leagues.</summary>
    public float LeagueOf(bool isTeamA)
    {
        var lost = Math.Clamp(GetHandicap(isTeamA), -LeagueRange, LeagueRange);
        var apart = Math.Abs(lost);
        var worse = Math.Clamp((float)League - apart / 2, 0, LeagueRange - apart);
        return lost > 0 ? worse : worse + apart;
    }

    /// <summary>
    /// How much bots go easy on a side's players, from 0 to 1. Drops when the handicap is too large for the bots' skill alone to make up
    /// for it.
    /// </summary>
    private float GetTeamLeniency(bool isTeamA) => Math.Clamp(1 - (GetHandicap(isTeamA) - LeagueRange) / LeniencyFadeRange, 0, 1);

    /// <summary>
    /// How many leagues worse a side's bots have to be than the other side's. 0 if players fight only bots, or if both sides have equally
    /// many players.
    /// </summary>
    private float GetHandicap(bool isTeamA)
    {
        if (!HasOpposingPlayers || _playerCounts.A == _playerCounts.B) return 0;
        var isAMore = _playerCounts.A > _playerCounts.B;
        var bots = Math.Max(_tankCtrls.Count - _playerCounts.A - _playerCounts.B, 1);
        var lost = (isAMore ? _teamASkillLead : -_teamASkillLead) * ExpertSystem.GetParameters(ParameterType.HandicapPerKill, League) / bots;
        return Math.Max(lost, -MaxBotAdvantage) * (isTeamA == isAMore ? 1 : -1);
    }

    /// <summary>
    /// Counts the players of each side and adds up their skill. Excludes deserters, who left while their vehicle could still fight.
    /// </summary>
    private void CountPlayers()
    {
        (_playerCounts, _teamASkillLead) = (default, 0);
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsBot) continue;
            if (vehicle.tankNetwork is not { IsDriverAway: true }) _deserters.Remove(vehicle.PlayerId);
            else if (!vehicle.IsDestroyed) _deserters.Add(vehicle.PlayerId);
            if (_deserters.Contains(vehicle.PlayerId)) continue;
            var skill = _skills.GetValueOrDefault(vehicle.PlayerId);
            _teamASkillLead += vehicle.isTeamA ? skill : -skill;
            if (vehicle.isTeamA) _playerCounts.A++;
            else _playerCounts.B++;
        }
        HadOpposingPlayers |= HasOpposingPlayers;
    }

    /// <summary>How many more enemies the player usually destroys than a bot would in their place.</summary>
    private float SkillOf(VehicleController player)
    {
        var record = GameConfig.startingList is { } list && list.Has(player.PlayerId) ? list[player.PlayerId] : "";
        return GameNetwork.DepackSkillFromNetPlayerName(record) / 10f - ExpertSystem.GetParameters(ParameterType.AverageKills, League);
    }
}
