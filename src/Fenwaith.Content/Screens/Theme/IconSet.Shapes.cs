namespace Fenwaith.Content;

// Shapes that icons are made of. Angles are given in full turns. Rings begin at the top and run clockwise.
public static partial class IconSet
{
    private const float LineWidth = 2;

    private static IconPart Line(params ReadOnlySpan<float> places) => new(ToPoints(places), LineWidth, IsClosed: false);
    private static IconPart Loop(params ReadOnlySpan<float> places) => new(ToPoints(places), LineWidth);
    private static IconPart Fill(params ReadOnlySpan<float> places) => new(ToPoints(places), Width: 0);

    private static IconPart Disc(float x, float y, float radius)
    {
        var steps = Math.Clamp((int)(radius * 5), 10, 32);
        return new(Circle(x, y, radius, from: 0, to: 1, steps), Width: 0);
    }

    private static IconPart Ring(float x, float y, float radius, float from = 0, float to = 1)
    {
        var steps = Math.Max(6, (int)(40 * (to - from)));
        return new(Circle(x, y, radius, from, to, steps), LineWidth, IsClosed: to - from >= 1);
    }

    private static ImmutableArray<Vector2> Circle(
        float x, float y, float radius, float from, float to, int steps)
    {
        var isClosed = to - from >= 1;
        var points = Enumerable.Range(0, isClosed ? steps : steps + 1);
        return [.. points.Select(i => OnCircle(x, y, radius, from + (to - from) * i / steps - 0.25f))];
    }

    private static Vector2 OnCircle(float x, float y, float radius, float turn) =>
        new(x + radius * Cos(turn), y + radius * Sin(turn));

    private static ImmutableArray<Vector2> ToPoints(ReadOnlySpan<float> places)
    {
        var points = new Vector2[places.Length / 2];
        for (var i = 0; i < points.Length; i++) points[i] = new(places[i * 2], places[i * 2 + 1]);
        return [.. points];
    }

    // ---- shapes that repeat around a centre ----

    private static IEnumerable<IconPart> RepeatAroundCentre(int count, Func<float, IconPart> part) =>
        Enumerable.Range(0, count).Select(i => part((float)i / count));

    private static IconPart Blade(float turn) =>
        new([OnCircle(12, 12, 2.8f, turn), OnCircle(12, 12, 8, turn + 0.07f)], LineWidth, IsClosed: false);

    private static IconPart StarPoint(float turn)
    {
        return new([new(12, 12.6f), Edge(4.6f, -0.35f), Edge(10.6f, -0.25f), Edge(4.6f, -0.15f)], Width: 0);

        Vector2 Edge(float radius, float further) => OnCircle(12, 12.6f, radius, turn + further);
    }

    private static IconPart Tooth(float turn)
    {
        var (sine, cosine) = (Sin(turn), Cos(turn));
        return new([At(7, 1.7f), At(10.4f, 1.2f), At(10.4f, -1.2f), At(7, -1.7f)], Width: 0);

        Vector2 At(float away, float aside) => new(12 + away * cosine - aside * sine, 12 + away * sine + aside * cosine);
    }

    private static float Cos(float turn) => MathF.Cos(turn * MathF.Tau);
    private static float Sin(float turn) => MathF.Sin(turn * MathF.Tau);
}
