namespace Fenwaith.Content;

/// <summary>Rules for the shapes of large rocks, so that vehicles don't get stuck and don't hit invisible walls.</summary>
internal static class RockOutlines
{
    /// <summary>Returns the height of a rock's lower end. Vehicles get stuck below rocks that hang in the air.</summary>
    public static float GetBottomHeight(float radius) => -1.5f - 0.6f * radius;

    /// <summary>
    /// Fills the recesses of an outline, because vehicles would hit the convex collider in front of each of them. A corner that lies behind
    /// the line between any two others is moved out to the farthest such line.
    /// </summary>
    public static Vector3[] FillConcavities(Vector3[] ring)
    {
        return [.. ring.Select((corner, i) =>
        {
            var maxScale = 1f;
            for (var stepsBack = 1; stepsBack < ring.Length / 2; stepsBack++)
                for (var stepsForward = 1; stepsBack + stepsForward < ring.Length / 2f; stepsForward++)
                    maxScale = MathF.Max(maxScale, GetScaleToLine(corner, GetCorner(i - stepsBack), GetCorner(i + stepsForward)));
            return corner * new Vector3(maxScale, 1, maxScale);
        })];

        Vector3 GetCorner(int i) => ring[(i + ring.Length) % ring.Length];
    }

    /// <summary>Returns the factor that moves a corner, seen from the centre, onto the line between two other points.</summary>
    public static float GetScaleToLine(Vector3 corner, Vector3 start, Vector3 end)
    {
        var line = end - start;
        return (line.X * start.Z - line.Z * start.X) / (line.X * corner.Z - line.Z * corner.X);
    }
}
