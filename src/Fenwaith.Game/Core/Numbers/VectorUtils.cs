namespace Fenwaith.Game;

/// <summary>Rotates nodes around their own axes, and measures the distance of points from a line.</summary>
public static class VectorUtils
{
    public static void SetLocalEulerAngleY(Node node, float angle) => node.LocalAngles = node.LocalAngles with { Y = angle };
    public static void SetLocalEulerAngleX(Node node, float angle) => node.LocalAngles = node.LocalAngles with { X = angle };
    public static void RotateLocalEulerAngleX(Node node, float angle) => SetLocalEulerAngleX(node, node.LocalAngles.X + angle);

    /// <param name="direction">Unit vector along the line.</param>
    public static float DistanceToLine(Vector3 origin, Vector3 direction, Vector3 point) =>
        ProjectToLine(origin, direction, point).Length();

    /// <summary>Returns a vector perpendicular to a line. Its length is the point's distance from the line.</summary>
    public static Vector3 ProjectToLine(Vector3 origin, Vector3 direction, Vector3 point) =>
        Vector3.Cross(direction, point - origin);
}
