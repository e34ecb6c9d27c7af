namespace Fenwaith.Game;

/// <summary>Chooses positions far from a bot's teammates and their destinations, so that the bots of a team spread out.</summary>
internal sealed class PositionChooser(Pathfinder pathfinder, List<AIController> bots)
{
    private const float BlockedPositionDivisor = 100; // makes positions that aren't free unattractive
    private const int MaxAttempts = 4;

    /// <summary>Chooses a position at a distance from the centre, in metres.</summary>
    public Vector3 ChooseAround(AIController bot, Vector3 centre, float minDistance, float maxDistance) =>
        Choose(bot, _ => Horizontal.ChoosePointAround(centre, minDistance, maxDistance));

    /// <summary>Chooses the position with the greatest clearance from a few random ones.</summary>
    /// <param name="propose">Returns a random position for the number of the attempt.</param>
    public Vector3 Choose(AIController bot, Func<int, Vector3> propose)
    {
        var (bestPosition, bestClearance) = (bot.Node.Position, float.NegativeInfinity);
        for (var attempt = 0; attempt < MaxAttempts; attempt++)
        {
            var position = propose(attempt);
            var clearance = GetClearance(bot, position);
            if (clearance > bestClearance) (bestPosition, bestClearance) = (position, clearance);
        }
        return bestPosition;
    }

    /// <summary>Squared distance to the nearest teammate or teammate's destination. Much less if the position isn't free.</summary>
    private float GetClearance(AIController bot, Vector3 position)
    {
        var clearance = float.MaxValue;
        foreach (var otherBot in bots)
        {
            if (otherBot == bot || otherBot.Vehicle is not { IsDestroyed: false } vehicle || bot.IsEnemy(vehicle))
                continue;
            clearance = Math.Min(clearance, Vector3.DistanceSquared(otherBot.Node.Position, position));
            clearance = Math.Min(clearance, Vector3.DistanceSquared(otherBot.Driver.Destination, position));
        }
        return pathfinder.IsFree(position) ? clearance : clearance / BlockedPositionDivisor;
    }
}
