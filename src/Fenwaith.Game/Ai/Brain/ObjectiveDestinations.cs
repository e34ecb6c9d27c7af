namespace Fenwaith.Game;

/// <summary>Finds where bots have to drive in order to capture and defend flags and bases.</summary>
internal sealed class ObjectiveDestinations(PositionChooser positions)
{
    public const float GuardRadius = 35; // around a flag or base, in metres
    private const float MinEscortDistance = 8, MaxEscortDistance = 20; // from a teammate with the enemy flag

    /// <summary>Finds the position to which a bot has to drive for its objective.</summary>
    /// <returns>Null if the bot is already where it should be.</returns>
    public Vector3? Find(BotObjective objective, AIController bot)
    {
        if (bot is not { Vehicle: { } vehicle, OwnFlagOrBase: { } own, EnemyFlagOrBase: { } enemy }) return null;
        return objective switch
        {
            BotObjective.Raid => FindRaidPosition(bot, vehicle, enemy),
            BotObjective.DeliverFlag => own.Contains(vehicle) ? null : ChoosePointBeyond(own.Node.Position, vehicle),
            BotObjective.Intercept => FindPatrolPosition(bot, enemy),
            BotObjective.Save when own is CtfFlag => ChoosePointBeyond(own.CurrentPosition, vehicle),
            _ => FindPatrolPosition(bot, own), // guards the team's own flag or base, or saves the base
        };
    }

    private Vector3? FindRaidPosition(AIController bot, VehicleController vehicle, CtfPortal enemy)
    {
        if (enemy.CanBeCapturedBy(vehicle)) return null; // the bot is already there
        var isCarried = enemy is CtfFlag { Carrier.IsDestroyed: false }; // usually by a teammate, whom the bot escorts
        if (!isCarried) return ChoosePointBeyond(enemy.CurrentPosition, vehicle);
        return positions.ChooseAround(bot, enemy.CurrentPosition, MinEscortDistance, MaxEscortDistance);
    }

    private Vector3 FindPatrolPosition(AIController bot, CtfPortal flagOrBase) =>
        positions.ChooseAround(bot, flagOrBase.Node.Position, minDistance: 0, GuardRadius);

    /// <summary>A random point beyond the position. Vehicles stop short of their destination, but have to drive over a flag.</summary>
    private static Vector3 ChoosePointBeyond(Vector3 position, VehicleController vehicle)
    {
        const float minDistance = 4, maxDistance = 12;
        var direction = position - vehicle.Node.Position;
        return position + direction / MathF.Max(direction.Length(), 1) * Dice.NextFloat(minDistance, maxDistance);
    }
}
