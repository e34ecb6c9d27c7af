namespace Fenwaith.Game;

/// <summary>
/// How a bot goes about its goal and how near it goes to its enemies.
/// Vehicles can name other settings of the battle than the usual ones.
/// </summary>
public sealed record AISettings(string Name = AISettings.Usual)
{
    public const string Usual = "default";

    /// <summary>Of who stays at home; without one the rules alone decide there, too.</summary>
    public string defaultGoal { get; init; } = nameof(AIGoal_Guard);

    // How likely it does something whenever it has the choice, in per cent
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

    /// <summary>Metres.</summary>
    public float minDistanceToEnemy { get; init; } = 25;
    public float maxDistanceToEnemy { get; init; } = 50;

    /// <summary>Seconds for which it goes after an enemy whom it no longer sees.</summary>
    public float visLostTimeout { get; init; } = 5;

    /// <summary>Metres from the middle of an enemy's body to its ends, for a look at any part of it.</summary>
    public float visForwardExtent { get; init; } = 2;
    public float visRightExtent { get; init; } = 1.5f;
    public float visUpExtent { get; init; } = 1.5f;
}
