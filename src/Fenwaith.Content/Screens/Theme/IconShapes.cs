namespace Fenwaith.Content;

/// <summary>The shapes that icons consist of. Angles are full turns. Rings run clockwise from the top.</summary>
internal static class IconShapes
{
    public const float LineWidth = 2;

    public static IconPart Line(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), LineWidth, IsClosed: false);
    public static IconPart Loop(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), LineWidth);
    public static IconPart Fill(params ReadOnlySpan<float> coordinates) => new(ToPoints(coordinates), Width: 0);

    public static IconPart Disc(float x, float y, float radius)
    {
        var segmentCount = Math.Clamp((int)(radius * 5), 10, 32);
        return new(GetCirclePoints(x, y, radius, startAngle: 0, endAngle: 1, segmentCount), Width: 0);
    }

    public static IconPart Ring(float x, float y, float radius, float startAngle = 0, float endAngle = 1)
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

    public static Vector2 GetCirclePoint(float x, float y, float radius, float angle) =>
        new(x + radius * Cos(angle), y + radius * Sin(angle));

    private static ImmutableArray<Vector2> ToPoints(ReadOnlySpan<float> coordinates)
    {
        var points = new Vector2[coordinates.Length / 2];
        for (var i = 0; i < points.Length; i++) points[i] = new(coordinates[i * 2], coordinates[i * 2 + 1]);
        return [.. points];
    }

    public static IEnumerable<IconPart> RepeatAroundCentre(int count, Func<float, IconPart> createPart) =>
        Enumerable.Range(0, count).Select(i => createPart((float)i / count));

    public static float Cos(float angle) => MathF.Cos(angle * MathF.Tau);
    public static float Sin(float angle) => MathF.Sin(angle * MathF.Tau);
}
