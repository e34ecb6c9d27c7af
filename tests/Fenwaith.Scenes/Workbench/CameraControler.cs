namespace Fenwaith.Tests;

/// <summary>Keeps a camera behind an object, and above the ground.</summary>
public sealed class CameraControler : Component
{
    private const float minCameraDistanceDown = 0.4f, ProbeRadius = 0.1f, ProbeLength = 0.8f;

    private static readonly int _groundMask = 1 << Layers.GetNumber("Terrain");

    private float _cameraHeight, _cameraDistance, rotationX, rotationY;

    /// <summary>The camera's parent node, which follows the object.</summary>
    public required Node CameraJoint { get; init; }
    public required Camera Camera { get; init; }

    public override void OnCreated() => (_cameraHeight, _cameraDistance) = (Camera.Node.LocalPosition.Y, Camera.Node.LocalPosition.Z);

    /// <summary>Rotates the camera relative to the object, in degrees.</summary>
    public void SetRotation(float x, float y) => (rotationX, rotationY) = (x, y);

    public void SetZoom(float fieldOfView) => Camera.FieldOfView = fieldOfView;

    public void SetPosition(Node target)
    {
        CameraJoint.Place(target.Position, Rotations.FromAngles(target.Angles + new Vector3(rotationX, rotationY, 0)));
        var cameraNode = Camera.Node;
        var isBelowGround = Rays.SphereCast(cameraNode.Position, ProbeRadius, Vector3.UnitY, ProbeLength, _groundMask, out var hit);
        if (isBelowGround) Log.Info($"{hit.Collider.Node.Name} {hit.Distance}");
        var heightChange = GetHeightChange(cameraNode);
        if (heightChange != 0) cameraNode.LocalPosition = new(0, cameraNode.LocalPosition.Y + heightChange, _cameraDistance);
    }

    /// <summary>
    /// Returns how far to raise the camera. Positive if it is too close to the ground, negative if it can be lowered again, otherwise 0.
    /// </summary>
    private float GetHeightChange(Node cameraNode)
    {
        if (Rays.SphereCast(cameraNode.Position, ProbeRadius, -Vector3.UnitY, ProbeLength, _groundMask, out var hit))
            return hit.Distance < minCameraDistanceDown ? minCameraDistanceDown : 0;
        return cameraNode.LocalPosition.Y > _cameraHeight ? -minCameraDistanceDown : 0;
    }
}
