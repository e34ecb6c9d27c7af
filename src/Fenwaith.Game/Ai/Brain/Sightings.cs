namespace Fenwaith.Game;

/// <summary>Where the bots of both teams have recently seen enemies.</summary>
internal sealed class Sightings
{
    private const float MemorySeconds = 12; // seconds for which bots remember where their team has seen an enemy

    private readonly Dictionary<VehicleController, (Vector3 Position, double Time)> _lastSightings = [];

    /// <summary>Records where an enemy was seen, for all bots of the other team.</summary>
    public void Report(VehicleController enemy) => _lastSightings[enemy] = (enemy.Node.Position, Clock.Now);

    /// <summary>The nearest position at which the bot's team has recently seen an enemy. Null if there is none.</summary>
    public Vector3? FindNearest(AIController bot)
    {
        var (nearestPosition, minDistance) = (default(Vector3?), float.PositiveInfinity);
        foreach (var (enemy, sighting) in _lastSightings)
        {
            var isForgotten = Clock.Now > sighting.Time + MemorySeconds;
            if (isForgotten || enemy.IsGone || enemy.IsDestroyed || !bot.IsEnemy(enemy)) continue;
            var distanceToBot = Vector3.Distance(sighting.Position, bot.Node.Position);
            if (distanceToBot < minDistance) (nearestPosition, minDistance) = (sighting.Position, distanceToBot);
        }
        return nearestPosition;
    }
}
