namespace Fenwaith.Game;

// Players fight each other, and one side has more of them. It would win three battles of four, so bots make up for it: those beside
// players who usually destroy more enemies fight worse, and the others better.
public sealed partial class AIManager
{
    /// <summary>Between the worst and the best bots.</summary>
    private const float AllLeagues = (float)BotLeague.League3;

    /// <summary>So many leagues more would be needed where nobody of the better side is spared any more.</summary>
    private const float NoMercy = 7.5f;

    /// <summary>Leagues by which several newcomers get better bots than one veteran: he keeps some of his lead.</summary>
    private const float MostHelp = 1;

    private readonly Dictionary<int, float> _skills = [];
    private readonly HashSet<int> _deserters = [];
    private (int A, int B) _players;

    /// <summary>Enemies that the players of side A usually destroy more than the others.</summary>
    private float _leadOfA;

    /// <summary>Players fight each other, and not bots alone.</summary>
    private bool HasRivals => _players is { A: > 0, B: > 0 };

    /// <summary>How well a side's bots fight, also between two leagues.</summary>
    public float LeagueOf(bool isTeamA)
    {
        var lost = Math.Clamp(LeaguesLost(isTeamA), -AllLeagues, AllLeagues);
        var apart = Math.Abs(lost);
        var worse = Math.Clamp((float)League - apart / 2, 0, AllLeagues - apart);
        return lost > 0 ? worse : worse + apart;
    }

    /// <summary>
    /// From 0 to 1: what a few bots can't make up for however well they fight, they do by sparing the players of the better side less.
    /// </summary>
    private float MercyOnSide(bool isTeamA) => Math.Clamp(1 - (LeaguesLost(isTeamA) - AllLeagues) / NoMercy, 0, 1);

    /// <summary>
    /// By which a side's bots have to be worse than the others'. Whoever fights bots alone, or as many players, keeps his advantage.
    /// </summary>
    private float LeaguesLost(bool isTeamA)
    {
        if (!HasRivals || _players.A == _players.B) return 0;
        var isAMore = _players.A > _players.B;
        var bots = Math.Max(_tankCtrls.Count - _players.A - _players.B, 1);
        var lost = (isAMore ? _leadOfA : -_leadOfA) * ExpertSystem.GetParameters(ParameterType.LeaguesForEnemy, League) / bots;
        return Math.Max(lost, -MostHelp) * (isTeamA == isAMore ? 1 : -1);
    }

    /// <summary>
    /// Whoever leaves while he could still fight is no help to his side any more, also once others have destroyed his vehicle.
    /// </summary>
    private void CountPlayers()
    {
        (_players, _leadOfA) = (default, 0);
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsBot) continue;
            if (vehicle.tankNetwork is not { IsDriverAway: true }) _deserters.Remove(vehicle.PlayerId);
            else if (!vehicle.IsDestroyed) _deserters.Add(vehicle.PlayerId);
            if (_deserters.Contains(vehicle.PlayerId)) continue;
            var skill = _skills.GetValueOrDefault(vehicle.PlayerId);
            _leadOfA += vehicle.isTeamA ? skill : -skill;
            if (vehicle.isTeamA) _players.A++;
            else _players.B++;
        }
    }

    /// <summary>Enemies that he usually destroys, more than the bot whose place he takes.</summary>
    private float SkillOf(VehicleController player)
    {
        var record = GameConfig.startingList is { } list && list.Has(player.PlayerId) ? list[player.PlayerId] : "";
        return GameNetwork.DepackSkillFromNetPlayerName(record) / 10f - ExpertSystem.GetParameters(ParameterType.EnemiesByBot, League);
    }
}
