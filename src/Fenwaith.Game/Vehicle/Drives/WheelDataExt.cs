namespace Fenwaith.Game;

/// <summary>A road wheel: its visible part, the track bone below it and its physics wheel.</summary>
public class WheelDataExt : WheelData
{
    public Node? boneTransform { get; init; }
    public Vector3 boneStartPos { get; init; }
    public required Wheel col { get; init; }
    public Node colTransform => col.Node;

    /// <summary>
    /// Moves the wheel and its track bone to their heights above the ground. While the wheel is in the air, both hang down.
    /// </summary>
    public void PlaceOnGround(Vector3 up, float wheelHeight, float boneHeight, float hangDistance)
    {
        var isGrounded = col.IsOnGround(out var ground);
        MovePart(wheelTransform, wheelStartPos, wheelHeight, (int)Axes.wheelsPositionAxis);
        if (boneTransform != null) MovePart(boneTransform, boneStartPos, boneHeight, (int)Axes.bonesPositionAxis);

        void MovePart(Node part, Vector3 restPosition, float height, int axis)
        {
            var localPosition = part.LocalPosition;
            if (isGrounded) localPosition[axis] = localPosition[axis] - Vector3.Dot(part.Position - ground, up) + height;
            else localPosition[axis] = restPosition[axis] - hangDistance;
            part.LocalPosition = localPosition;
        }
    }
}
