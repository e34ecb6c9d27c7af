namespace Fenwaith.Game;

/// <summary>How a bot pursues its goal, and how close it gets to enemies. Bots choose among several settings by name.</summary>
public sealed record AISettings(string Name = AISettings.DefaultName)
{
    public const string DefaultName = "default";

    /// <summary>The goal of a bot that guards its flag or base. If empty, only the rules decide what the bot does.</summary>
    public string defaultGoal { get; init; } = nameof(AIGoal_Guard);

    // How likely a bot is to make each of these decisions, in per cent.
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

    // To find out whether they can see a vehicle, bots check random points on its hull. The points are up to this many metres from the
    // vehicle's centre in each direction.
    public float visForwardExtent { get; init; } = 2;
    public float visRightExtent { get; init; } = 1.5f;
    public float visUpExtent { get; init; } = 1.5f;
}
