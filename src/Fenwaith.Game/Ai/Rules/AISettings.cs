namespace Fenwaith.Game;

/// <summary>How a bot pursues its goal, and how near it goes to enemies. A bot can choose one of the battle's named settings.</summary>
public sealed record AISettings(string Name = AISettings.DefaultName)
{
    public const string DefaultName = "default";

    /// <summary>Goal of a bot that guards its flag or base. If empty, only the rules decide what it does.</summary>
    public string defaultGoal { get; init; } = nameof(AIGoal_Guard);

    // Probabilities in per cent, each time the bot has the choice
    public int probGuardGoesToAttack { get; init; } = 20;
    public int probStopInGuard { get; init; } = 25;
    public int probMoveInGuard { get; init; } = 50;
    public int probFireInGuard { get; init; } = 60;
    public int probReturnFireInGuard { get; init; } = 90;
    public int probAttackGoesToGuard { get; init; } = 20;
    public int probAttackFollow { get; init; } = 75;
    public int probFireInAttack { get; init; } = 90;
    public int probFireAtChasedEnemy { get; init; } = 90;
    public int probFireAtNonChasedEnemy { get; init; } = 50;

    /// <summary>Minimum distance that the bot keeps from an enemy, in metres.</summary>
    public float minDistanceToEnemy { get; init; } = 25;
    public float maxDistanceToEnemy { get; init; } = 50;

    /// <summary>Seconds for which the bot chases an enemy that is out of sight.</summary>
    public float visLostTimeout { get; init; } = 5;

    /// <summary>Metres from the centre of a vehicle to the ends of its hull. A bot looks at random points in between.</summary>
    public float visForwardExtent { get; init; } = 2;
    public float visRightExtent { get; init; } = 1.5f;
    public float visUpExtent { get; init; } = 1.5f;
}
