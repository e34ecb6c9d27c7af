namespace Fenwaith.Content;

/// <summary>A prop that reacts to vehicles and shells: it bursts, falls over or moves.</summary>
/// <param name="X">Metres from the western border.</param>
/// <param name="Z">Metres from the southern border.</param>
/// <param name="Degrees">Heading of the prop.</param>
public readonly record struct ReactiveProp(Func<Node> Build, float X, float Z, float Degrees = 0)
{
    public static IEnumerable<ReactiveProp> CreateGroup(Func<Node> build, params (float X, float Z, float Degrees)[] places) =>
        places.Select(place => new ReactiveProp(build, place.X, place.Z, place.Degrees));

    /// <summary>Creates props of one kind that all face in different directions.</summary>
    public static IEnumerable<ReactiveProp> CreateTurned(Func<Node> build, Vector2[] positions) =>
        positions.Select(position => new ReactiveProp(build, position.X, position.Z, Degrees: position.X * 7));

    /// <summary>Creates a row of fences.</summary>
    /// <param name="step">Metres from one fence to the next.</param>
    public static IEnumerable<ReactiveProp> CreateFence(int count, Vector2 start, Vector2 step, float degrees) =>
        Enumerable.Range(0, count).Select(i =>
            new ReactiveProp(FallingProps.BuildFence, start.X + i * step.X, start.Z + i * step.Z, degrees));
}
