namespace Fenwaith.Game;

/// <summary>A set of situations, and the actions that a bot takes when they apply.</summary>
public sealed record BotRule(ImmutableArray<AISituation> Situations, params ImmutableArray<AIAction> Actions);

/// <summary>Chooses the rule that a bot follows: the one of whose situations the highest fraction applies.</summary>
internal sealed class RuleChoice(BotSituation situation)
{
    private readonly List<BotRule> _bestRules = [];

    /// <returns>A random one of several equally good rules. Null if no situation of any rule applies.</returns>
    public BotRule? Choose()
    {
        _bestRules.Clear();
        var bestFraction = 0f;
        foreach (var rule in BotRules.All)
        {
            var matchFraction = GetMatchFraction(rule);
            if (matchFraction == 0 || matchFraction < bestFraction) continue;
            if (matchFraction > bestFraction) _bestRules.Clear();
            bestFraction = matchFraction;
            _bestRules.Add(rule);
        }
        return _bestRules.Count == 0 ? null : _bestRules[Dice.NextInteger(0, _bestRules.Count)];
    }

    private float GetMatchFraction(BotRule rule)
    {
        var matchCount = 0;
        foreach (var condition in rule.Situations)
            if (situation.Is(condition)) matchCount++;
        return (float)matchCount / rule.Situations.Length;
    }
}

/// <summary>What rules can check, see <see cref="BotSituation"/>. "EnemyUnit" is any enemy, and "HumanEnemyUnit" a player.</summary>
public enum AISituation
{
    IAmOnStart, IAmOnCheckPoint, ISeeEnemyUnit, IAmNearToEnemyUnit, EnemyUnitHitMe, EnemyUnitHitMyTeamUnit,
    Wait, Move, MoveToCheckPoint, Fire, INotSeeEnemyUnit, FireRocket, IHaveRocket, Unlock, Locked, Locking,
    IsCollision, EnemyUnitNotHitMe, MoveBack, IsNotCollision, NotFire, ISeeHumanEnemyUnit, INotSeeHumanEnemyUnit,

    // Whether the cannon is ready to fire
    IAmLoaded, IAmLoading,
    IAmBadlyDamaged, IAmHealthy,

    // The bot's current task concerning flags and bases
    IHaveNoObjective, IAmSentToEnemyPortal, IAmNeededAtMyPortal,
}

/// <summary>
/// Actions that rules can choose. In their names, "Enemy" is the bot's target, "Agresor" the enemy that has hit it, and a "Portal" a flag
/// or base. <see cref="Locked"/> and <see cref="Unlock"/> lock the bot's rockets on to its target, or end the lock.
/// </summary>
public enum AIAction
{
    None, MoveToRandomCheckPoint,

    MoveToEnemyPortal,

    /// <summary>Drive to where the bot can defend its flag or base, or deliver the flag that it carries.</summary>
    MoveToMyPortal,
    MoveToEnemyUnit, MoveToTeleport, MoveBackToEnemyUnit, FireToEnemy, FireRocketToEnemy, Stop, LookToEnemyUnit, Wait,
    StopFire, StopFireRocket, Locked, Unlock, FireToAgresor, FireRocketToAgresor, StopMoveBack,
    FireToHumanEnemy, MoveToHumanEnemyUnit, FireRocketToHumanEnemy, MoveToAgresor, RotateBack,

    /// <summary>Drive to where the bot's team has recently seen an enemy, or else to where the bot hears one.</summary>
    Search,
    Flank, TakeCover,
}
