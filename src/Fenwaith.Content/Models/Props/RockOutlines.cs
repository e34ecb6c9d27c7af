namespace Fenwaith.Content;

/// <summary>Corrects the outlines of rocks, so that they fit their convex colliders.</summary>
internal static class RockOutlines
{
    /// <summary>
    /// Fills the recesses of an outline, until it is convex. The collider is convex too, so vehicles would otherwise hit an invisible wall
    /// in front of each recess.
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

    /// <summary>
    /// Returns the factor by which a corner has to move away from the centre to lie on the line between two other points.
    /// </summary>
    public static float GetScaleToLine(Vector3 corner, Vector3 start, Vector3 end)
    {
        var line = end - start;
        return (line.X * start.Z - line.Z * start.X) / (line.X * corner.Z - line.Z * corner.X);
    }
}
