namespace Fenwaith.Game;

// Players fight each other, and one side has more of them. It would win three battles of four, so bots make up for it: those beside
// more players fight worse, and the others better. How much a player more is worth shows in the battle, by what each side's players do
// together: a veteran and a newcomer against a veteran have only the newcomer more.
public sealed partial class AIManager
{
    /// <summary>What each seems to have done before the first shot, in enemies destroyed: a few hits tell little.</summary>
    private const float UsualPlayer = 0.5f, UsualBot = 0.2f;

    /// <summary>Whoever does so many times as much as a bot is worth no more than one: others spare him.</summary>
    private const float AsGoodAsBot = 1.2f;

    /// <summary>By which the sides' bots differ, shared among all bots, for a player who does as much as one bot more.</summary>
    private const float LeaguesForPlayer = 8;

    /// <summary>Between the worst and the best bots.</summary>
    private const float AllLeagues = (float)BotLeague.League3;

    private readonly HashSet<int> _deserters = [];
    private readonly Dictionary<int, float> _destroyedBy = [];
    private (int A, int B) _players;
    private float _destroyedByBots;

    /// <summary>What the players of side A have done more than the others, in enemies destroyed.</summary>
    private float _leadOfA;

    /// <summary>Players fight each other, and not bots alone.</summary>
    private bool HasRivals => _players is { A: > 0, B: > 0 };

    /// <summary>By which the bots of both sides would have to differ.</summary>
    private float LeaguesApart
    {
        get
        {
            var more = MoreOf(isTeamA: true);
            var bots = Math.Max(_tankCtrls.Count - _players.A - _players.B, 1);
            var timesBetter = _leadOfA / (UsualBot + _destroyedByBots / bots);
            return Math.Max(Math.Sign(more) * (timesBetter - more * AsGoodAsBot), 0) * LeaguesForPlayer / bots;
        }
    }

    /// <summary>How well a side's bots fight, also between two leagues.</summary>
    public float LeagueOf(bool isTeamA)
    {
        var more = MoreOf(isTeamA);
        if (more == 0) return (float)League;
        var apart = Math.Min(LeaguesApart, AllLeagues);
        var worse = Math.Clamp((float)League - apart / 2, 0, AllLeagues - apart);
        return more > 0 ? worse : worse + apart;
    }

    /// <summary>
    /// From 0 to 1: what a few bots can't make up for however well they fight, they do by sparing the players of the larger side less.
    /// </summary>
    private float MercyOnSide(bool isTeamA) => MoreOf(isTeamA) > 0 ? Math.Clamp(2 - LeaguesApart / AllLeagues, 0, 1) : 1;

    /// <summary>Players, compared with the other side. Whoever fights bots alone keeps his advantage.</summary>
    private int MoreOf(bool isTeamA) => !HasRivals ? 0 : isTeamA ? _players.A - _players.B : _players.B - _players.A;

    /// <summary>Whoever leaves while he could still fight is no help to his side any more, also once others have destroyed his vehicle.</summary>
    private void CountPlayers()
    {
        (_players, _leadOfA) = (default, 0);
        foreach (var vehicle in _tankCtrls)
        {
            if (vehicle.IsBot) continue;
            if (vehicle.tankNetwork is not { IsDriverAway: true }) _deserters.Remove(vehicle.PlayerId);
            else if (!vehicle.IsDestroyed) _deserters.Add(vehicle.PlayerId);
            if (_deserters.Contains(vehicle.PlayerId)) continue;
            var done = UsualPlayer + _destroyedBy.GetValueOrDefault(vehicle.PlayerId);
            _leadOfA += vehicle.isTeamA ? done : -done;
            if (vehicle.isTeamA) _players.A++;
            else _players.B++;
        }
    }

    private void Credit(VehicleController shooter, in Harm harm)
    {
        var share = (float)harm.Lost / Math.Max(harm.Vehicle.MaxHP, 1);
        if (shooter.IsBot) _destroyedByBots += share;
        else _destroyedBy[shooter.PlayerId] = _destroyedBy.GetValueOrDefault(shooter.PlayerId) + share;
    }
}
