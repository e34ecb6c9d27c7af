namespace Fenwaith.Content;

/// <summary>Builds what stops vehicles and shells on a map: the colliders of all large props, and invisible walls.</summary>
internal static class ObstacleNodes
{
    public static Node Build(ImmutableArray<Obstacle> obstacles)
    {
        var parent = new Node("Obstacles");
        foreach (var (name, shape, position, rotation, scale) in obstacles)
        {
            var obstacle = new Node(name, position: position, rotation: Rotations.ToAngles(rotation), scale: new(scale));
            obstacle.Add(new Collider { Shape = shape });
            parent.Add(obstacle);
        }
        for (var side = 0; side < 4; side++) parent.Add(BuildBorderWall(side));
        return parent;
    }

    /// <summary>Builds one of the invisible walls around the map. They are too high to fly over.</summary>
    private static Node BuildBorderWall(int side)
    {
        const float thickness = 6, height = 400, inset = 2;
        const float distance = Ground.Size / 2 - inset + thickness / 2;
        var (sin, cos) = MathF.SinCos(side * MathF.PI / 2);
        var position = new Vector3(MapDesign.Centre.X + sin * distance, 0, MapDesign.Centre.Z + cos * distance);
        return new("Border", position: position, rotation: new(0, side * 90, 0))
        {
            new Collider { Shape = ColliderShape.Box(Ground.Size, height, thickness) },
        };
    }
}
