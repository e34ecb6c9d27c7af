namespace Fenwaith.Game;

// Older names for the parts of a wheel. New code doesn't use them.
public partial class WheelData
{
    public Node wheelTransform => Model;
    public Vector3 wheelStartPos => RestPosition;
    public Vector3 wheelRotationAngles => Angles;
}

public partial class WheelDataExt
{
    public Node? boneTransform => bone;
    public Vector3 boneStartPos => _boneRestPosition;
    public Wheel col => physics;
    public Node colTransform => physics.Node;
}
