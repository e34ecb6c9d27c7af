namespace Fenwaith.Content;

/// <summary>A prop that reacts to vehicles and shells: it bursts, falls over or moves.</summary>
public readonly record struct ReactiveProp(Func<Node> Build, float X, float Z, float Degrees = 0)
{
    public static IEnumerable<ReactiveProp> CreateGroup(Func<Node> build, params (float X, float Z, float Degrees)[] places) =>
        places.Select(place => new ReactiveProp(build, place.X, place.Z, place.Degrees));

    public static IEnumerable<ReactiveProp> CreateTurned(Func<Node> build, Vector2[] positions) =>
        positions.Select(position => new ReactiveProp(build, position.X, position.Z, Degrees: position.X * 7));

    public static IEnumerable<ReactiveProp> CreateFence(int count, Vector2 start, Vector2 step, float degrees) =>
        Enumerable.Range(0, count).Select(i =>
            new ReactiveProp(FallingProps.BuildFence, start.X + i * step.X, start.Z + i * step.Z, degrees));
}
