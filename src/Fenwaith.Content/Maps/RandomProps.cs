namespace Fenwaith.Content;

/// <summary>Scatters props at random, such as plants. They follow from a seed, so all players see the same.</summary>
internal sealed class RandomProps(Scenery scenery)
{
    private readonly List<Vector2> _obstaclePositions = [];

    /// <summary>Scatters props that vehicles drive through, such as grass and stones.</summary>
    /// <param name="seed">Each call needs its own seed. Otherwise, its props would stand at the positions of others.</param>
    public void Scatter(int seed, int attempts, PropDensity getDensity, PropFactory createProp)
    {
        foreach (var (position, number) in ChoosePositions(seed, attempts, getDensity))
            scenery.Place([createProp(position.X, position.Z, number)]);
    }

    /// <summary>
    /// Scatters props that stop vehicles, such as trees. They keep a distance from all props placed before. Unlike rocks for cover, they
    /// don't stand at the same positions in both halves of the map.
    /// </summary>
    /// <param name="minSpacing">Minimum distance in metres between all props placed by this method, so that vehicles fit through.</param>
    public void ScatterObstacles(int seed, int attempts, PropDensity getDensity, PropFactory createProp, float minSpacing)
    {
        const float minPropDistance = 3;
        Vector2[] propPositions = [.. scenery.PlacedProps.Select(static prop => prop.Position)];
        foreach (var (position, number) in ChoosePositions(seed, attempts, getDensity))
        {
            if (Scenery.IsNear(_obstaclePositions, position, minSpacing)) continue;
            // Remembered even if another prop blocks it. Otherwise, moving that prop would also move all later ones.
            _obstaclePositions.Add(position);
            if (!Scenery.IsNear(propPositions, position, minPropDistance)) scenery.Place([createProp(position.X, position.Z, number)]);
        }
    }

    /// <summary>Chooses random positions, more of them where the density is higher, and none on teleport pads.</summary>
    private IEnumerable<(Vector2 Position, int Number)> ChoosePositions(int seed, int attempts, PropDensity getDensity)
    {
        const float padDistance = TeleportPad.Radius + 2.4f;
        for (var number = 0; number < attempts; number++)
        {
            var position = GetRandomPoint(number, seed) * Ground.Size;
            if (Succeeds(number, seed, getDensity, position) && !scenery.IsNearPad(position, padDistance))
                yield return (position, number);
        }
    }

    /// <summary>Scatters small props in front of each starting point, where players look at the start.</summary>
    /// <param name="attempts">Number of attempts for each starting point.</param>
    public void ScatterAtStarts(int seed, int attempts, PropDensity getDensity, PropFactory createProp)
    {
        const float forwardOffset = 10, maxOffset = 34;
        foreach (var (startIndex, start) in scenery.BattlePositions!.StartingPoints.Index())
            for (var i = 0; i < attempts; i++)
            {
                var number = startIndex * attempts + i;
                var offset = maxOffset * (2 * GetRandomPoint(number, seed) - Vector2.One);
                var position = start.Position + start.EnemyDirection * forwardOffset + offset;
                if (Succeeds(number, seed, getDensity, position)) scenery.Place([createProp(position.X, position.Z, number)]);
            }
    }

    private static Vector2 GetRandomPoint(int number, int seed) => new(Noise.GetValue(number, 1, seed), Noise.GetValue(number, 2, seed));

    /// <summary>Whether an attempt to place a prop succeeds. Where the density is higher, more of them do.</summary>
    private static bool Succeeds(int number, int seed, PropDensity getDensity, Vector2 position) =>
        Noise.GetValue(number, 3, seed) < getDensity(position.X, position.Z);
}
