namespace Fenwaith.Content;

// Shapes that icons are made of. Angles are given in full turns. Rings begin at the top and run clockwise.
public static partial class IconSet
{
    private const float LineWidth = 2;

    private static IconPart Line(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), LineWidth, IsClosed: false);
    private static IconPart Loop(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), LineWidth);
    private static IconPart Fill(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), Width: 0);

    private static IconPart Disc(float x, float y, float radius)
    {
        var segmentCount = Math.Clamp((int)(radius * 5), 10, 32);
        return new(GetCirclePoints(x, y, radius, startAngle: 0, endAngle: 1, segmentCount), Width: 0);
    }

    private static IconPart Ring(float x, float y, float radius, float startAngle = 0, float endAngle = 1)
    {
        var segmentCount = Math.Max(6, (int)(40 * (endAngle - startAngle)));
        return new(GetCirclePoints(x, y, radius, startAngle, endAngle, segmentCount), LineWidth, IsClosed: endAngle - startAngle >= 1);
    }

    private static ImmutableArray<Vector2> GetCirclePoints(
        float x, float y, float radius, float startAngle, float endAngle, int segmentCount)
    {
        var isClosed = endAngle - startAngle >= 1;
        var points = Enumerable.Range(0, isClosed ? segmentCount : segmentCount + 1);
        return [.. points.Select(i => GetCirclePoint(x, y, radius, startAngle + (endAngle - startAngle) * i / segmentCount - 0.25f))];
    }

    private static Vector2 GetCirclePoint(float x, float y, float radius, float angle) =>
        new(x + radius * Cos(angle), y + radius * Sin(angle));

    private static ImmutableArray<Vector2> ToPoints(ReadOnlySpan<float> coordinates)
    {
        var points = new Vector2[coordinates.Length / 2];
        for (var i = 0; i < points.Length; i++) points[i] = new(coordinates[i * 2], coordinates[i * 2 + 1]);
        return [.. points];
    }

    // ---- shapes that repeat around a centre ----

    private static IEnumerable<IconPart> RepeatAroundCentre(int count, Func<float, IconPart> createPart) =>
        Enumerable.Range(0, count).Select(i => createPart((float)i / count));

    private static IconPart EngineBlade(float angle) =>
        new([GetCirclePoint(12, 12, 2.8f, angle), GetCirclePoint(12, 12, 8, angle + 0.07f)], LineWidth, IsClosed: false);

    private static IconPart StarPoint(float angle)
    {
        return new([new(12, 12.6f), GetPoint(4.6f, -0.35f), GetPoint(10.6f, -0.25f), GetPoint(4.6f, -0.15f)], Width: 0);

        Vector2 GetPoint(float radius, float angleOffset) => GetCirclePoint(12, 12.6f, radius, angle + angleOffset);
    }

    private static IconPart GearTooth(float angle)
    {
        var (sin, cos) = (Sin(angle), Cos(angle));
        return new([GetPoint(7, 1.7f), GetPoint(10.4f, 1.2f), GetPoint(10.4f, -1.2f), GetPoint(7, -1.7f)], Width: 0);

        Vector2 GetPoint(float radius, float sideOffset) => new(12 + radius * cos - sideOffset * sin, 12 + radius * sin + sideOffset * cos);
    }

    private static float Cos(float angle) => MathF.Cos(angle * MathF.Tau);
    private static float Sin(float angle) => MathF.Sin(angle * MathF.Tau);
}
